#pragma once

#include "battle/field/Body.h"
#include "battle/kinds/ActionType.h"
#include "battle/kinds/Basics.h"
#include "battle/kinds/BattleState.h"
#include "engine/base/object.h"

struct BattleAttackAreaData;

/// Small questions to the whole field, and small changes to all on it.
namespace Zyn {

class Battle;
class CharacterSkillInfo;
class SkillEffectPhaseData;

// --- Hushfall and seals. While the actor has Hushfall, time stands still for all others.

bool mCheckBlockSkillStateHushfall(const ZynBattleData* unit);
bool mCheckBlockSkillStateHushfallActiveBody(const Battle& battle);
/// Whether the unit's abilities are sealed. Under Hushfall only the actor's own seals count.
bool mCheckDisableSkillState(const ZynBattleData* unit);
/// Whether the skill is one of these abilities. The queue drops its record.
bool isSealedAbility(const ZynBattleData* unit, const CharacterSkillInfo& skill);
bool mCheckEverbloomState(const Battle& battle);

// --- States across the field

bool mSearchStateAllUnitInWorld(const Battle& battle, kBattleState state);
/// Under Hushfall only the actor is asked.
bool mSearchStateAllUnitInWorldDisableHushfallOther(const Battle& battle, kBattleState state);
void mRemoveStateAllUnitInWorld(Battle& battle, kBattleState state);
/// Everybody loses the states that `source` gave: all, those of a cancel mask, those from one type of skill,
/// those from one skill.
void mRemoveCharacterState(ZynBattleData& source);
void mRemoveCharacterState(ZynBattleData& source, int cancelMask);
void mRemoveCharacterState(ZynBattleData& source, kSkillSlot slot);
void mRemoveCharacterState(ZynBattleData& source, const CharacterSkillInfo& skill, int cancelMask);
/// Those whom a sealing skill has met lose what their abilities did.
void skillSealedProcess(Battle& battle, const ZynBattleData* source, const CharacterSkillInfo& skill);
/// All others end their counter fields.
void mCancelCounterField(Battle& battle, const ZynBattleData* unit);
void mRemoveRevengeTarget(ZynBattleData& unit);

// --- Skills

/// The unit itself while it fights on the field, else null.
ZynBattleData* mGetSkillSourceChara(ZynBattleData* unit);
/// How long a skill, or a gadget that wears off, has been there.
int64_t mGetSkillStayTurnNum(const CharacterSkillInfo* skill, const ZynBattleData* unit);
/// Which skill of its owner holds a chained gadget.
struct GadgetSkillInfo {
    kSkillSlot slot{};
    int index = 0;
    bool none = false; ///< it's chained, but to no skill
};
GadgetSkillInfo getGadgetSkillInfo(const ZynBattleData& gadget, const ZynBattleData* unit);
bool isActiveSkillAction_FirstAttack(const Battle& battle, const CharacterSkillInfo& skill, bool atEvent,
                                     bool atFirstHit);
/// Whether a skill with this area answers when `unit` enters the field.
bool isSkillActiveWhenRepop(const BattleAttackAreaData& area, const ZynBattleData& unit);
/// Whether the skill's animation may be left out when the player wants few effects.
bool mIsEffectOffActionType(const CharacterSkillInfo& skill);
/// Whether the skill acts when its unit enters the field.
bool mIsPopActiveActionType(const CharacterSkillInfo* skill);
/// Ends the skills that have run out.
void mUpdateCharacterSkillAll(Battle& battle);
/// Stops attacker or targets, as the activation's skill says.
void mSetStopMoveSkill(const SkillEffectPhaseData& phase);
/// Sets its stop flag and takes its speed.
void stopBySkill(ZynBattleData& unit);

using CounterSkillData = engine::Ref<CharacterSkillInfo>;
/// Appends the skill and its linked ones, where they are counters whose condition on the field holds.
void mSetCounterActionFieldCondition(ZynBattleData& holder, const ZynBattleData* other,
                                     CharacterSkillInfo& skill, std::vector<CounterSkillData>& counters);

// --- Counts

/// The player's team, or the enemies: all who haven't left the field yet, wherever their states let them
/// fight.
const Units& unitsOnField(const Battle& battle, kBattleSideId side);
int sGetFieldUnitsElementCount(const Battle& battle, kBattleSideId side, kElement element);
/// Whether the unit's side has only the skill's one or two elements, and both.
bool mCheckFieldElement_MaxTwo_Self(const CharacterSkillInfo& skill, const ZynBattleData& unit);
/// `group` 1 to 5 names a group of characters; any other counts all.
int mGetFieldUnitsSameForcesCount(const Battle& battle, kBattleSideId side, int group);
/// Of those, how many fight for the side and are seen.
int mGetFieldUnitsVisibleCount(const Battle& battle, kBattleSideId side);
/// Whether a side has at least `count` elements on the field; exactly that many for one action type.
bool gCheckFieldElementKinds(const Battle& battle, kBattleSideId side, int count, kActionType actionType);

} // namespace Zyn
