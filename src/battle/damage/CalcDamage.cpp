// The damage formula:
//
//     damage = base x (factor + rates) x multiplier x element x cut - defence
//
// The skill gives base and factor. Boosts, other skills and states each add to the rates or multiply the
// multiplier. Every step to a whole number cuts the fraction off.

#include "battle/damage/CalcDamage.h"

#include "battle/Battle.h"
#include "battle/field/Field.h"
#include "battle/field/FieldQueries.h"
#include "battle/field/Gadgets.h"
#include "battle/kinds/EffectTable.h"
#include "battle/modes/Constraints.h"
#include "battle/play/SharedSkills.h"
#include "battle/play/SkillPoints.h"
#include "battle/store/BattleGlobals.h"
#include "battle/unit/SkillQueries.h"
#include "battle/unit/StateQueries.h"
#include "battle/unit/UnitDamage.h"
#include "battle/unit/UnitSkills.h"

#include <algorithm>
#include <cfloat>
#include <cmath>

namespace Zyn {
namespace {

/// The skills that still reach a beaten unit.
constexpr kActionType kReachTheBeaten[] = {kActionType::Death,
                                           kActionType::SacrificeForVampire,
                                           kActionType::DeathRewind,
                                           kActionType::ChaseCommandRewind,
                                           kActionType::Sacrifice,
                                           kActionType::LastDeathRewind,
                                           kActionType::EnemyMoveTapRewind,
                                           kActionType::DeathOfOwnUnit,
                                           kActionType::DeathBeforeRevival};

constexpr double kCriticalFactor = 1.5;

bool isOwn(const ZynBattleData* unit)
{
    return unit && unit->getSide() == kBattleSideId::Own;
}

} // namespace

/// One run of the formula, a function a step.
class CalcDamage::Formula {
public:
    Formula(CalcDamage& calc, CalcDamageOption& option)
        : calc_(calc), option_(option), battle_(calc.battle_), attacker_(calc.attacker_),
          target_(calc.target_), skill_(calc.skillData()), suppressed_(calc.isAttackerSuppressed()),
          usesSkill_(calc.skill_ &&
                     !(calc.skill_->slot() == kSkillSlot::Support && calc.supportSkillsDisabled_)),
          heals_(calc.hasEffect({kEffectType::Heal}))
    {
    }

    int64_t run()
    {
        if (const auto decided = decidedWithoutBase()) return stored(*decided);
        base_ = calc_.mGetBaseDamage(option_, gGetBattleEffectData(skill_.effectType).isPure);
        if (base_ <= 0) return base_;

        if (usesSkill_) {
            applySkill();
            if (const auto plain = withoutStates()) return stored(*plain);
        }
        if (heals_ && !recovers_) return stored(sparedByLesson(healing()));

        applyAttackBoosts();
        if (attacker_) applyAttackerStates();
        applyConstraints();
        applyElement();
        applyCut();
        applyTargetStates();

        int64_t damage = toInteger(asDouble(base_) * (factorStandsAlone_ ? rates_ + factor_ * multiplier_
                                                                         : (factor_ + rates_) * multiplier_));
        if (const auto fixed = calc_.mGetAttackFixDamage(damage)) return stored(*fixed);
        damage = calc_.mGetAttackedFixDamage(option_.comboCount, damage).value_or(damage);
        return stored(sparedByLesson(heals_ ? damage : afterDefence(damage)));
    }

private:
    int64_t stored(int64_t damage)
    {
        option_.isCalculated = true;
        return option_.damage = damage;
    }

    int64_t sparedByLesson(int64_t damage) const
    {
        return globals().isTutorial() && target_
                   ? target_->damage.mSetDamageZeroForTutorial(damage, calc_.skill_)
                   : damage;
    }

    // --- Hits that need no formula

