// How often a unit acts: the extra actions of a turn, and an enemy's action count and choice of skill.

#include "battle/Battle.h"
#include "battle/field/Field.h"
#include "battle/modes/Constraints.h"
#include "battle/play/ContactRules.h"
#include "battle/store/BattleDeckData.h"
#include "battle/store/BattleGlobals.h"
#include "battle/unit/UnitArea.h"
#include "battle/unit/UnitSkills.h"
#include "battle/unit/UnitStates.h"
#include "battle/unit/ZynBattleData.h"
#include "battle/view/UnitView.h"

#include <algorithm>

namespace Zyn {

namespace {

constexpr int kMostActionCount = 9;

/// In an enemy's sequence these entries stand for its commands, in their order.
constexpr int kFirstSkillEntry = 2;
constexpr int kLastSkillEntry = 5;

/// 0 past the end.
int sequenceEntry(const DungeonData::CardInfo& card, const EnemyAiData& ai)
{
    const auto index = static_cast<size_t>(ai.sequenceIndex);
    return index < card.sequence.size() ? card.sequence[index] : 0;
}

bool isUnder(const ZynBattleData& unit, kBattleConstraint constraint)
{
    return unit.battle().constraints.mCheckActiveConstraintData(constraint, &unit);
}

/// Whether the unit is kept from pushing an enemy's turn back.
bool cannotDelay(const ZynBattleData& source)
{
    if (source.area.mGetActiveAreaState(kAreaState::CannotDelay) ||
        isUnder(source, kBattleConstraint::NoDelay))
        return true;
    const StateData* ban = source.states.mGetActiveState(kBattleState::CannotDelay);
    if (!ban) return false;
    const ZynBattleData* actor = source.battle().actor();
    return !actor || !actor->isActiveState(kBattleState::TimeStop) || ban->mIsContainSourse(actor);
}

} // namespace

// --- One more action

int UnitSkills::mGetmMaxContinuityTurn(bool withExtras) const
{
    const UnitStates& states = unit_.states;
    const bool isBanned = withExtras && isUnder(unit_, kBattleConstraint::NoOneMore);

    int most = isBanned && states.hasAny({kBattleState::OneMoreAfterSmash, kBattleState::OneMoreWithoutSmash})
                   ? 0
                   : mMaxContinuityTurn;
    const auto add = [&](kBattleState state) { most = toInteger<int>(most + states.power(state)); };
    if (!isBanned) add(kBattleState::OneMoreAction);
    if (withExtras) add(kBattleState::ExtraOneMore);
    if (!isBanned && unit_.mBackAttackActionFlagTurn) add(kBattleState::OneMoreAfterBackAttack);
    return most;
}

void UnitSkills::resetContinuityTurn()
{
    mOneMoreUsed = mOneMorePending = mSecondOneMorePending = false;
    mContinuityCount = mGetmMaxContinuityTurn(false);
}

void UnitSkills::mIncContinuityCount(bool withExtras)
{
    if (!globals().sDisableOneMore && unit_.battle().turn.allowsExtraActions() &&
        mContinuityCount < mGetmMaxContinuityTurn(withExtras))
        ++mContinuityCount;
}

void UnitSkills::mDecContinuityCount()
{
    // Nobody acts for ever, however many actions a data file gives.
    if (!unit_.battle().turn.allowsExtraActions()) mContinuityCount = std::min(mContinuityCount, 1);
    if (mContinuityCount-- <= 1) countDownToZero(mExtraTurnCount);
}

bool UnitSkills::mCheckOnemorePossible() const
{
    return !unit_.states.hasAny({kBattleState::NoOneMore, kBattleState::NoOneMore2}) &&
           !isUnder(unit_, kBattleConstraint::NoOneMore);
}

void UnitSkills::mSetInsertAction()
{
    countBeforeInsert_ = std::exchange(mContinuityCount, 1);
    doneBeforeInsert_ = std::exchange(unit_.mAutoOperateDone, false);
}

void UnitSkills::mClearInsertAction()
{
    mContinuityCount = std::exchange(countBeforeInsert_, 0);
    unit_.mAutoOperateDone = std::exchange(doneBeforeInsert_, false);
}

// --- The action count

bool UnitSkills::mChangeActionCount(kActionCountChangeMode mode, int amount, const ZynBattleData* source,
                                    bool forced)
{
    using enum kActionCountChangeMode;
    if (unit_.mSide == kBattleSideId::Own) return false;
    if ((mode == Increase || mode == Decrease) && mIsActionCountReverse(&unit_)) {
        mode = mode == Increase ? Decrease : Increase;
        amount = std::max(amount, -amount);
    }

    const int before = ai_.actionCount;
    switch (mode) {
    case Increase: return mIncActionCount(amount, source, forced);
    case Decrease: mDecActionCount(amount); break;
    case Set: mSetActionCount(amount); break;
    case SetWithoutEffect: mSetActionCountNotEffect(amount); break;
    }
    return ai_.actionCount != before;
}

void UnitSkills::mSetActionCountNotEffect(int count)
{
    if (unit_.mSide != kBattleSideId::Own) ai_.actionCount = std::clamp(count, 0, kMostActionCount);
}

bool UnitSkills::mIncActionCount(int amount, const ZynBattleData* source, bool forced)
{
    if (source && cannotDelay(*source)) return true;
    const int room = std::max(unit_.mBreakdownLimit - mCurrentBreakDown, 0);
    if (room == 0 && !forced) return false;

    if (!forced) amount = std::min(amount, room);
    mCurrentBreakDown += std::min(amount, room);
    mSetActionCountNotEffect(ai_.actionCount + amount);
    unit_.view.mUpdateActionIcon();
    unit_.view.showActionCountRaised();
    return true;
}

void UnitSkills::mDecActionCount(int amount)
{
    mSetActionCountNotEffect(ai_.actionCount - amount);
    unit_.view.mUpdateActionIcon();
    unit_.view.showActionCountLowered();
}

void UnitSkills::mSetActionCount(int count)
{
    const int before = ai_.actionCount;
    mSetActionCountNotEffect(count);
    unit_.view.mUpdateActionIcon();
    if (ai_.actionCount > before) {
        mCurrentBreakDown += ai_.actionCount - before;
        unit_.view.showActionCountRaised();
    } else if (ai_.actionCount < before) {
        unit_.view.showActionCountLowered();
    }
}

void resetActionCountEnemies(Battle& battle)
{
    for (ZynBattleData* enemy : battle.field.sEnemyUnitsOnField) {
        const int start = enemy->card().initialActionInterval == 0 ? 1 : enemy->card().initialActionInterval;
        if (start >= enemy->skills.actionCount()) enemy->skills.mSetActionCountNotEffect(start);
    }
}

// --- An enemy's choice of skill

bool UnitSkills::mIsValidEnemyAiSequence() const
{
    return !unit_.card().sequence.empty();
}

void UnitSkills::advanceAiSequence()
{
    if (++ai_.sequenceIndex >= std::ssize(unit_.card().sequence)) ai_.sequenceIndex = 0;
}

bool mIsUseEnemySkillAction(const BattleUnitData* entry, const EnemyAiData& ai)
{
    const int step = entry ? sequenceEntry(*entry->card, ai) : 0;
    return step >= kFirstSkillEntry && step <= kLastSkillEntry;
}

CharacterSkillInfo* UnitSkills::mGetUseSkill(bool usableOnly) const
{
    if (unit_.mSide == kBattleSideId::Own || !mIsValidEnemyAiSequence()) return mGetButtonSkill(usableOnly);

    const std::vector<SkillInfo>& commands = unit_.card().commandSkills;
    const auto command = static_cast<size_t>(sequenceEntry(unit_.card(), ai_) - kFirstSkillEntry);
    if (command >= commands.size()) return nullptr;
    for (kMovementType type : {kMovementType::Command, kMovementType::CallReserve})
        for (const auto& skill : mGetSkills(type, usableOnly))
            if (skill->data().battleSkillId == commands[command].skillId) return skill;
    return nullptr;
}

void UnitSkills::mDecSkillCount(EnemyAiData::kAddType moment)
{
    if (unit_.mSide != kBattleSideId::Enemy || !(ai_.countMask & 1 << moment) ||
        !globals().mUseEnemySkillFlag)
        return;
    const CharacterSkillInfo* skill = mGetUseSkill(false);
    if (!skill || skill->active) return;

    if (mIsValidEnemyAiSequence()) {
        mUseEnemySkillAction = mIsUseEnemySkillAction(unit_.mUnitData, ai_);
    } else {
        countDownToZero(ai_.skillCountdown);
        if (ai_.skillCountdown <= 0) mUseEnemySkillAction = true;
    }
    unit_.view.mUpdateActionIcon();
}

bool UnitSkills::hasEnemySkill(kActionType type) const
{
    return unit_.mSide == kBattleSideId::Enemy && findSkill(skills_, [&](const CharacterSkillInfo& skill) {
               return skill.data().actionType == type;
           });
}

bool UnitSkills::hasRoundStartContinueEnemySkill() const
{
    return hasEnemySkill(kActionType::RoundStartAlsoResumed);
}

bool UnitSkills::hasPopContinueEnemySkill() const
{
    return hasEnemySkill(kActionType::RepopAlsoResumed);
}

int GetEnemyCommandSkillNum(const Battle& battle)
{
    return static_cast<int>(
        std::ranges::count_if(battle.field.sEnemyUnitsOnField, [](const ZynBattleData* enemy) {
            return enemy->skills.mGetButtonSkill(false) != nullptr;
        }));
}

} // namespace Zyn
