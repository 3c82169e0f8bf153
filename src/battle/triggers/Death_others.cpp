// The skills of those who have killed or have seen another die, and those for a life point.

#include "battle/triggers/Death.h"

#include "battle/Battle.h"
#include "battle/damage/CalcDamage.h"
#include "battle/field/AttackArea.h"
#include "battle/field/Field.h"
#include "battle/input/SkillButton.h"
#include "battle/play/PopContactEvent.h"
#include "battle/play/SkillPoints.h"
#include "battle/triggers/Trigger.h"
#include "battle/unit/StateQueries.h"
#include "battle/unit/UnitDamage.h"
#include "battle/unit/UnitSkills.h"
#include "battle/unit/UnitStates.h"
#include "battle/unit/ZynBattleData.h"

#include <algorithm>

namespace Zyn {
namespace {

bool startsOnTrigger(const CharacterSkillInfo& skill)
{
    return skill.data().movementType == kMovementType::OnTrigger;
}

bool isAlwaysOn(const CharacterSkillInfo& skill)
{
    return isOneOf(skill.data().movementType, {kMovementType::Always, kMovementType::AlwaysAsCommand});
}

bool isAlwaysOnAndLucky(const CharacterSkillInfo& skill)
{
    return isAlwaysOn(skill) && skill.active && skill.success;
}

// --- At the action's end

Then mSetKillActionSkill_Single(Trigger& trigger, CharacterSkillInfo& skill)
{
    constexpr int kOnlyInLastExtraAction = 1;
    const ActionMoment& action = trigger.battle.action;
    if (skill.data().actionType != kActionType::Kill) return Then::Linked;

    if (startsOnTrigger(skill) && skill.mCheckMovementCondition()) {
        if (skill.data().actionTypeParam == kOnlyInLastExtraAction &&
            (!action.mOneMoreAction || action.mOneMoreGranted))
            return Then::Linked;
        mMovementSkill(*trigger.unit, skill);
        trigger.fire(skill);
    } else if (isAlwaysOnAndLucky(skill)) {
        trigger.fire(skill);
    }
    return Then::Linked;
}

void mSetFriendDeathActionSkill(ZynBattleData& unit)
{
    if (!isUseSkillCondition(unit, false) || unit.battle().action.mGetActionDeathCount(unit.getSide()) <= 0)
        return;
    const auto mourns = [](const CharacterSkillInfo& skill) {
        return skill.data().actionType == kActionType::FriendDeath;
    };

    Trigger trigger(unit);
    for (const auto& skill : Skills(unit.skills.all())) {
        if (mourns(*skill) && startsOnTrigger(*skill) && skill->mCheckMovementCondition())
            startAndQueue(unit, *skill);
        else if (mourns(*skill) && isAlwaysOnAndLucky(*skill))
            trigger.queue(*skill);

        bool begun = false; // the first part that fires takes all later ones along
        for (const auto& part : skill->linked) {
            begun |= mourns(*part) && isAlwaysOn(*part) && part->success;
            if (begun) trigger.queue(*part);
        }
    }
}

/// How often the skill fires for so many deaths on the other side.
int copiesForEnemyDeaths(ZynBattleData& unit, CharacterSkillInfo& skill, int deaths)
{
    const kActionType kind = skill.data().actionType;
    if (startsOnTrigger(skill) && kind == kActionType::EnemyDeath) {
        if (skill.mCheckMovementCondition()) mMovementSkill(unit, skill);
        return std::clamp(skill.useCounter, 0, deaths);
    }
    const bool fits = kind == kActionType::EnemyDeath ||
                      (kind == kActionType::EnemyDeathInOwnAction && &unit == unit.battle().actor());
    return fits && isAlwaysOnAndLucky(skill) ? 1 : 0;
}

void mSetEnemyDeathActionSkill(ZynBattleData& unit)
{
    const int deaths = unit.battle().action.mGetActionDeathCount(opposite(unit.getSide()));
    if (unit.getSide() == kBattleSideId::None || deaths <= 0) return;

    Trigger trigger(unit);
    for (const auto& skill : Skills(unit.skills.all())) {
        if (const int copies = copiesForEnemyDeaths(unit, *skill, deaths))
            trigger.queue(*skill, {.copies = copies});

        int copies = 0; // the first part that fires takes all later ones along
        for (const auto& part : Skills(skill->linked)) {
            if (copies == 0) copies = copiesForEnemyDeaths(unit, *part, deaths);
            if (copies > 0) trigger.queue(*part, {.copies = copies});
        }
    }
}

// --- At once

/// One round of asking the survivors about those who have just fallen.
struct Witnesses {
    Units fallen;
    bool soleRevivalTaken = false;