    std::optional<int64_t> decidedWithoutBase()
    {
        if (target_ && target_->isDead() && !isOneOf(skill_.actionType, kReachTheBeaten)) return 0;
        if (calc_.skill_) {
            if (skill_.effectType == kEffectType::RestoreHp)
                return target_ ? target_->damage.mGetDamageInCurrentHp() - target_->getOldHp() : 0;
            if (!gGetBattleEffectData(skill_.effectType).hasAmount) return 0;
            substituteAttacker();
            if (calc_.hasEffect({kEffectType::SetHp, kEffectType::SetHp2})) return settingHp();
            if (skill_.effectType == kEffectType::FixedHeal) return toInteger(skill_.damageRate);
        }
        using enum kBattleSPHitType;
        if (option_.spHitType == Void || (!heals_ && option_.spHitType == Miss)) return 0;
        if (!heals_ && option_.spHitType == GadgetBreak) return target_ ? target_->mGetCurrentHp() : 0;
        return std::nullopt;
    }

    void substituteAttacker()
    {
        if (skill_.damageCalc == kDamageCalc::ActorAttack && battle_.actor()) attacker_ = battle_.actor();
        if (skill_.damageCalc == kDamageCalc::OwnerAttack && attacker_ && attacker_->isGadget() &&
            attacker_->mGadgetOwner)
            attacker_ = attacker_->mGadgetOwner;
    }

    int64_t settingHp()
    {
        const int64_t damage = downToLevel().value_or(option_.damage);
        // A revival heals whatever forbids healing.
        const bool revives =
            skill_.movementType == kMovementType::OnTrigger && skill_.actionType == kActionType::Death;
        if (revives && target_ && target_->isOnField() && !target_->isWall() && !target_->isGadget())
            target_->states.mSetState(kBattleState::HealingAllowed, {.turns = 1, .giver = target_});
        return damage;
    }

    /// The damage that leaves a unit with the hit points that the skill names.
    std::optional<int64_t> downToLevel() const
    {
        const bool ofTarget =
            isOneOf(skill_.damageCalc, {kDamageCalc::TargetMaxHp, kDamageCalc::TargetMaxHpUncounted,
                                        kDamageCalc::TargetMaxHpPerCombo, kDamageCalc::TargetMaxHpPerNewcomer,
                                        kDamageCalc::TargetMaxHpPerGroup});
        const ZynBattleData* unit = ofTarget ? target_ : attacker_;
        if (!unit) return std::nullopt;

        const int64_t left = unit->damage.mGetDamageInCurrentHp(), full = unit->mGetMaxHp();
        const float rate = skill_.damageRate;
        const auto toShare = [&](int times) {
            return toInteger(asFloat(left) - asFloat(full) * rate * asFloat(times));
        };
        switch (skill_.damageCalc) {
        case kDamageCalc::TargetMaxHp:
        case kDamageCalc::TargetMaxHpUncounted: return toInteger(asDouble(left) - asDouble(full) * rate);
        case kDamageCalc::TargetMaxHpPerCombo: return toShare(option_.comboCount);
        case kDamageCalc::TargetMaxHpPerNewcomer: return toShare(battle_.wave.repopCount);
        case kDamageCalc::TargetMaxHpPerGroup: return toShare(calc_.friendsOfGroup(skill_.damageCalcParam));
        case kDamageCalc::OwnMaxHpOrOne: return rate > 0 ? toShare(1) : left - 1;
        case kDamageCalc::OwnMaxHpWhenFull: return left < full ? 0 : toShare(1);
        case kDamageCalc::OwnMaxHp: return toShare(1);
        default: return toInteger(asDouble(left) - rate);
        }
    }

    // --- The striking skill

    void applySkill()
    {
        DamageBoostCorrect boosts;
        factorStandsAlone_ = calc_.mGetDamageBoost_DamageUp(option_, boosts);
        const SkillFactor own = calc_.skillFactor(option_);
        factor_ = own.factor;
        rates_ = own.rate;
        recovers_ = own.recovers;
        fold(boosts);
    }

