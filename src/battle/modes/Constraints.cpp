#include "battle/modes/Constraints.h"

#include "battle/Battle.h"
#include "battle/field/Field.h"
#include "battle/modes/QuestMode.h"
#include "battle/play/SkillPoints.h"
#include "battle/unit/StateQueries.h"
#include "battle/unit/UnitStates.h"
#include "quest/map/StageMapSoulPokerInfo.h"

namespace Zyn {
namespace {

using Target = BattleConstraintData::TargetData;

/// Gains from here on are meant to fill the gauge, and aren't divided.
constexpr int kFillingGain = 5000;

bool selects(const Target& target, kElement element)
{
    switch (element) {
    case kElement::Red: return target.elements[Target::kRed];
    case kElement::Blue: return target.elements[Target::kBlue];
    case kElement::Green: return target.elements[Target::kGreen];
    case kElement::White: return target.elements[Target::kWhite];
    case kElement::Black: return target.elements[Target::kBlack];
    case kElement::Gold: return target.elements[Target::kGold];
    case kElement::Silver: return target.elements[Target::kSilver];
    default: return false;
    }
}

bool selects(const Target& target, const UnitAttribute& attribute)
{
    for (size_t group = 0; group < target.types.size(); ++group)
        if (target.types[group] && attribute[group]) return true;
    return false;
}

} // namespace

// --- Dealing and ending

bool Constraints::mActivateConstraint()
{
    if (!battle_.mode.is(kQuestModeType::SoulPoker)) return true;
    if (mConstraintOpening) return false;
    if (mConstraintPending) {
        mActivateInstantConstraint(mCurrentConstraint);
        battle_.action.allowAgain(Once::ConstraintsDone);
        mConstraintPending = false;
        return true;
    }

    mConstraintPending = mConstraintOpening = true;
    const BattleConstraintData next = gGetExecuteConstraintData();
    mShowConstraintOpenEffect(next);
    mSetActiveConstraint(next);
    if (soulPoker() && soulPoker()->updateRank()) {
        mSelectStundbyConstraintId();
        mStandbyConstraintIndex = 0;
    }
    return false;
}

void Constraints::mSetActiveConstraint(const BattleConstraintData& constraint)
{
    mCurrentConstraint = constraint;
    if (constraint.instantApply) mCurrentConstraint.active = false;

    const auto same = std::ranges::find_if(mActiveConstraints, [&](const BattleConstraintData& dealt) {
        return dealt.active && dealt.CheckSameConstraint(&constraint);
    });
    if (constraint.turn > 0 || same == mActiveConstraints.end())
        return mActiveConstraints.push_back(mCurrentConstraint);
    same->children.push_back(mCurrentConstraint);
    same->UpdateConstraintParam();
}

void Constraints::mCheckTurnRemoveConstraint()
{
    if (mConstraintOpening) return;
    for (BattleConstraintData& constraint : mActiveConstraints) {
        if (!constraint.active) continue;
        constraint.DecreaseTurn(1);
        if (!constraint.active) mRemoveEffectConstraint(constraint);
    }
    battle_.mode.mSaveSoulPokerInfo();
}

void Constraints::mRemoveConstraintAll()
{
    const auto end = [this](BattleConstraintData& constraint) {
        if (std::exchange(constraint.active, false)) mRemoveEffectConstraint(constraint);
    };
    for (BattleConstraintData& constraint : mActiveConstraints) {
        end(constraint);
        std::ranges::for_each(constraint.children, end);
    }
    battle_.mode.mSaveSoulPokerInfo();
}

// --- What other rules ask

const BattleConstraintData* Constraints::mGetActiveConstraintData_Single(kBattleConstraint kind) const
{
    for (const BattleConstraintData& constraint : mActiveConstraints)
        if (constraint.active && constraint.type == kind) return &constraint;
    return nullptr;
}

std::vector<const BattleConstraintData*> Constraints::mGetActiveConstraintData(kBattleConstraint kind) const
{
    std::vector<const BattleConstraintData*> found;
    for (const BattleConstraintData& constraint : mActiveConstraints)
        if (constraint.active && constraint.type == kind) found.push_back(&constraint);
    return found;
}

bool Constraints::mCheckActiveConstraintData(kBattleConstraint kind, const ZynBattleData* unit,
                                             bool anybody) const
{
    return std::ranges::any_of(mGetActiveConstraintData(kind), [&](const BattleConstraintData* constraint) {
        return anybody || mCheckConstraintFilterTarget(*constraint, unit);
    });
}

bool Constraints::mCheckConstraintFilterTarget(const BattleConstraintData& constraint,
                                               const ZynBattleData* unit) const
{
    const Target& target = constraint.target;
    if (!unit || !isOrdinary(*unit)) return false;
    if (target.side != 0 && target.side != numberOf(unit->getSide())) return false;
    if (target.checksElement && !selects(target, getElement(*unit))) return false;
    return !target.checksType || selects(target, unit->states.mGetAttribute());
}

int Constraints::mCheckSkillGaugeTypeConstraint(int gain, const ZynBattleData* unit) const
{
    if (gain <= 0) return gain;
    if (mGetActiveConstraintData_Single(kBattleConstraint::NoGaugeGain)) return 0;

    if (const auto limits = mGetActiveConstraintData(kBattleConstraint::GaugeLimit); !limits.empty()) {
        int cap = SkillPoints::kFull;
        for (const BattleConstraintData* limit : limits)
            cap = std::clamp(toInteger<int>(kPointsPerBar * limit->param), 0, cap);
        if (const int room = cap - battle_.points.points(); gain > room) return std::max(room, 0);
    }

    if (gain >= kFillingGain) return gain;
    for (const BattleConstraintData* divisor : mGetActiveConstraintData(kBattleConstraint::GaugeGainDivided))
        if (divisor->param != 0 && (!unit || mCheckConstraintFilterTarget(*divisor, unit)))
            gain = toInteger<int>(asFloat(gain) / divisor->param);
    return gain;
}

StageMapSoulPokerInfo* soulPoker()
{
    return DungeonData::sharedData().getQuestInfo().soulPoker.get();
}

} // namespace Zyn