    bool moves(const ZynBattleData& unit, const CharacterSkillInfo& skill, const ZynBattleData& dead)
    {
        const BattleSkillData& data = skill.data();
        const bool isFriend = dead.getSide() == unit.getSide();
        const bool canHelp = isFriend && !unit.skills.deathMarks.mPendingRevivalSkill &&
                             !unit.skills.deathMarks.mPendingNotRevivalSkill && !isBeyondHelp(dead);
        switch (data.actionType) {
        case kActionType::DeathOfCategory: return gCheckCharacterCategory(data.actionTypeParam, &dead);
        case kActionType::DeathOnOwnSide: return isFriend;
        case kActionType::DeathOfFriendCategory:
            return isFriend && gCheckCharacterCategory(data.actionTypeParam, &dead);
        case kActionType::DeathOfFriendRevive: return canHelp;
        case kActionType::DeathOfFriendReviveOnce:
            return canHelp && &dead != &unit &&
                   (data.timeType != TimeType::kUses || !skill.active || skill.useCounter >= 1) &&
                   !std::exchange(soleRevivalTaken, true);
        default: return false;
        }
    }

    bool movedByAny(const ZynBattleData& unit, const CharacterSkillInfo& skill)
    {
        return std::ranges::any_of(fallen,
                                   [&](const ZynBattleData* dead) { return moves(unit, skill, *dead); });
    }

    /// A command that fires again for each opponent whom it has beaten.
    void repeatForKills(Trigger& trigger, CharacterSkillInfo& skill) const
    {
        if (skill.data().actionType != kActionType::DeathOfVictim) return;
        for (const ZynBattleData* dead : fallen)
            if (dead->getSide() != trigger.unit->getSide() && dead->damage.mFindDamageStack(trigger.unit))
                trigger.queue(skill, {.front = true});
    }

    void askSkill(Trigger& trigger, CharacterSkillInfo& skill)
    {
        if (skill.mSealCheck(false)) return;
        if (startsOnTrigger(skill)) {
            const bool fits = isOneOf(skill.data().actionType,
                                      {kActionType::DeathOnOwnSide, kActionType::DeathOfFriendRevive,
                                       kActionType::DeathOfFriendReviveOnce});
            if (!fits || !skill.mCheckMovementCondition() || !movedByAny(*trigger.unit, skill)) return;
            mMovementSkill(*trigger.unit, skill);
        } else {
            if (!skill.active || !skill.success) return;
            if (skill.data().movementType == kMovementType::Command) return repeatForKills(trigger, skill);
            if (!movedByAny(*trigger.unit, skill)) return;
        }
        trigger.queue(skill, {.front = true});
    }