    /// The effects for which no state and no element counts.
    std::optional<int64_t> withoutStates() const
    {
        const auto cut = [&](int64_t base) {
            return asDouble(base) * multiplier_ * calc_.mGetDamageCut(option_);
        };
        if (gGetBattleEffectData(skill_.effectType).isPure)
            return toInteger(asDouble(base_) * multiplier_ * (factor_ + rates_));
        switch (skill_.effectType) {
        case kEffectType::UnboostedDamage:
            return std::max<int64_t>(1, toInteger(cut(base_) * (factor_ + rates_)));
        case kEffectType::LostHpDamage:
            return std::max<int64_t>(1, toInteger(cut(toInteger(asDouble(lostHp()) * skill_.damageRate))));
        case kEffectType::UnboostedDefendedDamage: {
            const int64_t damage = toInteger(cut(base_));
            return std::max<int64_t>(1, damage - calc_.mGetAttackedDef(option_));
        }
        default: return std::nullopt;
        }
    }

    int64_t lostHp() const { return attacker_ ? attacker_->mGetMaxHp() - attacker_->mGetCurrentHp() : 0; }

    int64_t healing()
    {
        if (attacker_) fold(attacker_->skills.all(), kEffectType::HealBoost);
        if (target_) fold(target_->skills.all(), kEffectType::HealTakenBoost);
        if (isOwn(attacker_)) fold(battle_.shared.leaderSkills, kEffectType::HealBoost);
        if (isOwn(target_)) fold(battle_.shared.leaderSkills, kEffectType::HealTakenBoost);
        return toInteger(asDouble(-base_) * (multiplier_ * (factor_ + rates_)));
    }

    // --- Other skills

    void fold(const DamageBoostCorrect& correction)
    {
        base_ += correction.flat;
        rates_ += correction.add;
        multiplier_ *= correction.rate;
    }
    void fold(const Skills& skills, kEffectType effect) { fold(calc_.corrections(skills, effect, option_)); }

    void applyAttackBoosts()
    {
        if (!attacker_) return;
        const bool isBackAttack = option_.isBackAttack;
        if (skill_.effectType == kEffectType::NeutralFrontDamage) option_.isBackAttack = false;
        fold(attacker_->skills.all(), kEffectType::AttackBoost);
        option_.isBackAttack = isBackAttack;
        if (isOwn(attacker_)) fold(battle_.shared.leaderSkills, kEffectType::AttackBoost);

        // These skills reach over the whole field, and count twice for a unit of both groups.
        for (const ZynBattleData& unit : battle_.field.living()) {
            if (unit.mIsHide()) continue;
            const bool isFriend = unit.getSide() == attacker_->getSide();
            for (auto group : {CharacterGroups::Vampire, CharacterGroups::ObelithMen}) {
                if (isFriend && target_ && target_->states.mGetAttribute()[group])
                    fold(unit.skills.all(), kEffectType::AttackBoostAgainstNight);
                if (!isFriend && attacker_->states.mGetAttribute()[group])
                    rates_ += calc_.corrections(unit.skills.all(), kEffectType::AttackOfNight, option_).add;
            }
        }
    }

    // --- The attacker's states. Those that help it count for nothing while it is suppressed.

    double boost(kBattleState state) const
    {
        return calc_.getDamageCalculateCoeff(attacker_, state, true, suppressed_);
    }
    double boostFactor(kBattleState state) const
    {
        return calc_.getDamageCalculateCoeff(attacker_, state, false, suppressed_);
    }
    double term(const ZynBattleData* holder, kBattleState state) const
    {
        return calc_.getDamageCalculateCoeff(holder, state, true, false);
    }
    double factor(const ZynBattleData* holder, kBattleState state) const
    {
        return calc_.getDamageCalculateCoeff(holder, state, false, false);
    }
    const StateData* boosting(kBattleState state) const
    {
        return suppressed_ ? nullptr : attacker_->states.mGetActiveState(state);
    }

