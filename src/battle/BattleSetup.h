#pragma once

namespace Zyn {

class Battle;

/// Builds the session's current wave on the battle's screen: floor, bars, walls, units, order table and
/// opening. A wave that is resumed comes back as it was saved.
void setUpBattle(Battle& battle);

/// Counts actions of the player in a limit battle, and shows how many are left.
void sAddLimitBattlePlayerActionCount(Battle& battle, int count);

} // namespace Zyn
