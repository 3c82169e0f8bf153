#include "battle/play/SkillEnd.h"

#include "battle/Battle.h"
#include "battle/field/Field.h"
#include "battle/field/FieldQueries.h"
#include "battle/field/Targets.h"
#include "battle/kinds/KnownIds.h"
#include "battle/play/SkillQueue.h"
#include "battle/triggers/Trigger.h"
#include "battle/unit/UnitLinks.h"
#include "battle/unit/UnitSkills.h"
#include "battle/unit/UnitStates.h"
#include "battle/unit/ZynBattleData.h"
#include "battle/view/Effects.h"
#include "battle/view/Stage.h"

namespace Zyn {
namespace {

bool showsItsEnd(const CharacterSkillInfo& skill, const ZynBattleData& unit)
{
    const BattleSkillData& data = skill.data();
    if (data.endSpriteStudios.empty()) return false;
    const bool needsItsUnit =
        data.actionTypeParamSub == 1 &&
        isOneOf(data.actionType, {kActionType::AnyActionEndWithinTurns,
                                  kActionType::PlayerActionEndWithinTurns, kActionType::SideAfterAction});
    if (needsItsUnit && unit.mGetCurrentHp() < unit.mTotalDamage) return false;
    return !skill.mIsSelfDamageSkill() || unit.mKilledByOwnSkill;
}

void queueEnd(const CharacterSkillInfo& skill, ZynBattleData& unit, const CharacterSkillInfo* parent)
{
    const engine::Ref<CharacterSkillInfo> ending = fromSource(skill.data());
    UnitChangeData& changes = unit.battle().field.unitChanges;
    const UnitChangeData::Swaps swaps = parent ? changes.mGetBody(*parent) : UnitChangeData::Swaps();
    const bool front = skill.data().changeBackground || definitionOf(parent).changeBackground;

    SkillRecord& record =
        Trigger(unit).queue(*ending, {.targets = swaps.held, .front = front, .isEnd = true});
    record.bodyList = swaps.partners;
    if (parent) changes.mMoveReleaseWaitSpace(*parent, *ending);
}

bool givesBackgroundBack(const CharacterSkillInfo& skill)
{
    const BattleSkillData& data = skill.data();
    const bool hasUsesLeft = data.useCount > 0 && skill.useCounter > 0;
    const bool isEndless = data.timeType == TimeType::kTurnsWithUses && data.timeParam == -1;
    return data.changeBackground && !hasUsesLeft && !isEndless &&
           data.battleSkillId != KnownSkill::kKeepsBackground;
}

void stackEnds(CharacterSkillInfo& skill, ZynBattleData& unit, const CharacterSkillInfo* parent,
               bool removePieceEffect, bool isShown)
{
    constexpr int kBackgroundFade = 16;
    unit.battle().queue.mRemoveAttackStack(skill);
    if (removePieceEffect) mRemoveSkillEffect_PieceDivide(unit, skill);
    if (isShown && showsItsEnd(skill, unit))
        queueEnd(skill, unit, parent);
    else if (givesBackgroundBack(skill))
        unit.battle().stage.scenery.mResetStageBg(kBackgroundFade, 0);

    for (const auto& linked : skill.linked)
        if (linked->active) stackEnds(*linked, unit, &skill, removePieceEffect, isShown);
}

} // namespace

void takeStatesBack(Battle& battle, const CharacterSkillInfo& skill)
{
    if (skill.data().actionType == kActionType::FieldGaugeAtMostLasting) return;
    for (const BattleSkillState& entry : skill.data().addStateList)
        if (entry.addStateTurn == StateData::kForEver)
            for (ZynBattleData& holder : battle.field.withoutWalls())
                holder.states.takeBack(entry.addStateId, skill);
}

void mRemoveSkill(ZynBattleData& unit, CharacterSkillInfo& skill)
{
    takeStatesBack(unit.battle(), skill);
    unit.skills.cancelSkill(skill);
}

void mSetSkillEndStack(CharacterSkillInfo& skill, ZynBattleData& unit, const CharacterSkillInfo* parent,
                       bool removePieceEffect)
{
    // One that starts anew after each move can be over again at once, as often as the flow asks.
    const bool isShown = skill.data().movementType != kMovementType::EachMove ||
                         unit.battle().move.endedSkills.insert(&skill).second;
    stackEnds(skill, unit, parent, removePieceEffect, isShown);
}

void mSetSkillEndStack(ZynBattleData& unit, bool backgroundSkills)
{
    const bool isChained = unit.links.mIsChainChildObjectsGadget();
    for (const auto& skill : unit.skills.all()) {
        const bool isMeant =
            isChained ? backgroundSkills : skill->data().changeBackground == backgroundSkills;
        if (skill->active && isMeant) mSetSkillEndStack(*skill, unit, nullptr, true);
    }
}

} // namespace Zyn