    void applyAttackerStates()
    {
        if (boosting(kBattleState::AttackPlusLostHp)) base_ += std::max<int64_t>(lostHp(), 0);

        for (kBattleState state :
             {kBattleState::AttackTimes, kBattleState::AttackTimes2, kBattleState::AttackTimes3,
              kBattleState::AttackTimes4, kBattleState::AttackTimes5, kBattleState::AttackTimes6})
            multiplier_ *= boostFactor(state);
        if (const int commands =
                boosting(kBattleState::AttackTimesPerEnemyCommand) ? GetEnemyCommandSkillNum(battle_) : 0;
            commands > 0)
            multiplier_ *= boostFactor(kBattleState::AttackTimesPerEnemyCommand) * commands;

        for (kBattleState state : {kBattleState::AttackUp, kBattleState::AttackUp10, kBattleState::AttackUp2,
                                   kBattleState::AttackUp6})
            rates_ += boost(state);
        rates_ += boost(kBattleState::AttackUpPerLastKill) * attacker_->damage.kills.actionPrevTurn;
        for (kBattleState state :
             {kBattleState::AttackUp3, kBattleState::AttackUp13, kBattleState::AttackUp4,
              kBattleState::AttackUpAtTurnStart, kBattleState::AttackUp7, kBattleState::AttackUp8,
              kBattleState::AttackUpPerItem, kBattleState::AttackUpPerItem2,
              kBattleState::AttackUpPerEnemyCount, kBattleState::AttackUpPerEnemy, kBattleState::AttackUp9,
              kBattleState::AttackUpThisTurn, kBattleState::AttackUp11, kBattleState::AttackUpPerNewcomer,
              kBattleState::AttackUp12, kBattleState::AttackUp14})
            rates_ += boost(state);
        for (kBattleState state : kSituationalStates)
            rates_ += situational(state);

        for (kBattleState state : {kBattleState::AttackDown, kBattleState::AttackDown3,
                                   kBattleState::AttackDown2, kBattleState::AttackDown4})
            multiplier_ *= factor(attacker_, state);
        rates_ += term(attacker_, kBattleState::AttackLess);
        base_ =
            toInteger(asFloat(base_) + static_cast<float>(term(attacker_, kBattleState::AttackLessByDamage)));
        for (kBattleState state :
             {kBattleState::AttackUpPerMissingHp, kBattleState::AttackUpPerHp, kBattleState::AttackUp5})
            rates_ += situational(state);
        if (!calc_.skill_) {
            multiplier_ *= boostFactor(kBattleState::PlainAttackTimes);
            rates_ += term(target_, kBattleState::PlainDamageTakenUp);
        }
        rates_ += situational(kBattleState::AttackUpPerMaxHp3);
    }

    /// In the order in which they are added.
    static constexpr kBattleState kSituationalStates[] = {kBattleState::AttackUpPerKnife,
                                                          kBattleState::AttackUpPerClone,
                                                          kBattleState::AttackUpPerClone2,
                                                          kBattleState::AttackUpPerLastMarkedTarget,
                                                          kBattleState::AttackUpPerMarkedTarget,
                                                          kBattleState::AttackUpPerOpponent,
                                                          kBattleState::AttackUpPerGauge,
                                                          kBattleState::AttackUpPerEmptyGauge,
                                                          kBattleState::AttackUpPerMissingMoney,
                                                          kBattleState::AttackUpPerTeamHp,
                                                          kBattleState::AttackUpPerUsableChip,
                                                          kBattleState::AttackUpPerUsedChip,
                                                          kBattleState::AttackUpPerCharm,
                                                          kBattleState::AttackUpPerSpareCost,
                                                          kBattleState::AttackUpPerCharmStep,
                                                          kBattleState::AttackUpPerSpentCharm,
                                                          kBattleState::AttackUpPerLevel,
                                                          kBattleState::AttackUpPerEnemySkill,
                                                          kBattleState::BackAttackUp,
                                                          kBattleState::AttackUpPerMaxHp,
                                                          kBattleState::AttackUpPerMaxHp2,
                                                          kBattleState::AttackUpPerGiverMaxHp,
                                                          kBattleState::AttackUpPerAttack,
                                                          kBattleState::AttackUpPerGiverAttack,
                                                          kBattleState::AttackUpPerAbilityLevel,
                                                          kBattleState::AttackUpPerGiverCharm,
                                                          kBattleState::ChaseAttackUp,
                                                          kBattleState::AttackUpPerWave,
                                                          kBattleState::AttackUpPerTurn,
                                                          kBattleState::AttackUpPerCombo,
                                                          kBattleState::AttackUpPerHarrowgate,
                                                          kBattleState::AttackUpPerLumenUser,
                                                          kBattleState::AttackUpPerGangMember,
                                                          kBattleState::AttackUpPerBottle,
                                                          kBattleState::AttackUpPerPullStep,
                                                          kBattleState::AttackUpByComboAtGrant};

