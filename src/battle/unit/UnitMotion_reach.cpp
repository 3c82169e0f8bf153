// How many ticks a launch lasts.

#include "battle/Battle.h"
#include "battle/damage/CalcDamage.h"
#include "battle/field/Field.h"
#include "battle/field/FieldQueries.h"
#include "battle/flow/Order.h"
#include "battle/input/Aim.h"
#include "battle/modes/Constraints.h"
#include "battle/play/SharedSkills.h"
#include "battle/store/BattleGlobals.h"
#include "battle/unit/StateQueries.h"
#include "battle/unit/UnitArea.h"
#include "battle/unit/UnitLinks.h"
#include "battle/unit/UnitMotion.h"
#include "battle/unit/UnitSkills.h"
#include "game/ui/bar/HeaderData.h"

#include <algorithm>

namespace Zyn {

namespace {

/// What skills, states and constraints make of a unit's reach. Boosts add up, shares are added to their sum,
/// and cuts multiply the result one by one.
class Reach {
public:
    Reach(ZynBattleData& unit, ZynBattleData& mover)
        : battle_(unit.battle()), unit_(unit), mover_(mover),
          timeStands_(mCheckBlockSkillStateHushfallActiveBody(battle_))
    {
    }

    float factor()
    {
        addOwnSkills();
        addLeaderSkills();
        addOpposingSkills();
        addBoostStates();
        addCutStates();
        addShareStates();
        addConstraints();

        float factor = std::max(boosts_, 1.0f) + shares_;
        for (float cut : cuts_)
            factor *= cut;
        return factor;
    }

private:
    void addRate(float rate)
    {
        if (rate > 0.99999988f && rate < 1.0000001f) return;
        if (rate > 1)
            boosts_ += rate;
        else
            cuts_.push_back(std::max(rate, 0.0f));
    }

    void addCorrection(const CharacterSkillInfo& skill, kEffectType effect, bool countsCombo)
    {
        CalcDamageOption option;
        if (countsCombo) option.comboCount = option.comboBefore = battle_.comboCount();
        DamageBoostCorrect correction;
        CalcDamage(battle_, &unit_, nullptr, nullptr).mGetSkillCorrect(skill, effect, option, correction);
        shares_ += static_cast<float>(correction.add);
        addRate(static_cast<float>(correction.rate));
    }

    void addOwnSkills()
    {
        if (!isUseSkillCondition(unit_, true)) return;
        for (const auto& skill : unit_.skills.all()) {
            if (!skill->works()) continue;
            addCorrection(*skill, kEffectType::ReachBoost, false);
            addRate(skill->data().movableTickRate);
        }
    }

    void addLeaderSkills()
    {
        if (unit_.getSide() != kBattleSideId::Own) return;
        for (const auto& skill : battle_.shared.leaderSkills) {
            if (!skill->works()) continue;
            addCorrection(*skill, kEffectType::ReachBoost, true);
            addRate(skill->data().movableTickRate);
        }
    }

    /// Some skills slow two groups down; a unit of both suffers twice.
    void addOpposingSkills()
    {
        const kBattleSideId side = unit_.getSide();
        for (const ZynBattleData& other : battle_.field.living()) {
            if (other.getSide() == side) continue;
            for (auto group : {CharacterGroups::Vampire, CharacterGroups::ObelithMen}) {
                if (!unit_.states.mGetAttribute()[group]) continue;
                for (const auto& skill : other.skills.all())
                    addCorrection(*skill, kEffectType::ReachOfNight, side == kBattleSideId::Own);
            }
        }
    }

    /// While time stands still, only what the mover gave counts.
    float power(const StateData& state, bool zeroIfNone) const
    {
        return timeStands_ ? state.mGetStatePowerFromSingleUnit(&mover_, zeroIfNone)
                           : static_cast<float>(state.mGetTotalPower());
    }

    const StateData* state(kBattleState id) const { return unit_.states.mGetActiveState(id); }

    void addBoostStates()
    {
        for (kBattleState id : {kBattleState::ReachUp, kBattleState::ReachUp3, kBattleState::ReachUpWhenDying,
                                kBattleState::ReachUp2, kBattleState::ReachUp4, kBattleState::ReachUp5})
            if (const StateData* boost = state(id)) boosts_ += power(*boost, true);
    }

