// Adding, finding, rolling and starting a unit's skills.

#include "battle/unit/UnitSkills.h"

#include "battle/Battle.h"
#include "battle/field/Field.h"
#include "battle/field/Targets.h"
#include "battle/input/SkillButton.h"
#include "battle/kinds/KnownIds.h"
#include "battle/store/BattleRandom.h"
#include "battle/triggers/MoveStart.h"
#include "battle/unit/StateQueries.h"
#include "battle/unit/UnitArea.h"
#include "battle/view/UnitView.h"

#include <algorithm>

namespace Zyn {

namespace {

/// Under these a unit can't use its commands.
constexpr kBattleState kCommandSeals[] = {
    kBattleState::SkillsSealed,
    kBattleState::CommandsSealed,
    kBattleState::CommandsSealedThisTurn,
    kBattleState::Shell,
    kBattleState::Shell2,
    kBattleState::NoCommand2,
    kBattleState::NoCommand,
    kBattleState::NoCommand3,
    kBattleState::NoCommand4,
    kBattleState::NoCommandThisTurn,
    kBattleState::ChaseNoCommand,
    kBattleState::NoCommandNoSigns,
    kBattleState::Petrified,
    kBattleState::NoCommand5,
    kBattleState::NoCommand6,
    kBattleState::NoCommand7,
    kBattleState::NoCommand8,
    kBattleState::NoCommand9,
    kBattleState::AllSkillsSealed,
    kBattleState::ChangedSides,
};

/// The first skill, or skill directly linked to one, for which `test` holds.
template <class Test>
CharacterSkillInfo* findOwnOrLinked(const Skills& skills, const Test& test)
{
    for (const auto& skill : skills) {
        if (test(*skill)) return skill;
        for (const auto& linked : skill->linked)
            if (test(*linked)) return linked;
    }
    return nullptr;
}

bool isReady(const CharacterSkillInfo& skill, kMovementType type, bool usableOnly)
{
    return skill.data().movementType == type &&
           (!usableOnly || (skill.mCheckMovementCondition() && skill.recastTurns <= 0));
}

bool givesStatesToItsUser(const BattleSkillData& data)
{
    return data.actionType == kActionType::CommandOnStandby && data.attackArea.areaType == kAreaType::Self;
}

void startAndRoll(CharacterSkillInfo& skill)
{
    skill.mSetMovement();
    UnitSkills::mClearSkillActionSuccessFlag(skill);
    UnitSkills::mSetSkillActionSuccessFlag(skill);
}

} // namespace

// --- Adding and finding

void UnitSkills::mAddSkill(const BattleSkillData* data, kSkillSlot slot, int index, bool specialSupport)
{
    if (!data) return;
    skills_.push_back(CharacterSkillInfo::create(data, slot, index, unit_.mUserCardId));
    skills_.back()->mSetSpecialSupportSkill(specialSupport);
}

void UnitSkills::mSetAddActionSkill(const CharacterSkillInfo& skill)
{
    // A skill that every hit sets off mustn't pile up copies that all answer the next hit.
    constexpr int kMostCopies = 20;
    CharacterSkillInfo* own = mGetSkill(&skill);
    if (!own) return;
    for (const BattleSkillData& data : own->data().addSkills) {
        const auto runs = [&](const auto& linked) { return linked->active && &linked->data() == &data; };
        if (std::ranges::count_if(own->linked, runs) >= kMostCopies) continue;
        CharacterSkillInfo& added = own->link(data, own->slot());
        if (data.viewAttackArea)
            unit_.view.mSetSkillAttackAreaEffect(added);
        else if (data.removeAttackArea)
            unit_.view.mRemoveSkillAttackAreaEffect(*own);
        unit_.view.mSetSkillEffect_PieceDivide(added);
    }
}

void UnitSkills::mAddAreaSystemSkill(const BattleAreaSkillData* area, const BattleAntiAreaSkillData* antiArea,
                                     kSkillSlot slot, int index)
{
    CharacterAreaSystemSkillInfo& skill = areaSystemSkills_.emplace_back();
    if (!skill.mSetSkill(area, slot, index)) skill.mSetSkill(antiArea, slot, index);
}

CharacterSkillInfo* UnitSkills::mGetSkill(const CharacterSkillInfo* wanted) const
{
    return findSkill(skills_, [&](const CharacterSkillInfo& skill) { return &skill == wanted; });
}

CharacterSkillInfo* UnitSkills::mGetActiveSkill(const CharacterSkillInfo* wanted) const
{
    CharacterSkillInfo* skill = mGetSkill(wanted);
    return skill && skill->active ? skill : nullptr;
}

CharacterSkillInfo* UnitSkills::mGetActiveSkill(int skillId) const
{
    return findOwnOrLinked(skills_, [&](const CharacterSkillInfo& skill) {
        return skill.active && KnownSkill::isOfFamily(skill.data().battleSkillId, skillId);
    });
}

CharacterSkillInfo* UnitSkills::mGetSkill(kMovementType type, bool usableOnly) const
{
    for (const auto& skill : skills_)
        if (isReady(*skill, type, usableOnly)) return skill;
    return nullptr;
}

Skills UnitSkills::mGetSkills(kMovementType type, bool usableOnly) const
{
    Skills found;
    for (const auto& skill : skills_)
        if (isReady(*skill, type, usableOnly)) found.push_back(skill);
    return found;
}

CharacterSkillInfo* UnitSkills::mGetButtonSkill(bool usableOnly) const
{
    for (kMovementType type :
         {kMovementType::CommandChoice, kMovementType::Command, kMovementType::CallReserve})
        if (CharacterSkillInfo* skill = mGetSkill(type, usableOnly)) return skill;
    return nullptr;
}

CharacterSkillInfo* UnitSkills::mGetLinkButtonSkill(const CharacterSkillInfo& skill)
{
    for (const auto& linked : skill.linked)
        if (linked->data().movementType == kMovementType::Command) return linked;
    return nullptr;
}

int UnitSkills::mGetChainButtonSkillNum(const CharacterSkillInfo& skill)
{
    return static_cast<int>(
        std::ranges::count(skill.data().chainSkills, kMovementType::Command, &BattleSkillData::movementType));
}

CharacterSkillInfo* UnitSkills::getActionTypeSkill(kActionType type, const Skills& skills)
{
    return findSkill(skills, [&](const CharacterSkillInfo& skill) {
        return skill.data().actionType == type && skill.mCheckSuccess();
    });
}

bool UnitSkills::mIsActiveSkillTargetControl(TargetControl control) const
{
    return findOwnOrLinked(skills_, [&](const auto& skill) {
        return skill.works() && skill.data().targetControl == numberOf(control);
    });
}

CharacterSkillInfo* UnitSkills::mGetThrowSkill() const
{
    for (const auto& skill : skills_)
        if (skill->runsAs(kActionType::Throw)) return skill;
    return nullptr;
}

CharacterSkillInfo* UnitSkills::mGetThrowSmashSkill() const
{
    return findOwnOrLinked(skills_,
                           [](const auto& skill) { return skill.runsAs(kActionType::ThrowAtSmash); });
}

CharacterSkillInfo* UnitSkills::mGetChainSkill(const ZynBattleData& gadget) const
{
    for (const auto& skill : skills_)
        if (skill->mCheckLinkGadget(gadget)) return skill;
    return nullptr;
}

void UnitSkills::mIncrementRoundUsedSkillCount(const CharacterSkillInfo& skill)
{
    if (CharacterSkillInfo* own = mGetSkill(&skill)) ++own->roundUsedCount;
}

int UnitSkills::mGetLongTouchedSkillUseCount(int skillId) const
{
    const auto uses = mLongTouchedSkillUseCount.find(skillId);
    return uses == mLongTouchedSkillUseCount.end() ? 0 : uses->second;
}

// --- Rolls and starts

void UnitSkills::mSetSkillActionSuccessFlag(const Skills& skills)
{
    for (const auto& skill : skills)
        mSetSkillActionSuccessFlag(*skill);
}

void UnitSkills::mSetSkillActionSuccessFlag(CharacterSkillInfo& skill)
{
    if (!skill.active) return;
    skill.success = getRandom(0, 99) < skill.data().actionRate;
    mSetSkillActionSuccessFlag(skill.linked);
}

void UnitSkills::mClearSkillActionSuccessFlag()
{
    for (const auto& skill : skills_)
        mClearSkillActionSuccessFlag(*skill);
}

void UnitSkills::mClearSkillActionSuccessFlag(CharacterSkillInfo& skill)
{
    skill.mClearSuccessFlag();
    for (const auto& linked : skill.linked)
        if (linked->active) mClearSkillActionSuccessFlag(*linked);
}

Skills UnitSkills::triggeredSkills(kActionType type) const
{
    Skills found;
    for (const auto& skill : skills_)
        if (skill->data().movementType == kMovementType::OnTrigger && skill->data().actionType == type &&
            skill->isInForce())
            found.push_back(skill);
    return found;
}

void UnitSkills::mSetSkillMovement_StartMoveSkill(kActionType type)
{
    for (const auto& skill : triggeredSkills(type))
        skill->mSetMovement();
}

void UnitSkills::mSetSkillMovement_StartMoveSkill_CheckMovementCondition(kActionType type)
{
    for (const auto& skill : triggeredSkills(type))
        if (skill->mCheckMovementCondition()) skill->mSetMovement();
}

void UnitSkills::mSetSkillMovement_StartMoveSkill_CheckMovementConditionAndAttackArea(kActionType type)
{
    for (const auto& skill : triggeredSkills(type)) {
        if (!skill->mCheckMovementCondition()) continue;
        const BattleAttackAreaData& area = skill->data().attackArea;
        if (area.areaType == kAreaType::Self ? checkSelfAttackArea(unit_, area, skill->data().battleSkillId)
                                             : mGetAreaTargetNum(unit_, area) > 0)
            skill->mSetMovement();
    }
}

void UnitSkills::mSetSkillMovement_AttackerInterruptSkill()
{
    mSetSkillMovement_AttackAdditionSkill(kActionType::InterruptAsAttacker);
}

void UnitSkills::mSetSkillMovement_AttackAdditionSkill(kActionType type, const CharacterSkillInfo* only)
{
    for (const auto& skill : triggeredSkills(type))
        if (!only || skill == only) startAndRoll(*skill);
}

void UnitSkills::mSetSkillFirstActionFlag()
{
    for (const auto& skill : skills_)
        skill->mSetFirstActionEndFlag();
}

void UnitSkills::resetIndividualMovementSkill()
{
    for (const auto& skill : skills_)
        renew(*skill);
}

void UnitSkills::renew(CharacterSkillInfo& skill)
{
    const BattleSkillData& data = skill.data();
    if (skill.active)
        for (const auto& linked : skill.linked)
            renew(*linked);

    if (data.movementType == kMovementType::EachMove) {
        skill.linked.clear(); // the start links them anew
        skill.mSetMovement();
    }
    if (!skill.active) return;
    if (data.effectType == kEffectType::RandomTeleport) skill.useCounter = toInteger<int>(data.damageRate);
    if (data.actionType == kActionType::AfterTeleport && data.viewAttackArea && data.removeAttackArea)
        unit_.view.removeAreaCircleWithColor(data.attackArea.areaType);
}

void UnitSkills::DecMovementCountStartSkill(const CharacterSkillInfo& skill)
{
    if (CharacterSkillInfo* own = mGetSkill(&skill)) own->mDecMovementCount();
}

// --- Before use

bool UnitSkills::useSkillPreProcess(CharacterSkillInfo& skill)
{
    if (!mGetSkill(&skill)) return false;
    if (unit_.mSide == kBattleSideId::Enemy && skill.slot() == kSkillSlot::Command) {
        ai_.skillCountdown = ai_.skillInterval + 1;
        mUseEnemySkillAction = false;
    }

    if (&skill == mGetUseSkill(false)) {
        command = CommandState::On;
        lastStateBeforeCommand_ = unit_.states.lastSerial();
    }
    skill.mSetMovement(mLinkButtonSkillIndex);
    showAttackArea(skill);
    grantOwnStates(skill, &unit_);
    return true;
}

void UnitSkills::showAttackArea(CharacterSkillInfo& skill)
{
    if (!skill.data().viewAttackArea) return;
    const bool hasChoice = skill.data().movementType == kMovementType::CommandChoice;
    CharacterSkillInfo* chosen = hasChoice ? mGetLinkButtonSkill(skill) : nullptr;
    unit_.view.mSetSkillAttackAreaEffect(chosen ? *chosen : skill);
}

void UnitSkills::cancelSkillPreProcess(CharacterSkillInfo& skill)
{
    const BattleSkillData& data = skill.data();
    skill.mMovementEnd(true);
    unit_.view.mRemoveSkillAttackAreaEffect(skill);
    if (data.actionType == kActionType::CommandAfterWait) return;

    if (givesStatesToItsUser(data))
        for (const BattleSkillState& entry : data.addStateList)
            unit_.states.mRemoveState(entry.addStateId, &unit_, lastStateBeforeCommand_);
    clearSupoortMode(skill);
}

void UnitSkills::useTurnWaitSkillPreProcess(CharacterSkillInfo& skill)
{
    skill.mSetTurnEndSkillFlag();
    for (const BattleSkillData& data : skill.data().chainSkills)
        skill.link(data, kSkillSlot::None);
    grantOwnStates(skill, nullptr);
}

void UnitSkills::grantOwnStates(const CharacterSkillInfo& skill, ZynBattleData* giver)
{
    if (!givesStatesToItsUser(skill.data())) return;
    for (const BattleSkillState& entry : skill.data().addStateList)
        if (entry.addStateId != kBattleState{})
            unit_.states.mSetState(entry.addStateId, StateData::Source::of(entry, giver));
}

bool UnitSkills::checkMovementSkill(kMovementType type) const
{
    if (!mGetSkill(type, true)) return false;
    if (std::ranges::any_of(kCommandSeals, [&](kBattleState seal) { return unit_.isActiveState(seal); }))
        return false;
    if (isDisableCommandStateFieldEnemy(unit_) || unit_.area.mGetActiveAreaState(kAreaState::NoCommand))
        return false;
    return unit_.isActiveState(kBattleState::CommandDespiteBan) || !checkFieldNotCommandSkill();
}

bool UnitSkills::checkFieldNotCommandSkill() const
{
    const auto forbids = [&](const CharacterSkillInfo& skill) {
        return skill.runsAs(kActionType::BanCommands) ||
               (unit_.mSide == kBattleSideId::Enemy && skill.runsAs(kActionType::BanEnemyCommands));
    };
    return unit_.battle().field.living().find(
        [&](const ZynBattleData& other) { return findOwnOrLinked(other.skills.all(), forbids) != nullptr; });
}

// --- Standby

bool UnitSkills::onStandbySkill(int skillId) const
{
    return onStandbySkill(mGetActiveSkill(skillId));
}

void UnitSkills::removeOnStandBySkill()
{
    Skills withdrawn;
    findSkill(skills_, [&](CharacterSkillInfo& skill) {
        if (skill.runsAs(kActionType::MoveStartOnStandby) ||
            skill.runsAs(kActionType::MoveStartOnStandbyWithTarget))
            withdrawn.push_back(&skill);
        return false;
    });
    for (const auto& skill : withdrawn)
        Zyn::removeOnStandBySkill(unit_, *skill);
}

void UnitSkills::resetStandBySkillUsed()
{
    DungeonData::UnitData* record = unit_.record();
    if (!record) return;
    const auto giveBack = [&used = record->usedStandbySkills](const BattleSkillData& data) {
        if (!checkActionTypeStandBySkill(data.actionType) || data.movementUseMax != 0) return;
        if (const auto use = std::ranges::find(used, data.battleSkillId); use != used.end()) used.erase(use);
    };
    for (const auto& skill : skills_) {
        giveBack(skill->data());
        std::ranges::for_each(skill->data().chainSkills, giveBack);
        std::ranges::for_each(skill->data().addSkills, giveBack);
    }
}

} // namespace Zyn