    double situational(kBattleState id) const
    {
        const StateData* state = boosting(id);
        return state ? calc_.situationalBoost(*state, option_) : 0;
    }

    void applyConstraints()
    {
        const Constraints& constraints = battle_.constraints;
        for (kBattleConstraint kind : {kBattleConstraint::AttackTimes, kBattleConstraint::AttackDivided}) {
            for (const BattleConstraintData* constraint : constraints.mGetActiveConstraintData(kind)) {
                if (!constraints.mCheckConstraintFilterTarget(*constraint, attacker_) ||
                    constraint->param <= 0)
                    continue;
                multiplier_ = kind == kBattleConstraint::AttackTimes ? multiplier_ * constraint->param
                                                                     : multiplier_ / constraint->param;
            }
        }
    }

    // --- Elements

    void applyElement()
    {
        if (recovers_) {
            base_ = -base_;
            return;
        }
        if (option_.isCritical && globals().sTutorialMode == 0) multiplier_ *= kCriticalFactor;
        if (attacker_ && attacker_->isGadget()) {
            if (target_) multiplier_ *= target_->states.power(kBattleState::GadgetDamageTaken, 1);
            return;
        }
        const kRelation result = relation();
        if (result == kRelation::Strong)
            multiplier_ = multiplier_ * boostFactor(kBattleState::StrongHitsTimes) *
                          boostFactor(kBattleState::StrongHitsTimes2);
        multiplier_ *= elementFactor(result);
    }

    kRelation relation() const
    {
        const bool frozen = calc_.targetHas(kBattleState::Brittle) || calc_.targetHas(kBattleState::Frozen);
        if (calc_.hasEffect({kEffectType::NeutralFrontDamage, kEffectType::NeutralDamage,
                             kEffectType::NeutralDamage2, kEffectType::NeutralPiercingDamage2}) ||
            (calc_.hasEffect({kEffectType::NeutralPiercingDamage}) && !frozen))
            return kRelation::Neutral;
        using enum kBattleSPHitType;
        if (option_.spHitType == Strong) return kRelation::Strong;
        // Elements count only for the player's hits.
        if (isOneOf(option_.spHitType, {Neutral, NeutralUnblocked}) || !isOwn(attacker_) || !target_ ||
            attacker_ == target_)
            return kRelation::Neutral;

        const kRelation own = getElementRelation(attacker_, target_);
        if (attacker_->isActiveState(kBattleState::AlwaysStrong) ||
            (own == kRelation::Weak && attacker_->isActiveState(kBattleState::WeakCountsAsStrong)))
            return kRelation::Strong;
        return relationAgainstStates(own, attacker_, *target_);
    }

    double elementFactor(kRelation relation) const
    {
        const auto pick = [&](double fromBehind, double fromFront) {
            return option_.isBackAttack ? fromBehind : fromFront;
        };
        if (relation == kRelation::Neutral) return pick(1.5, 1);
        if (relation == kRelation::Weak) {
            const double own = targetsOwnFactor(kActionType::DefendWeakFactor);
            return pick(1, own > 0 ? own : 0.7);
        }
        if (const double own = targetsOwnFactor(kActionType::DefendStrongFactor); own > 0)
            return pick(2 * own, own);
        if (calc_.targetHas(kBattleState::Brittle))
            return calc_.targetHas(kBattleState::Frozen) ? pick(6, 4.5) : pick(4.5, 3);
        return pick(3, 1.5);
    }

