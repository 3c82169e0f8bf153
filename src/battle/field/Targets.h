#pragma once

#include "battle/field/AttackArea.h"
#include "battle/field/Geometry.h"
#include "battle/kinds/ActionType.h"
#include "battle/kinds/TargetCondition.h"

namespace Zyn {

class CharacterSkillInfo;
class SkillEffectPhaseData;
struct StateOrigin;

/// These let the player choose a target first.
inline constexpr kActionType kTargetChoosingActions[] = {
    kActionType::TapCommandChooseUnit, kActionType::TapCommandChooseUnitNoCombo,
    kActionType::TapCommandChooseUnitFree, kActionType::MoveStartChooseUnit};

/// Whoever is beaten lies on the field until the action's end, and is nobody to aim at.
inline constexpr BattleAttackAreaData kLivingOpponents{.targetSide = kOpponents,
                                                       .targetCondition = kTargetCondition::Alive};

/// Whom an area selects for `origin`, which may be nobody; one who is off the field counts as nobody. Some
/// areas draw lots.
///
///     Units hit = mGetTargetList(battle, &unit, skill.data().attackArea, {.from = unit.position()});
Units mGetTargetList(Battle& battle, ZynBattleData* origin, const BattleAttackAreaData& area,
                     const Search& search);
/// The skill's own area around a point, with the skill's limit.
Units mGetTargetList(Battle& battle, ZynBattleData* origin, const CharacterSkillInfo& skill,
                     engine::Point from);
int mGetAreaTargetNum(ZynBattleData& unit, const BattleAttackAreaData& area);

/// The nearest and the farthest opponent, or null.
ZynBattleData* mGetNearTargetAroundFromNearBody(const ZynBattleData* owner, engine::Point point);
ZynBattleData* mGetFarTargetAroundFromNearBody(const ZynBattleData* owner, engine::Point point);
/// Who has the most or the fewest hit points left among those whom the area may hit, or null.
ZynBattleData* getHpHighBody(const ZynBattleData* owner, engine::Point point,
                             const BattleAttackAreaData& area);
ZynBattleData* getHpLowBody(const ZynBattleData* owner, engine::Point point,
                            const BattleAttackAreaData& area);

/// How many coins lie on the field, seen from `unit`.
int mGetEnemyCoinFromTagetList(ZynBattleData& unit, kTargetCondition condition);
int mGetFriendCoinFromTagetList(ZynBattleData& unit);
int mGetFriendAndEnemyCoinFromTagetList(ZynBattleData& unit, kTargetCondition condition);

/// False for a skill that wants a target with a long countdown and finds none.
bool mCheckSkill_AreaTagetActionCount(Battle& battle, ZynBattleData* origin, engine::Point point,
                                      const CharacterSkillInfo& skill);

/// Gives an activation its targets, and then those around each of them.
void mSetSkillTarget(Battle& battle, ZynBattleData* origin, const CharacterSkillInfo& skill,
                     engine::Point point, SkillEffectPhaseData& phase);
void mSetSkillAddTarget(Battle& battle, ZynBattleData* origin, const CharacterSkillInfo& skill,
                        SkillEffectPhaseData& phase);
/// A state that is catching passes from its holder to `target` when the running activation ends.
void mSetTargetState(const StateOrigin& origin, ZynBattleData* target);

/// Shuffles with the battle's own chance: one draw less than there are units.
void shuffle(Units& units);

} // namespace Zyn
