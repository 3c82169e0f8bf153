// How a unit's skills count down and end.

#include "battle/Battle.h"
#include "battle/field/Field.h"
#include "battle/field/FieldQueries.h"
#include "battle/field/Gadgets.h"
#include "battle/field/Placing.h"
#include "battle/input/Aim.h"
#include "battle/kinds/StateTable.h"
#include "battle/play/SkillEnd.h"
#include "battle/unit/UnitMotion.h"
#include "battle/unit/UnitSkills.h"
#include "battle/unit/ZynBattleData.h"
#include "battle/view/UnitView.h"

#include <algorithm>

namespace Zyn {

namespace {

/// These end with their last use, whatever else they count.
bool endsWithLastUse(const BattleSkillData& data)
{
    return isOneOf(data.actionType, {kActionType::CounterField, kActionType::CounterFieldAtWall,
                                     kActionType::CounterFieldOnState, kActionType::CounterFieldWithFollowUp,
                                     kActionType::CounterFieldInArea, kActionType::CounterFieldInOwnMove,
                                     kActionType::CounterFieldOnActor, kActionType::CounterFieldRepeated});
}

/// These commands outlast their turns while they have a use left.
bool staysWhileUsesLast(const CharacterSkillInfo& skill)
{
    using namespace TimeType;
    const BattleSkillData& data = skill.data();
    return skill.useCounter > 0 && data.movementType == kMovementType::Command &&
           isOneOf(data.timeType,
                   {kTurnsWithUses, kUsesThisTurn, kUsesWithinTurns, kUsesThisTurnUnlessBound}) &&
           isOneOf(data.actionType,
                   {kActionType::TapCommand, kActionType::TapCommandNoCombo, kActionType::TapCommandFree,
                    kActionType::TapCommandHpAtMost, kActionType::TapCommandWhenReadyFree,
                    kActionType::TapCommandInLastWave});
}

/// True when that was the last use of a skill that ends with it.
bool spend(CharacterSkillInfo& skill, int uses)
{
    skill.useCounter = std::max(skill.useCounter - uses, 0);
    return skill.useCounter == 0 && endsWithLastUse(skill.data());
}

void countOwnAction(CharacterSkillInfo& skill)
{
    if (skill.incubation.actions > 0)
        --skill.incubation.actions;
    else if (skill.seal.actions > 0)
        --skill.seal.actions;
    else if (skill.incubation.turns == 0)
        countDownToZero(skill.ownActions);
}

/// Once these commands are switched on, they fire nothing more that would count as a use. Each turn is one, not
/// each action: what they do by lasting, they also do while the enemies act.
void countTurnAsUse(CharacterSkillInfo& skill)
{
    const BattleSkillData& data = skill.data();
    if (skill.slot() == kSkillSlot::Command && skill.isCountDownCheck() &&
        isOneOf(data.actionType, {kActionType::CommandOnStandby, kActionType::CommandAtOnce,
                                  kActionType::CommandChooseUnit}) &&
        isOneOf<int>(data.timeType, {TimeType::kUses, TimeType::kUsesDespiteGadgets}))
        countDownToZero(skill.useCounter);
}

void countPlayerAction(CharacterSkillInfo& skill)
{
    countDownToZero(skill.incubation.sideActions);
    countDownToZero(skill.seal.sideActions);
    if (skill.incubation.turns == 0 && skill.incubation.sideActions == 0 && skill.seal.turns == 0 &&
        skill.seal.sideActions == 0)
        countDownToZero(skill.playerActions);
}

/// Lets the running skills count, down to `depth` levels of linked ones.
void count(const Skills& skills, void (*countOne)(CharacterSkillInfo&), int depth)
{
    for (const auto& skill : skills) {
        if (!skill->active) continue;
        countOne(*skill);
        if (depth > 0) count(skill->linked, countOne, depth - 1);
    }
}
constexpr int kOneLevel = 1;
constexpr int kAllLevels = std::numeric_limits<int>::max();

} // namespace

template <class Visit>
void UnitSkills::forEachRunning(const Visit& visit)
{
    for (size_t i = 0; i < skills_.size(); ++i)
        if (skills_[i]->active) visit(*skills_[i]);
}

// --- Counting down

void UnitSkills::mUseSkillCount(const CharacterSkillInfo* used, int uses)
{
    forEachRunning([&](CharacterSkillInfo& skill) {
        if (isDecSkillUseCountMoveStartNotCommandSkill(skill)) return;
        bool isSpent = &skill == used && spend(skill, uses);
        for (const auto& linked : skill.linked)
            if (linked == used) isSpent |= spend(*linked, 1);

        const bool isAsked = !used || &skill == used;
        if (isSpent || (isAsked && !staysWhileUsesLast(skill) && skill.mCheckEnd())) end(skill);
    });
    unit_.motion.mUpdateDensity();
}

void UnitSkills::countTurnOfCommands()
{
    // An enemy, who pays for none, keeps what it has switched on.
    if (unit_.mSide == kBattleSideId::Own) count(skills_, countTurnAsUse, kAllLevels);
}

bool UnitSkills::mDecSkillActionCount()
{
    command = CommandState::Off;
    count(skills_, countOwnAction, kAllLevels);
    return endSpentSkills();
}

bool UnitSkills::mDecSkillPlayerActionCount()
{
    count(skills_, countPlayerAction, kOneLevel);
    return endSpentSkills();
}

bool UnitSkills::mDecSkillSomeoneActionCount()
{
    count(
        skills_, [](CharacterSkillInfo& skill) { countDownToZero(skill.anyActions); }, kOneLevel);
    return endSpentSkills();
}

bool UnitSkills::decSkillLiveCount()
{
    count(
        skills_, [](CharacterSkillInfo& skill) { skill.decLiveCount(); }, kOneLevel);
    return endSpentSkills();
}

bool UnitSkills::decSkillTurnEndCount()
{
    count(
        skills_, [](CharacterSkillInfo& skill) { skill.decTurnEndCount(); }, kOneLevel);
    return endSpentSkills();
}

void UnitSkills::mDecSkillEnemyContactedCount()
{
    count(
        skills_, [](CharacterSkillInfo& skill) { skill.mDecEnemyContactedCount(); }, kAllLevels);
    unit_.motion.mUpdateDensity();
}

bool UnitSkills::endSpentSkills()
{
    bool ended = false;
    forEachRunning([&](CharacterSkillInfo& skill) {
        if (!skill.mCheckEnd()) return;
        end(skill);
        ended = true;
    });
    unit_.motion.mUpdateDensity();
    return ended;
}

bool UnitSkills::isDecSkillUseCountMoveStartNotCommandSkill(const CharacterSkillInfo& skill) const
{
    return skill.runsAs(kActionType::SmashChange) && skill.data().movementType == kMovementType::FromStart &&
           skill.data().actionTypeParam == SmashChange::kByPull &&
           unit_.battle().aim.pullRate() >= skill.mGetArrowPullAboveRate();
}

void UnitSkills::mDecSkillUseCountMoveStartNotCommandSkill(CharacterSkillInfo& skill)
{
    if (isDecSkillUseCountMoveStartNotCommandSkill(skill))
        skill.useCounter = std::max(skill.useCounter - 1, 0);
}

// --- Ending

void UnitSkills::end(CharacterSkillInfo& skill)
{
    mSetSkillEndStack(skill, unit_, nullptr, true);
    endQuietly(skill);
}

void UnitSkills::endQuietly(CharacterSkillInfo& skill)
{
    leaveModes(skill);
    skill.mMovementEnd(false);
}

void UnitSkills::leaveModes(CharacterSkillInfo& skill)
{
    for (const auto& linked : Skills(skill.linked))
        leaveModes(*linked);
    clearSupoortMode(skill);
    switchNormalMode(skill);
}

void UnitSkills::switchNormalMode(CharacterSkillInfo& skill)
{
    if (!skill.data().changePiece.empty()) unit_.view.removePiece();
    if (skill.data().copyBody && unit_.isOnField()) {
        unit_.battle().field.mResetCharacterBody(unit_, b2_dynamicBody, unit_.motion.mGetRadius(),
                                                 unit_.motion.mGetDensity());
        mReturnField(unit_);
    }
    // Whom it has turned into a gadget is itself again, unless that was its last use: it's meant to last.
    if (skill.useCounter != 0 || skill.remain == 0) mReleaseChangeTargetGadget(unit_.battle(), skill);
    mRemoveCharacterState(unit_, skill, CancelOn::kSkillEnds);
}

void UnitSkills::clearSupoortMode(CharacterSkillInfo& skill)
{
    unit_.view.mRemoveSkillAttackAreaEffect(skill);
    unit_.node().removeChild(UnitTag::kSupportMode);
}

void UnitSkills::withdrawRunningSkills()
{
    forEachRunning([&](CharacterSkillInfo& skill) {
        leaveModes(skill);
        mRemoveCharacterState(unit_, skill, CancelOn::kGiverLeaves);
    });
}

void UnitSkills::cancelSkill(CharacterSkillInfo& skill)
{
    const kActionType type = skill.data().actionType;
    skill.mMovementEnd(isOneOf(type, {kActionType::FieldGaugeAtMostLive, kActionType::FieldGaugeAtLeastLive,
                                      kActionType::FieldGaugeAtMostLasting}));
    unit_.view.mRemoveSkillAttackAreaEffect(skill);
    if (type != kActionType::CommandAfterWait) clearSupoortMode(skill);
}

void UnitSkills::skillSealedProcess(int turns, int actions, int sideActions)
{
    const auto actsOnEntering = [](const auto& skill) { return mIsPopActiveActionType(skill); };
    const auto changesBackground = [](const auto& skill) { return skill->data().changeBackground; };

    forEachRunning([&](CharacterSkillInfo& skill) {
        if (skill.slot() == kSkillSlot::Command) return;
        mSetSkillEndStack(skill, unit_, nullptr, true);
        leaveModes(skill);

        const bool isForGood = turns == 0 && actions == 0 && sideActions == 0;
        const bool hasActedAlready =
            actsOnEntering(&skill) && std::ranges::all_of(skill.linked, actsOnEntering);
        if (isForGood || hasActedAlready || changesBackground(&skill) ||
            std::ranges::any_of(skill.linked, changesBackground))
            skill.mMovementEnd(true);
        else
            skill.mSetSeal(turns, actions, sideActions);
        mRemoveCharacterState(unit_, skill, CancelOn::kGiverLeaves);
    });
}

void UnitSkills::mCancelStackSkill()
{
    forEachRunning([&](CharacterSkillInfo& skill) {
        if (skill.data().timeType != TimeType::kEndless) endQuietly(skill);
    });
    unit_.motion.mUpdateDensity();
}

void UnitSkills::mCheckSkillMovementEnd()
{
    forEachRunning([&](CharacterSkillInfo& skill) {
        const bool isPulledOut = isDecSkillUseCountMoveStartNotCommandSkill(skill) && skill.useCounter == 0;
        if (skill.mCheckEnd() || isPulledOut) end(skill);
    });
    resetIndividualMovementSkill();
    unit_.motion.mUpdateDensity();
}

void UnitSkills::mClearSkill_WaitTurn()
{
    forEachRunning([&](CharacterSkillInfo& skill) {
        if (skill.mCheckEnd()) endQuietly(skill);
    });
    unit_.motion.mUpdateDensity();
}

} // namespace Zyn