    void askPart(Trigger& trigger, CharacterSkillInfo& part)
    {
        if (part.mSealCheck(false)) return;
        if (part.data().movementType == kMovementType::Command) return repeatForKills(trigger, part);
        if ((!startsOnTrigger(part) && !isAlwaysOn(part)) || !movedByAny(*trigger.unit, part)) return;
        if (isOneOf(part.data().actionType,
                    {kActionType::DeathOfFriendRevive, kActionType::DeathOfFriendReviveOnce}))
            trigger.unit->skills.deathMarks.mPendingRevivalSkill = true;
        trigger.queue(part, {.front = true});
    }
};

bool answersBreak(const ZynBattleData& actor, const BattleSkillData& part, const ZynBattleData& gadget)
{
    constexpr int kOnlyByThatSkill = 1;
    if (!gadget.damage.mFindDamageStack(&actor)) return false;
    switch (part.actionType) {
    case kActionType::GadgetKilledNoCombo:
    case kActionType::GadgetKilled:
        return part.actionTypeParam != kOnlyByThatSkill ||
               gadget.damage.mFindDamageStackSkillID(part.actionTypeParamSub);
    case kActionType::GadgetKilledInState:
        return actor.isActiveState(static_cast<kBattleState>(part.actionTypeParam));
    default: return false;
    }
}

void mSetDeathOfGadgetSkill_Immediately_Sub(Battle& battle, const Units& broken)
{
    ZynBattleData* actor = battle.actor();
    if (!actor || actor->isGadget() || actor->mExclusion || actor->isDead() ||
        !isUseSkillCondition(*actor, false))
        return;

    Trigger trigger(*actor);
    const auto forEachGadget = [&](CharacterSkillInfo& skill) {
        if (skill.data().actionType != kActionType::GadgetDeath) return;
        for (size_t i = 0; i < broken.size(); ++i)
            trigger.queue(skill, {.front = true});
    };
    for (const auto& skill : actor->skills.all()) {
        if (!isOneOf(skill->data().movementType,
                     {kMovementType::OnTrigger, kMovementType::AlwaysAsCommand}) &&
            skill->active && skill->success)
            forEachGadget(*skill);
        for (const auto& part : skill->linked) {
            if (part->data().movementType == kMovementType::Always) forEachGadget(*part);
            for (const ZynBattleData* gadget : broken)
                if (answersBreak(*actor, part->data(), *gadget))
                    trigger.queue(*part, {.at = gadget->position(), .front = true}).originAtTarget = true;
        }
    }
}

} // namespace

bool mSetKillActionSkill(Battle& battle)
{
    {
        const Rolled rolled(battle);
        for (ZynBattleData& unit : battle.field.ordinary()) {
            if (!isUseSkillCondition(unit, false) || !std::exchange(unit.damage.mKilledThisAction, false))
                continue;
            Trigger trigger(unit);
            walk(trigger, unit.skills.all(), mSetKillActionSkill_Single);
        }
    }
    return PopContactEvent(battle);
}

bool mSetOtherDeathActionSkill(Battle& battle)
{
    if (std::exchange(battle.action.deathsAnswered, true)) return false;
    {
        const Rolled rolled(battle);
        for (ZynBattleData& unit : battle.field.ordinary())
            mSetFriendDeathActionSkill(unit);
        for (ZynBattleData& unit : battle.field.ordinary())
            mSetEnemyDeathActionSkill(unit);
    }
    return PopContactEvent(battle);
}

void mSetDeathOfOhtersSkill_Immediately(Battle& battle, const Units& units)
{
    const Rolled rolled(battle);
    Witnesses witnesses{units};
    std::erase_if(witnesses.fallen, [](const ZynBattleData* unit) {
        return unit->isWall() || unit->isGadget() || !unit->isDead() ||
               unit->isActiveState(kBattleState::RevivesPossessed);
    });
    if (witnesses.fallen.empty()) return;

    for (ZynBattleData& unit : battle.field.living()) {
        if (!isUseSkillCondition(unit, false)) continue;
        Trigger trigger(unit);
        for (const auto& skill : Skills(unit.skills.all())) {
            witnesses.askSkill(trigger, *skill);
            for (const auto& part : skill->linked)
                witnesses.askPart(trigger, *part);
        }
    }
}

void mSetDeathOfGadgetSkill_Immediately(Battle& battle, const Units& units)
{
    const Rolled rolled(battle);
    Units broken = units;
    std::erase_if(broken, [](const ZynBattleData* unit) { return !unit->isGadget() || !unit->isDead(); });
    mSetDeathOfGadgetSkill_Immediately_Sub(battle, broken);
}

void mCallBackThrowEnd_GadgetDestroy_CheckSkill(ZynBattleData& gadget)
{
    const Rolled rolled(gadget.battle());
    mSetDeathOfGadgetSkill_Immediately_Sub(gadget.battle(), {&gadget});
}

void mCheckDeathOfOhtersSkillInterrupt(Battle& battle)
{
    const auto isSettled = [](const auto& skill) {
        return skill->mCheckSuccess() || skill->mCheckMovementCondition();
    };
    Units fallen;
    for (ZynBattleData& unit : battle.field.dying())
        if (std::ranges::all_of(unit.skills.all(), isSettled)) fallen.push_back(&unit);
    if (!fallen.empty()) mSetDeathOfOhtersSkill_Immediately(battle, fallen);
}

// --- A life point

bool mSetUseLifePointSkillEvent_Single(ZynBattleData& user)
{
    const auto fires = [&](const BattleSkillData& data) {
        if (data.actionType == kActionType::LifePoint)
            return !user.isActiveState(static_cast<kBattleState>(data.actionTypeParam));
        return isOneOf(data.actionType, {kActionType::LifePointRejected, kActionType::LifePointWhenLow}) &&
               user.getOldHp() * 100 <= user.mGetMaxHp() * data.actionTypeParam &&
               user.battle().points.level() <= data.actionTypeParamSub;
    };
    Trigger trigger(user);
    trigger.position = {};
    walk(trigger, user.skills.all(), [&](Trigger&, CharacterSkillInfo& skill) {
        if (skill.data().useCount > 0 && skill.useCounter <= 0) return Then::SkipLinked;
        if (fires(skill.data())) trigger.queue(skill);
        return Then::Linked;
    });
    return trigger.hasQueued();
}

bool mSetUseOtherLifePointSkillEvent_Single(ZynBattleData& witness, ZynBattleData& user)
{
    bool qualifies = false;
    Trigger trigger(witness);
    walk(trigger, witness.skills.all(), [&](Trigger&, CharacterSkillInfo& skill) {
        const BattleSkillData& data = skill.data();
        if (data.actionType != kActionType::OthersLifePoint || !skill.isInForce() ||
            !skill.checkSkillTimeCount())
            return Then::Linked;
        qualifies = true;

        ZynBattleData* only = data.attackArea.areaType == kAreaType::Self      ? &witness
                              : data.attackArea.areaType == kAreaType::Contact ? &user
                                                                               : nullptr;
        trigger.found.clear();
        if (!only)
            trigger.findsTarget(skill);
        else if (mCheckAttackArea(&witness, *only, data.attackArea, data.battleSkillId))
            trigger.found = {only};
        if (!trigger.found.empty() || data.noTarget) trigger.queue(skill, {.targets = trigger.found});
        return Then::Linked;
    });
    return qualifies;
}

} // namespace Zyn