    double targetsOwnFactor(kActionType type) const
    {
        double sum = 0;
        if (!target_) return sum;
        for (const auto& skill : unsealedSkills(*target_)) {
            const bool works = skill->works(calc_.timeStop_) && (skill->slot() == kSkillSlot::Round ||
                                                                 !calc_.attackerHas(kBattleState::TimeStop));
            if (works && skill->data().actionType == type) sum += skill->data().damageRate;
        }
        return sum;
    }

    // --- The target's protection

    void applyCut()
    {
        Piercing piercing{.ignoresDefence = !recovers_ && ignoresDefence()};
        if (attacker_) calc_.mCheckDefenseDamageCut(unsealedSkills(*attacker_), option_, piercing);
        if (calc_.hasEffect({kEffectType::UncutDamage, kEffectType::UncutDefendedDamage}))
            piercing.appliesCut = false;
        if (calc_.hasEffect({kEffectType::UncutDefendedDamage, kEffectType::UndefendedDamage}))
            piercing.ignoresDefence = skill_.effectType == kEffectType::UndefendedDamage;
        if ((attacker_ && attacker_->states.hasAny({kBattleState::IgnoresCuts, kBattleState::IgnoresCuts2,
                                                    kBattleState::IgnoresCuts3})) ||
            calc_.targetHas(kBattleState::CutsVoid))
            piercing.appliesCut = false;

        ignoresDefence_ = piercing.ignoresDefence;
        if (piercing.appliesCut) multiplier_ *= calc_.mGetDamageCut(option_);
    }

    bool ignoresDefence() const
    {
        const auto counts = [&](const ZynBattleData* holder, kBattleState id) {
            const StateData* state = holder ? holder->states.mGetActiveState(id) : nullptr;
            return state && (!calc_.timeStop_ || state->mGetStateFromSingleUnit(attacker_));
        };
        return calc_.hasEffect({kEffectType::PiercingDamage, kEffectType::NeutralPiercingDamage,
                                kEffectType::TimeStopPiercingDamage, kEffectType::NeutralPiercingDamage2,
                                kEffectType::PiercingDamage2, kEffectType::FullyPiercingDamage}) ||
               counts(target_, kBattleState::DefenceBroken) ||
               counts(attacker_, kBattleState::IgnoresDefence) ||
               (attacker_ && mIsDefenceIgnoreState(*attacker_, !calc_.skill_, calc_.timeStop_));
    }

    void applyTargetStates()
    {
        if (isOneOf(skill_.damageCalc, {kDamageCalc::TargetHp, kDamageCalc::RandomTargetHp,
                                        kDamageCalc::TargetHpLeft, kDamageCalc::RandomTargetHpLeft}) ||
            !attacker_ || !target_ || attacker_->isGadget())
            return;
        if (const double shell = factor(target_, kBattleState::ShellDamageTaken); std::abs(shell) > 0.00001)
            multiplier_ *= shell;
        if (const double taken = factor(target_, kBattleState::DamageTakenTimes);
            std::abs(taken) > FLT_EPSILON)
            multiplier_ *= taken;
        rates_ +=
            term(target_, kBattleState::DamageTakenAdded) + term(target_, kBattleState::DamageTakenAdded2);

        if (term(target_, kBattleState::DamageTakenByCount) == 0) return;
        for (const StateData::Source& source :
             target_->states.mGetActiveState(kBattleState::DamageTakenByCount)->sources)
            if (source.skill)
                rates_ += byActionCount(*target_, source.skill->data().damageRate,
                                        source.skill->data().damageRateMax);
    }

    int64_t afterDefence(int64_t damage) const
    {
        if (!ignoresDefence_) damage -= calc_.mGetAttackedDef(option_);
        if (damage <= 0) return 1;

        const auto correct = [&](const Skills& skills) {
            const DamageBoostCorrect late = calc_.corrections(skills, kEffectType::DamageBoost, option_);
            damage = toInteger(asDouble(damage) * (late.rate + late.add)) + late.flat;
        };
        if (attacker_) correct(attacker_->skills.all());
        if (isOwn(attacker_)) correct(battle_.shared.leaderSkills);
        return damage;
    }

