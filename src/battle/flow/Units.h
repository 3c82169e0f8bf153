#pragma once

// What many rules ask of the units on the field, or do to all of them.

#include "battle/field/Body.h"
#include "battle/kinds/Basics.h"

#include <vector>

struct BattleUnitData;

namespace Zyn {

class Battle;

/// Whether it is a unit that can take a turn: no gadget, no bystander, not excluded.
bool isValidActiveCharacter(const ZynBattleData& unit);
/// Whether it is the actor.
bool mCheckActiveUnit(const ZynBattleData* unit);
/// Whether the side has fewer units than the other.
bool mIsLessFriendNum(kBattleSideId side, int ownCount, int enemyCount);

/// The units that the player can pick.
Units mGetOperatePlayerList(Battle& battle);
/// The deck members of the side that fight on the field.
std::vector<BattleUnitData*> listUpUnitInBattle(Battle& battle, kBattleSideId side);
/// The first two bosses.
Units sGetBossUnits(Battle& battle);
/// The nearest unit of the other side, or null. With `within` only up to that distance.
ZynBattleData* mGetNearTarget(const ZynBattleData& unit, engine::Point from, float within = -1);
/// The same on its own side.
ZynBattleData* mGetNearFriendTarget(const ZynBattleData& unit, engine::Point from, float within = -1);
/// How many own units are of the category that the unit's skill counts.
int mGetFieldUnitsCongenericCount(const ZynBattleData& unit);
int mGetEnemyUnitsActionCountTotal(Battle& battle);

void mUpdateStateIcon(Battle& battle);
/// Counts down everybody's states that wear off at this moment.
void mDecAllBodyState(Battle& battle, int countKind);
/// An enemy has fallen: the others' skills count it.
void mDecEnemySkillCountByFriendKill(const ZynBattleData& dead);
/// Notes the values to which a skill can turn time back.
void saveSceneData(Battle& battle);

/// What a gain of skill points is worth to the unit under its states.
int sCorrectSkillGaugeByState(ZynBattleData& unit, int amount, bool stateFlag, bool withExtraStates);

} // namespace Zyn
