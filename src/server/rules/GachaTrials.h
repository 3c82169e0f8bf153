#pragma once

#include "server/rules/DrawnUnits.h"
#include "server/rules/Gachas.h"

#include <string>
#include <vector>

namespace server {

/// The units that a player has drawn today for a look. They can be had, all of them, for the draw's price.
struct GachaTrial {
    std::vector<const UnitKind*> units; ///< empty until they are drawn
    bool isTaken = false;
};

bool isTrial(const Gacha& gacha);
GachaTrial loadTrial(Account& account, const Gacha& gacha);
/// Draws today's units. Drawn again, they stay the same.
GachaTrial drawTrial(Account& account, const Gacha& gacha);
/// Why the player can't have them now, as they are told; empty when they can.
std::string whyNotTaken(Account& account, const Gacha& gacha);
/// Gives the units to the player, who has paid for them.
DrawnUnits takeTrial(Account& account, const Gacha& gacha);

/// What the game shows of it, beside what all draws have.
Object describeTrial(Account& account, const Gacha& gacha);

} // namespace server