    CalcDamage& calc_;
    CalcDamageOption& option_;
    Battle& battle_;
    ZynBattleData*& attacker_;
    ZynBattleData* const target_;
    const BattleSkillData& skill_;
    const bool suppressed_;
    const bool usesSkill_; // false also for an ability that is sealed
    const bool heals_;

    int64_t base_ = 0;
    double factor_ = 1;
    double rates_ = 0;
    double multiplier_ = 1;
    bool factorStandsAlone_ = false; // the multiplier acts on it, but not on the rates
    bool recovers_ = false;          // it heals, yet goes the way of damage
    bool ignoresDefence_ = false;
};

CalcDamage::CalcDamage(Battle& battle, ZynBattleData* attacker, ZynBattleData* target,
                       const CharacterSkillInfo* skill)
    : battle_(battle), attacker_(attacker), target_(target), skill_(skill),
      supportSkillsDisabled_(attacker && !mIsEnableSupportSkill(*attacker)),
      timeStop_(mCheckBlockSkillStateHushfallActiveBody(battle))
{
}

int64_t CalcDamage::mCalcAttackDamage(CalcDamageOption& option)
{
    return option.isCalculated ? option.damage : Formula(*this, option).run();
}

// --- What all steps ask

const BattleSkillData& CalcDamage::skillData() const
{
    static const BattleSkillData kPlainBlow;
    return skill_ ? skill_->data() : kPlainBlow;
}

bool CalcDamage::hasEffect(std::initializer_list<kEffectType> effects) const
{
    return isOneOf(skillData().effectType, effects);
}

bool CalcDamage::attackerHas(kBattleState state) const
{
    return attacker_ && attacker_->isActiveState(state);
}

bool CalcDamage::targetHas(kBattleState state) const
{
    return target_ && target_->isActiveState(state);
}

bool CalcDamage::isAttackerSuppressed() const
{
    return attackerHas(kBattleState::NoAttackBoosts) ||
           (attacker_ &&
            battle_.constraints.mCheckActiveConstraintData(kBattleConstraint::NoAttackBoosts, attacker_));
}

/// Only what the attacker gave counts, and what a target gave that time doesn't stop.
float CalcDamage::powerInTimeStop(const StateData& state, bool zeroIfNone) const
{
    return targetHas(kBattleState::ResistsTimeStop)
               ? state.mGetStatePowerFromBattleUnit(attacker_, target_, zeroIfNone)
               : state.mGetStatePowerFromSingleUnit(attacker_, zeroIfNone);
}

float CalcDamage::getDamageCalculateCoeff(const ZynBattleData* holder, kBattleState id, bool additive,
                                          bool ignored) const
{
    const StateData* state = holder && !ignored ? holder->states.mGetActiveState(id) : nullptr;
    if (!state) return additive ? 0 : 1;
    return timeStop_ ? powerInTimeStop(*state, additive) : static_cast<float>(state->mGetTotalPower());
}

int CalcDamage::friendsOfGroup(int group) const
{
    return attacker_ ? mGetFieldUnitsSameForcesCount(battle_, attacker_->getSide(), group) : 0;
}

int CalcDamage::friendsWithState(int state) const
{
    return static_cast<int>(
        std::ranges::count_if(mGetFriendBattleUnitList(attacker_), [&](const ZynBattleData* unit) {
            return unit->isActiveState(kBattleState{state});
        }));
}

int CalcDamage::gaugePercent(bool empty) const
{
    const float filled = static_cast<float>(battle_.points.level()) / 100 * 100;
    return toInteger<int>(empty ? std::max(100 - filled, 0.0f) : filled);
}

float CalcDamage::byActionCount(const ZynBattleData& unit, float atNone, float atMost)
{
    return atNone + static_cast<float>(unit.skills.actionCount()) / 9 * (atMost - atNone);
}

} // namespace Zyn