    void addCutStates()
    {
        if (const StateData* slow = state(kBattleState::Slow))
            cuts_.push_back(static_cast<float>(slow->mGetTotalPower()));

        for (kBattleState id :
             {kBattleState::ReachDown, kBattleState::ReachDown9, kBattleState::ReachDown2,
              kBattleState::ReachDown4, kBattleState::ReachDownThisTurn, kBattleState::ReachDown3,
              kBattleState::ReachDown7, kBattleState::ReachDown5, kBattleState::ReachDown8,
              kBattleState::ReachDownPerPullStep, kBattleState::ShellReachDown, kBattleState::ReachDown6,
              kBattleState::ReachByGauge}) {
            const StateData* cut = state(id);
            if (!cut) continue;
            if (!timeStands_ || cut->mIsContainSourse(&mover_)) {
                const float value = power(*cut, false);
                cuts_.push_back(id == kBattleState::ReachDownPerPullStep
                                    ? 1 - value * battle_.aim.getArrowPullRateAboveTimeStep(
                                                      kActionType::MoveStartByLongPull)
                                    : value);
            }
            if (timeStands_ && isOneOf(id, {kBattleState::ReachDown, kBattleState::ReachDown9})) {
                const auto unstoppable = static_cast<float>(cut->getTotalPowerFromDisableHushfallUnit());
                if (unstoppable > 0) cuts_.push_back(unstoppable);
            }
        }
    }

    void addShareStates()
    {
        for (kBattleState id : {kBattleState::ReachAdded,
                                kBattleState::ReachAdded3,
                                kBattleState::ReachAdded2,
                                kBattleState::ReachAdded7,
                                kBattleState::ReachAdded4,
                                kBattleState::ReachUpPerWave,
                                kBattleState::ReachUpPerActorFriend,
                                kBattleState::ReachUpPerTeamHp,
                                kBattleState::ReachUpPerHp,
                                kBattleState::ReachUpPerMissingHp,
                                kBattleState::ReachUpPerMissingMoney,
                                kBattleState::ReachUpWhenFirst,
                                kBattleState::ReachUpPerCharm,
                                kBattleState::ReachUpPerLevel,
                                kBattleState::ReachUpPerMarkedTarget,
                                kBattleState::ReachUpPerMaxHp,
                                kBattleState::ReachUpPerMaxHp2,
                                kBattleState::ReachUpPerRippleUser,
                                kBattleState::ReachUpPerHarrowgate,
                                kBattleState::StrikingClones,
                                kBattleState::ReachAdded5,
                                kBattleState::ReachAdded6,
                                kBattleState::ReachUpPerGauge,
                                kBattleState::ReachUpPerKill,
                                kBattleState::ReachUpPerGangMember,
                                kBattleState::ReachUpPerUsedChip,
                                kBattleState::ReachUpPerFriend})
            if (const StateData* found = state(id)) shares_ += share(*found);
    }

    float share(const StateData& state) const
    {
        constexpr int kHpPerShare = 2000;
        const auto times = [&](auto count) { return power(state, true) * static_cast<float>(count); };
        const auto unitsOf = [&](const ZynBattleData& member, int group) {
            return mGetFieldUnitsSameForcesCount(battle_, member.getSide(), group);
        };

        switch (state.id()) {
        case kBattleState::ReachUpPerActorFriend: return times(unitsOf(mover_, 0));
        case kBattleState::ReachUpPerRippleUser: return times(unitsOf(mover_, 1));
        case kBattleState::ReachUpPerHarrowgate: return times(unitsOf(mover_, 2));
        case kBattleState::ReachUpPerGangMember: return times(unitsOf(mover_, 4));
        case kBattleState::ReachUpPerFriend: return times(unitsOf(unit_, 0));
        case kBattleState::ReachUpPerTeamHp: return times(std::max(teamHpPercent(), 0.0f));
        case kBattleState::ReachUpPerHp:
            return times(
                toInteger(static_cast<double>(unit_.mCurrentHp) / static_cast<double>(unit_.mMaxHp) * 100));
        case kBattleState::ReachUpPerMissingHp:
            return times(toInteger((1 - unit_.mGetCurrentHpRate()) * 100));
        case kBattleState::ReachUpPerMissingMoney:
            return std::max<float>(
                times(gGetRateValue(true, HeaderData::getData().getMoney(), HeaderData::MAX_MONEY_FOR_SKILL)),
                HeaderData::MIN_MONEY_RATE_FOR_SKILL);
        case kBattleState::ReachUpWhenFirst:
            return times(battle_.order.mCheckCurrentTurnFirstActionUnit(unit_));
        case kBattleState::ReachUpPerCharm: return times(unit_.card().remainingCharm);
        case kBattleState::ReachUpPerLevel: return times(unit_.card().level);
        case kBattleState::ReachUpPerMarkedTarget: return times(mover_.mTurnStartTargetCount);
        case kBattleState::ReachUpPerMaxHp:
        case kBattleState::ReachUpPerMaxHp2: return times(unit_.mMaxHp / kHpPerShare);
        case kBattleState::ReachUpPerUsedChip: // a guest's chips are its owner's
            return mover_.record() && !mover_.mIsSupporter ? times(mover_.mGetUsedSoulChipNum()) : 0;
        case kBattleState::StrikingClones: return shareOfClones(state);
        default: return times(1);
        }
    }

