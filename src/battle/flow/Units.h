#pragma once

// What many rules ask of the units on the field, or do to all of them.

#include "battle/field/Body.h"
#include "battle/kinds/Basics.h"
#include "battle/kinds/StateTable.h"

#include <vector>

struct BattleUnitData;
struct QuestCardInfo;

namespace Zyn {

class Battle;

inline constexpr float kAnyDistance = -1;
/// A unit under one of these gets no turn, unless another controls it.
inline constexpr std::initializer_list<kBattleState> kStatesThatSkipTurn = {
    kBattleState::CannotAct, kBattleState::Petrified, kBattleState::CannotAct2};

/// Whether it is a unit that can take a turn: no gadget, no bystander, not excluded.
bool isValidActiveCharacter(const ZynBattleData& unit);
/// Whether it is the actor.
bool mCheckActiveUnit(const ZynBattleData* unit);
/// Whether the side has fewer units than the other.
bool mIsLessFriendNum(kBattleSideId side, int ownCount, int enemyCount);

/// Whether a unit is still making its entrance.
bool isRunningActionUnit(Battle& battle);

/// The units that the player can pick.
Units mGetOperatePlayerList(Battle& battle);
/// The deck members of the side that fight on the field.
std::vector<BattleUnitData*> listUpUnitInBattle(Battle& battle, kBattleSideId side);
/// The unit that was made from this card of the quest, or null.
ZynBattleData* mGetUnit(Battle& battle, const QuestCardInfo* card);
struct Bosses {
    ZynBattleData* first = nullptr;
    ZynBattleData* second = nullptr;
};
Bosses sGetBossUnits(Battle& battle);
/// The nearest unit of the other side, or null. With `within` only up to that distance.
ZynBattleData* mGetNearTarget(const ZynBattleData& unit, engine::Point from, float within = kAnyDistance);
/// The same on its own side.
ZynBattleData* mGetNearFriendTarget(const ZynBattleData& unit, engine::Point from,
                                    float within = kAnyDistance);
/// How many own units are of the category that the unit's skill counts.
int mGetFieldUnitsCongenericCount(const ZynBattleData& unit);
int mGetEnemyUnitsActionCountTotal(Battle& battle);

/// Makes the unit the one whose action this is.
void setActor(ZynBattleData& unit);
void mUpdateStateIcon(Battle& battle);
/// Counts down everybody's states that wear off at this moment.
void mDecAllBodyState(Battle& battle, kCountType moment);
/// An enemy has fallen: the others' skills count it.
void mDecEnemySkillCountByFriendKill(const ZynBattleData& dead);
/// A gadget that lasts for a number of actions loses one; true when it has broken.
bool wearGadget(ZynBattleData& gadget);
/// Notes the values to which a skill can turn time back.
void saveSceneData(Battle& battle);

/// What a gain of skill points is worth to the unit under its states.
int sCorrectSkillGaugeByState(ZynBattleData& unit, int amount, bool ownOnly, bool withExtraStates);

} // namespace Zyn
