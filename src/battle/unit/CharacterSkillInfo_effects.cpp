// What a running skill does to its unit and to the hits on it.

#include "battle/Battle.h"
#include "battle/damage/CalcDamage.h"
#include "battle/unit/CharacterSkillInfo.h"
#include "battle/unit/StateQueries.h"

#include <algorithm>

namespace Zyn {

namespace {

/// The values of a skill's `battleThrough`.
enum BattleThrough { kAsTarget = 1, kAltogether = 2, kGadgetsOnly = 3, kWhileTimeStands = 4 };

/// The values of a skill's `rallyThrough`.
enum RallyThrough {
    kAllOnItsWay = 1,
    kStrikers = 2,
    kEverybody = 3,
    kWalls = 4,
    kGadgetsOnItsWay = 5,
    kStrikersWithActionState = 6,
    kGadgetsAlways = 7,
    kOpponentsOnItsWay = 8,
    kThoseInStateOnItsWay = 9,
    kGadgetsInState = 10,
    kStrikersWithState = 11,
};

int64_t times(int64_t amount, float rate)
{
    return toInteger(static_cast<float>(amount) * rate);
}

bool hasEffect(const CharacterSkillInfo* skill, std::initializer_list<kEffectType> effects)
{
    return skill && isOneOf(skill->data().effectType, effects);
}

bool hasAction(const CharacterSkillInfo* skill, std::initializer_list<kActionType> actions)
{
    return skill && isOneOf(skill->data().actionType, actions);
}

/// Some hits get past every cut.
bool piercesCuts(const HitToCut& hit)
{
    if (hit.skill)
        return hasEffect(hit.skill, {kEffectType::PiercingDamage, kEffectType::NeutralPiercingDamage,
                                     kEffectType::TimeStopPiercingDamage, kEffectType::NeutralPiercingDamage2,
                                     kEffectType::SkillPiercingDamage, kEffectType::PiercingDamage2,
                                     kEffectType::FullyPiercingDamage});
    if (!hit.attacker) return false;
    for (kBattleState id :
         {kBattleState::PlainHitsPierce, kBattleState::PlainHitsPierce2, kBattleState::IgnoresDefence}) {
        const StateData* state = hit.attacker->states.mGetActiveState(id);
        if (state && !(hit.ignoresSeals && state->mIsContainSourse(hit.attacker))) return true;
    }
    return false;
}

bool isStrongHit(const HitToCut& hit)
{
    if (!hit.attacker || !hit.defender) return false;
    kRelation relation = getElementRelation(getElement(*hit.attacker), getElement(*hit.defender));
    for (kBattleState id : {kBattleState::Frozen, kBattleState::Brittle})
        if (const StateData* state = hit.defender->states.mGetActiveState(id))
            relation = state->mCalcRelationStrong(relation, hit.attacker);
    return relation == kRelation::Strong;
}

/// Whether the condition of a cutting skill holds for that hit.
bool answers(const CharacterSkillInfo& cut, const HitToCut& hit)
{
    const BattleSkillData& data = cut.data();
    const int param = data.actionTypeParam;
    const auto categories = static_cast<uint32_t>(param);
    const int hpPercent = hit.defender ? toInteger<int>(hit.defender->hpPercent()) : 0;
    const bool isInView = !(hit.isBackAttack && data.notActionBackattack);
    const bool isPlainBlowInView = !hit.skill && isInView;
    const bool seesAttacker = hit.attacker && isInView;

    switch (data.actionType) {
    case kActionType::Always:
    case kActionType::CounterOpponent:
    case kActionType::HitWithActionType:
    case kActionType::CounterAlways:
    case kActionType::CounterWithUses: return true;
    case kActionType::DefendFromCombo: return hit.comboCount >= param;
    case kActionType::DefendUpToCombo: return hit.comboCount <= param;
    case kActionType::DefendStrongHit: return isStrongHit(hit);
    case kActionType::HitOfElement: return hit.attacker && numberOf(getElement(*hit.attacker)) == param;
    case kActionType::DefendGaugeAtLeast: return hit.skillPoints / 10 >= param;
    case kActionType::DefendInOwnMove: return hit.defenderActs;
    case kActionType::FieldHpAtLeast: return !hit.skill && hpPercent >= param;
    case kActionType::DefendSmash:
        return hasAction(hit.skill, {kActionType::Smash}) &&
               !(data.effectType == kEffectType::DamageBlock && hit.attacker &&
                 hit.attacker->states.hasAny({kBattleState::SmashUnstoppable, kBattleState::SmashUnstoppable2,
                                              kBattleState::SmashUnstoppable3}));
    case kActionType::CounterPlainHit:
    case kActionType::CounterAndTeleport: return isPlainBlowInView;
    case kActionType::CounterHpAbove: return isPlainBlowInView && hpPercent >= param;
    case kActionType::CounterHpBelow: return isPlainBlowInView && hpPercent <= param;
    case kActionType::CounterPlainHitWithUses:
        return isPlainBlowInView && data.useCount > 0 && cut.useCounter > 0;
    case kActionType::DefendCategory: return seesAttacker && gCheckCharacterCategory(param, hit.attacker);
    case kActionType::DefendAnyCategory:
        return seesAttacker &&
               gCheckCharacterCategoryBitFlag(kLogicalOperationType::Or, categories, hit.attacker);
    case kActionType::DefendAllCategories:
        return seesAttacker &&
               gCheckCharacterCategoryBitFlag(kLogicalOperationType::And, categories, hit.attacker);
    default: return false;
    }
}

/// A cut that grows with a count needs something to count.
bool hasSomethingToCount(const BattleSkillData& data, const HitToCut& hit)
{
    switch (data.damageCalc) {
    case kDamageCalc::Gadgets:
    case kDamageCalc::GadgetsCapped:
        if (!hit.gadgets || hit.gadgets->empty()) return false;
        return data.damageCalcParam == 0 ||
               getMatchCategoryGadgetNum(kCategory{data.damageCalcParam}, *hit.gadgets) != 0;
    case kDamageCalc::Combo: return hit.comboCount > 0;
    default: return true;
    }
}

} // namespace

// --- Passing through

bool CharacterSkillInfo::mIsMoveDisabled() const
{
    return data_->moveDisabled || anyLinked(&CharacterSkillInfo::mIsMoveDisabled);
}

bool CharacterSkillInfo::mIsFirm() const
{
    return (mCheckSuccess() && data_->firm) || anyLinked(&CharacterSkillInfo::mIsFirm);
}

bool CharacterSkillInfo::mIsBattleThrough(bool untilFirstHit, bool timeStopShown) const
{
    const int through = data_->battleThrough;
    if (through == kAltogether || (through == kWhileTimeStands && timeStopShown)) return true;
    return anyLinked([&](const CharacterSkillInfo& skill) {
        return (untilFirstHit || skill.data().actionType != kActionType::InterruptAfterBackAttack) &&
               skill.mIsBattleThrough(untilFirstHit, timeStopShown);
    });
}

bool CharacterSkillInfo::mIsTargetThrough(bool timeStopShown) const
{
    const int through = data_->battleThrough;
    if (through == kAsTarget || through == kAltogether || (through == kWhileTimeStands && timeStopShown))
        return true;
    return anyLinked([&](const CharacterSkillInfo& skill) { return skill.mIsTargetThrough(timeStopShown); });
}

bool CharacterSkillInfo::passesGadgetsItself() const
{
    return data_->battleThrough == kGadgetsOnly;
}

bool CharacterSkillInfo::mIsGadgetTargetThrough() const
{
    return passesGadgetsItself() || anyLinked(&CharacterSkillInfo::mIsGadgetTargetThrough);
}

bool CharacterSkillInfo::mIsAiTargetThrough() const
{
    return data_->enemyTargetThrough || anyLinked(&CharacterSkillInfo::mIsAiTargetThrough);
}

bool CharacterSkillInfo::mIsHide() const
{
    return data_->hide || anyLinked(&CharacterSkillInfo::mIsHide);
}

bool CharacterSkillInfo::mIsWallThrough() const
{
    return data_->rallyThrough == kWalls || anyLinked(&CharacterSkillInfo::mIsWallThrough);
}

kBattleState CharacterSkillInfo::stateNeededToPassGadgets() const
{
    return kBattleState{data_->rallyThrough == kGadgetsInState ? data_->rallyThroughParam : 0};
}

bool CharacterSkillInfo::mIsGadgetThrough(const ZynBattleData& gadget, bool isStruck) const
{
    const int through = data_->rallyThrough;
    if (through == kGadgetsAlways ||
        (!isStruck && (through == kGadgetsOnItsWay || through == kGadgetsInState))) {
        const bool passesAll = data_->rallyThroughParam == 0 || through == kGadgetsInState;
        if (passesAll ? !(data_->gadgetBreak && gadget.isGadgetOf(kCategory::Obstacle))
                      : gadget.states.mGetAttribute().isGagetCategory(kCategory{data_->rallyThroughParam}))
            return true;
    }
    return anyLinked(
        [&](const CharacterSkillInfo& skill) { return skill.mIsGadgetThrough(gadget, isStruck); });
}

bool CharacterSkillInfo::mIsRallyThrough(bool acts, bool isOtherSide, bool untilFirstHit, kBattleState state,
                                         const ZynBattleData* unit) const
{
    const kBattleState named{data_->rallyThroughParam};
    bool passes = false;
    bool mayPass = true; // when it is struck; else not even a linked skill counts
    switch (mCheckSuccess() ? data_->rallyThrough : 0) {
    case kAllOnItsWay: passes = acts; break;
    case kEverybody: passes = true; break;
    case kOpponentsOnItsWay: passes = acts && isOtherSide; break;
    case kThoseInStateOnItsWay: passes = acts && unit && unit->isActiveState(named); break;
    case kStrikers:
        mayPass = untilFirstHit || data_->actionType != kActionType::InterruptAfterBackAttack;
        passes = !acts && isOtherSide;
        break;
    case kStrikersWithActionState:
        mayPass = numberOf(state) == data_->actionTypeParam;
        passes = !acts && isOtherSide;
        break;
    case kStrikersWithState:
        mayPass = state == named;
        passes = !acts && isOtherSide;
        break;
    default: break;
    }
    if (!acts && !mayPass) return false;
    return passes || anyLinked([&](const CharacterSkillInfo& skill) {
               return skill.mIsRallyThrough(acts, isOtherSide, untilFirstHit, state, unit);
           });
}

float CharacterSkillInfo::mGetDensityRatio() const
{
    float ratio = data_->densityRate;
    for (const auto& skill : linked)
        ratio *= skill->mGetDensityRatio();
    return ratio;
}

bool CharacterSkillInfo::mIsSelfDamageSkill() const
{
    return data_->effectType == kEffectType::PureDamage &&
           data_->damageCalc == kDamageCalc::TargetMaxHpUncounted &&
           data_->attackArea.areaType == kAreaType::Self;
}

// --- The arrow

int CharacterSkillInfo::mGetArrowPullAboveRate() const
{
    constexpr int kLongPull = 85;
    switch (data_->actionType) {
    case kActionType::HitInPlaceOfBlow:
    case kActionType::MoveStartByPull: return data_->actionTypeParam;
    case kActionType::SmashChange:
        return data_->actionTypeParam == SmashChange::kByPull ? data_->actionTypeParamSub : -1;
    case kActionType::MoveStartByLongPull: return kLongPull;
    default: return -1;
    }
}

float CharacterSkillInfo::getArrowPullRateAboveTimeStepMax() const
{
    return data_->actionType == kActionType::MoveStartByLongPull ? static_cast<float>(data_->actionTypeParam)
                                                                 : 0;
}

// --- Hits

void CharacterSkillInfo::mGetDamageCutSkillList(std::vector<CharacterSkillInfo*>& cuts, const HitToCut& hit)
{
    if (piercesCuts(hit)) return;
    if (hasEffect(this, {kEffectType::DamageCut, kEffectType::DamageBlock, kEffectType::DefenceBoost}) &&
        mCheckSuccess() && !mSealCheck(hit.ignoresSeals) && answers(*this, hit) &&
        hasSomethingToCount(*data_, hit))
        cuts.push_back(this);
    for (const auto& skill : linked)
        skill->mGetDamageCutSkillList(cuts, hit);
}

const CharacterSkillInfo* CharacterSkillInfo::mGetAttackedFixDamageSkill(const CharacterSkillInfo* attacking,
                                                                         int64_t damage, int comboCount,
                                                                         int skillPoints) const
{
    const auto fixes = [&](const CharacterSkillInfo& skill) {
        if (skill.data().effectType != kEffectType::FixDamageTaken || !skill.mCheckSuccess()) return false;
        const int param = skill.data().actionTypeParam;
        switch (skill.data().actionType) {
        case kActionType::DefendFromCombo: return comboCount >= param;
        case kActionType::DefendUpToCombo: return comboCount <= param;
        case kActionType::DefendUpToDamage: return damage <= param;
        case kActionType::DefendSmash: return hasAction(attacking, {kActionType::Smash});
        case kActionType::DefendGaugeAtLeast: return skillPoints / 10 >= param;
        default: return true;
        }
    };
    return fixes(*this) ? this : findSkill(linked, fixes);
}

std::optional<int64_t> CharacterSkillInfo::mGetAttackedFixDamage(const Battle& battle,
                                                                 const ZynBattleData* attacker,
                                                                 const CharacterSkillInfo* attacking,
                                                                 int64_t damage, int comboCount,
                                                                 int skillPoints) const
{
    const CharacterSkillInfo* skill = mGetAttackedFixDamageSkill(attacking, damage, comboCount, skillPoints);
    if (!skill) return std::nullopt;

    const float rate = skill->data().damageRate;
    switch (skill->data().damageCalc) {
    case kDamageCalc::OwnHp: return attacker ? times(attacker->mGetCurrentHp(), rate) : damage;
    case kDamageCalc::OwnHpLeft:
        if (!attacker || attacker->isGadget()) return damage;
        return times(
            std::max<int64_t>(0, std::min(attacker->mCurrentHp - attacker->mTotalDamage, attacker->mMaxHp)),
            rate);
    case kDamageCalc::OwnHpUnlessIndestructible:
        if (!attacker) return damage;
        return attacker->isActiveState(kBattleState::Indestructible) ? 0
                                                                     : times(attacker->mGetCurrentHp(), rate);
    case kDamageCalc::NotedHp: return times(battle.wave.notedHp, rate);
    default: return toInteger(rate);
    }
}

const CharacterSkillInfo*
CharacterSkillInfo::mGetAttackFixDamageSkill(const ZynBattleData* target,
                                             const CharacterSkillInfo* attacking) const
{
    const auto fixes = [&](const CharacterSkillInfo& skill) {
        if (skill.data().effectType != kEffectType::FixDamageDealt || !skill.mCheckSuccess()) return false;
        if (skill.data().actionType != kActionType::PlainHit || !attacking) return true;
        return target && target->isActiveState(kBattleState::TimeStop) &&
               hasAction(attacking, {kActionType::HitAsSkill, kActionType::HitAsSkillInLastWave});
    };
    return fixes(*this) ? this : findSkill(linked, fixes);
}

std::optional<int64_t> CharacterSkillInfo::mGetAttackFixDamage(const ZynBattleData* target,
                                                               const CharacterSkillInfo* attacking,
                                                               int64_t damage) const
{
    const CharacterSkillInfo* skill = mGetAttackFixDamageSkill(target, attacking);
    if (!skill) return std::nullopt;
    if (skill->data().damageCalc != kDamageCalc::ShareOfTargetMaxHp)
        return toInteger(skill->data().damageRate);
    return target ? times(target->mGetMaxHp(), skill->data().damageRate) : damage;
}

} // namespace Zyn