    float teamHpPercent() const
    {
        const CalcDamage calc(battle_, &unit_, &mover_, nullptr);
        return gGetRateValue(false, calc.mGetAttackSideAllHp(), calc.mGetAttackSideAllMaxHp());
    }

    float shareOfClones(const StateData& state) const
    {
        for (const StateData::Source& source : state.sources)
            if (source.skillData)
                return static_cast<float>(unit_.mUnitCloneNumber) * source.skillData->damageRate;
        return 0;
    }

    void addConstraints()
    {
        for (const BattleConstraintData* rule :
             battle_.constraints.mGetActiveConstraintData(kBattleConstraint::ReachDivided))
            if (rule->param > 0 && battle_.constraints.mCheckConstraintFilterTarget(*rule, &unit_))
                cuts_.push_back(1 / rule->param);
    }

    Battle& battle_;
    ZynBattleData& unit_;
    ZynBattleData& mover_;
    const bool timeStands_;

    float boosts_ = 0;
    float shares_ = 0;
    std::vector<float> cuts_;
};

} // namespace

int UnitMotion::getMovableTick() const
{
    ZynBattleData* mover = unit_.battle().actor();
    if (!mover) return getNormalMovableTick();
    if (const StateData* fixed = unit_.states.mGetActiveState(kBattleState::ReachFixed))
        return toInteger<int>(fixed->mGetTotalPower());
    if (const StateData* fixed = unit_.states.mGetActiveState(kBattleState::ReachFixedInAreas))
        return toInteger<int>(static_cast<float>(toInteger<int>(fixed->mGetTotalPower())) * areaFactor());
    // A skill that lengthens the reach by how far the unit has come asks for the reach.
    if (std::exchange(isReckoningReach_, true)) return getNormalMovableTick();
    const float factor = Reach(unit_, *mover).factor();
    isReckoningReach_ = false;
    return toInteger<int>(ticksAt(factor) * areaFactor());
}

int UnitMotion::getNormalMovableTick() const
{
    return toInteger<int>(ticksAt(1));
}

float UnitMotion::ticksAt(float factor) const
{
    return factor * mMoveTick * mMoveTickRateA * mMoveTickRateB * mMoveTickRateC *
           mGetMoveInfluenceMoveableRatio() * globals().sFrequencyValue;
}

float UnitMotion::areaFactor() const
{
    const AreaStateData* mire = unit_.area.mGetActiveAreaState(kAreaState::ReachDown);
    return mire ? std::max(mire->mGetTotalPower(), 0.0f) : 1;
}

int UnitMotion::getMovableTick_MoveGadget() const
{
    const ZynBattleData* parent = unit_.links.parent();
    return parent ? getMovableTick_MoveGadget(*parent) : 0;
}

int UnitMotion::getMovableTick_MoveGadget(const ZynBattleData& parent) const
{
    enum NormalMove { kLonger = 1, kScaled = 2 };
    if (!fliesAlong()) return 0;

    const BattleGadgetData& gadget = *unit_.getGadgetData();
    const auto ticks = static_cast<float>(parent.motion.getMovableTick());
    switch (gadget.normalMove) {
    case kLonger:
        return toInteger<int>(ticks + static_cast<float>(parent.motion.getNormalMovableTick()) *
                                          gadget.normalMoveTick);
    case kScaled: return toInteger<int>(ticks * gadget.normalMoveTick);
    default: return toInteger<int>(ticks);
    }
}

} // namespace Zyn
