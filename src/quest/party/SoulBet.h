#pragma once

#include "engine/scene/node.h"
#include "game/core/records/UserDeckInfo.h"
#include "quest/map/StageMapSoulPokerInfo.h"

#include <array>

/// What a team bets in a soul poker.
namespace SoulBet {

using Bets = std::array<BetInfo, UserDeckInfo::kMembers>;

/// The soul chips that the whole team has.
int chipsOf(const UserDeckInfo& team);
/// Splits the bet, which the team must have, by the members' chips. What the rounding leaves is taken from
/// those who keep the most.
Bets computeSoulChipBet(const UserDeckInfo& team, int bet);

/// "2/3", around its slash.
engine::Ref<engine::Node> createSoulChipNumLabel(int chips, int most, engine::Colour colour);

} // namespace SoulBet
