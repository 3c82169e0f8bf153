#pragma once

#include "server/rules/Units.h"

#include <cstdint>
#include <vector>

namespace server {

// The battle that a player fights in a festival. The game can't go on with it after it has ended or was
// thrown back to the title.

void beginFestivalBattle(Account& account, int64_t festival, const std::vector<Unit>& fighters);
/// Those who fight there; empty when there is no such battle.
std::vector<Unit> festivalFighters(Account& account, int64_t festival);
/// Takes a soul chip of each who has one. False when nobody is left who could go on.
bool payForFestivalTry(Account& account, int64_t festival);
/// It was won, or given up.
void endFestivalBattle(Account& account);
/// The player comes back without its end: the soul chips of the last try are given back.
void leaveFestivalBattle(Account& account);

} // namespace server
