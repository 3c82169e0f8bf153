// The end of an activation: all that was booked on it happens.

#include "battle/Battle.h"
#include "battle/field/Field.h"
#include "battle/field/Placing.h"
#include "battle/play/HitEffect.h"
#include "battle/play/SharedSkills.h"
#include "battle/play/SkillEffectPhaseData.h"
#include "battle/unit/StateQueries.h"
#include "battle/unit/UnitDamage.h"
#include "battle/unit/UnitLinks.h"
#include "battle/unit/UnitMotion.h"
#include "battle/unit/UnitSkills.h"
#include "battle/view/Stage.h"
#include "battle/view/UnitView.h"

#include <algorithm>

namespace Zyn {
namespace {

constexpr float kCopiedBodyDensity = 0.2f;

kAddActionCountType countTypeOf(const BattleSkillData& data)
{
    return static_cast<kAddActionCountType>(data.addActionCountType);
}

void setActionCount(ZynBattleData& unit, int count)
{
    unit.skills.mChangeActionCount(kActionCountChangeMode::Set, count);
}

void grantExtraAction(ZynBattleData& unit, const BattleSkillData& data)
{
    if (isCheckNonDisplayStateField(unit)) return;
    UnitSkills& skills = unit.skills;
    const bool possible = skills.mCheckOnemorePossible();
    const bool onlyOneMore =
        isOneOf(data.actionType, {kActionType::ActionEndFromCombo, kActionType::AfterActionComboWithoutKill});
    if (possible && (onlyOneMore || isOneOf(data.actionType, {kActionType::ActionEndAfterBackAttack,
                                                              kActionType::ActionEndOneMore})))
        skills.mOneMorePending = true;
    if (!onlyOneMore) skills.mIncContinuityCount(true);
    if (data.actionType == kActionType::ActionEndOneMore) unit.battle().action.mOneMoreGranted = true;
    if (possible && data.oneMoreDelay) skills.mSecondOneMorePending = true;
}

} // namespace

class SkillEffectPhaseData::Settlement {
public:
    explicit Settlement(SkillEffectPhaseData& phase) : phase_(phase) {}

    void settle();

private:
    void mApplyDamage(TargetData& target);
    void dealMainDamage(const TargetData& target);
    void dealSubDamages(TargetData& target);
    void dealToTarget(TargetData& target, const SubDamageData& extra);
    void applySkillToTarget(ZynBattleData& target);
    void grantExtraActions();

    void settleAttacker(ZynBattleData& attacker);
    void dealToAttacker(ZynBattleData& attacker, const SubDamageData& extra);
    void destroySelf(ZynBattleData& attacker);
    void changeOwnActionCount(ZynBattleData& attacker);
    void endAttacks();

    DamageInfo hitOf(const SubDamageData& extra) const;
    void hurt(const TargetData& target, DamageInfo hit, const States& states);
    void countUse(ZynBattleData* user, const CharacterSkillInfo* skill);
    void changeActionCount(kAddActionCountType type, int amount, ZynBattleData& target, ZynBattleData* giver);

    SkillEffectPhaseData& phase_;
    ZynBattleData* attacker_ = phase_.attacker_;
    CharacterSkillInfo* skill_ = phase_.skill_;
    const BattleSkillData& data_ = phase_.skillData();
};

void SkillEffectPhaseData::mFinal()
{
    if (!active_ || ending_) return;
    ending_ = true;
    callEndCallBacks();
    if (!marks.skillEnd) Settlement(*this).settle();
    for (const CostData& cost : costs_) {
        if (cost.movesBack) cost.payer->body().moveToView(cost.payer->position());
        if (cost.usedUp) cost.payer->mDeadFlag = true;
    }
    battle_.stage.mainLayer().removeChild(kBackAttackFlashTag);
    forgetAll();
    ending_ = false;
}

void SkillEffectPhaseData::Settlement::settle()
{
    for (TargetData& target : phase_.targets_)
        mApplyDamage(target);
    for (TargetData& bystander : phase_.bystanders_)
        dealSubDamages(bystander);
    grantExtraActions();
    if (attacker_ && !phase_.battle_.field.isStandingBy(attacker_)) settleAttacker(*attacker_);
    if (!attacker_ && skill_) phase_.battle_.shared.useNoParentSkillUseCount(*skill_);
    endAttacks();
}

// --- The targets

void SkillEffectPhaseData::Settlement::mApplyDamage(TargetData& target)
{
    dealMainDamage(target);
    dealSubDamages(target);
    if (skill_) applySkillToTarget(*target.unit);
    if (phase_.isBattleEndCharacterSkill()) target.unit->damage.processDamage();
    for (TargetData& child : target.children)
        mApplyDamage(child);
}

void SkillEffectPhaseData::Settlement::dealSubDamages(TargetData& target)
{
    for (const SubDamageData& extra : std::exchange(target.subDamages, {}))
        dealToTarget(target, extra);
    const Body body = target.unit->body();
    body.setVelocity(body.velocity() + target.knockBack);
}

void SkillEffectPhaseData::Settlement::dealMainDamage(const TargetData& target)
{
    hurt(target,
         {.damage = target.damage, .attacker = attacker_, .skill = skill_, .spHitType = target.hitType},
         target.states);

    const BattleSkillData& counter = definitionOf(target.counterSkill);
    if (target.damage < 0 || !attacker_ || counter.effectType == kEffectType{}) return;
    attacker_->damage.dealDamage(
        {.damage = toInteger(static_cast<double>(target.damage) * counter.damageRate),
         .attacker = target.unit,
         .skill = target.counterSkill},
        {}, true);
}

/// Heals, or shares the damage out between the target and the one who covers it.
void SkillEffectPhaseData::Settlement::hurt(const TargetData& target, DamageInfo hit, const States& states)
{
    if (hit.damage < 0) {
        hit.damage = -hit.damage;
        return target.unit->damage.healHp(hit, states, target.showDamage);
    }
    if (target.cover) {
        const int64_t covered = target.coveredPartOf(hit.damage);
        target.cover->damage.mSetCoverDamage(hit.attacker, hit.skill, covered);
        hit.damage -= covered;
        hit.skill = nullptr;
    }
    target.unit->damage.dealDamage(hit, states, target.showDamage);
}

void SkillEffectPhaseData::Settlement::dealToTarget(TargetData& target, const SubDamageData& extra)
{
    ZynBattleData& unit = *target.unit;
    if (extra.countsUse) countUse(extra.giver, extra.skill);
    if (extra.damage != 0) hurt(target, hitOf(extra), {});
    changeActionCount(extra.addActionCountType, extra.addActionCount, unit, extra.giver);
    if (extra.knockBack != b2Vec2(0, 0)) target.knockBack = extra.knockBack;

    using enum kAddActionCountType;
    const BattleSkillData& data = definitionOf(extra.skill);
    if (data.stackSkillCancel) unit.skills.mCancelStackSkill();
    if (isOneOf(countTypeOf(data), {Target, TargetForced, SetTarget}))
        changeActionCount(countTypeOf(data), data.addActionCount, unit, extra.giver);
}

void SkillEffectPhaseData::Settlement::applySkillToTarget(ZynBattleData& target)
{
    using enum kAddActionCountType;
    if (data_.stackSkillCancel) target.skills.mCancelStackSkill();
    const kAddActionCountType type = countTypeOf(data_);
    int amount = data_.addActionCount;
    if (type == SetTarget) setActionCount(target, amount);
    if (type != Target && type != TargetForced) return;

    if (attacker_ && data_.effectType == kEffectType::ChangeActionCount &&
        data_.damageCalc == kDamageCalc::Deaths)
        amount *= phase_.battle_.action.mGetActionDeathCount(opposite(attacker_->getSide()));
    using enum kActionCountChangeMode;
    if (data_.effectType == kEffectType::SetActionCount)
        setActionCount(target, amount);
    else if (amount != 0) // also one who delays itself answers for it
        target.skills.mChangeActionCount(amount < 0 ? Decrease : Increase, amount < 0 ? -amount : amount,
                                         attacker_, type == TargetForced);
}

void SkillEffectPhaseData::Settlement::grantExtraActions()
{
    enum { kForTargets = 0, kForAttacker = 1 };
    if (!data_.doubleAction) return;
    if (data_.doubleActionType == kForAttacker && attacker_) grantExtraAction(*attacker_, data_);
    if (data_.doubleActionType == kForTargets)
        for (ZynBattleData* target : phase_.mGetTargetList())
            grantExtraAction(*target, data_);
}

// --- The attacker

void SkillEffectPhaseData::Settlement::settleAttacker(ZynBattleData& attacker)
{
    for (const StateData& state : std::exchange(phase_.attackerStates_, {}))
        attacker.states.mSetBoostState(state);
    for (const SubDamageData& extra : std::exchange(phase_.attackerDamages_, {}))
        dealToAttacker(attacker, extra);
    if (phase_.marks.selfDestruction) destroySelf(attacker);

    Field& field = phase_.battle_.field;
    if (skill_) {
        changeOwnActionCount(attacker);
        attacker.skills.mSetAddActionSkill(*skill_);
        if (const ZynBattleData* model = phase_.firstTarget(); model && data_.copyBody) {
            field.copyBody(attacker, model->body(), kCopiedBodyDensity);
            placeNode(attacker, attacker.body().viewPosition());
        }
        countUse(&attacker, skill_);
        attacker.skills.removeOnStandBySkill();
    }
    field.mUpdateDensity(attacker);
    if (!data_.copyBody) attacker.motion.mUpdateRadius();
}

void SkillEffectPhaseData::Settlement::dealToAttacker(ZynBattleData& attacker, const SubDamageData& extra)
{
    DamageInfo hit = hitOf(extra);
    if (hit.damage < 0) {
        // Nothing blocks the heal that brings a beaten attacker back.
        const bool revives =
            attacker.isDead() && attacker.mGetCurrentHp() > attacker.mTotalDamage + hit.damage;
        hit.damage = -hit.damage;
        attacker.damage.healHp(hit, {}, true, revives);
    } else if (hit.damage > 0) {
        attacker.damage.dealDamage(hit, {}, true);
    }
    countUse(extra.giver, extra.skill);
    changeActionCount(extra.addActionCountType, extra.addActionCount, attacker, extra.giver);
}

void SkillEffectPhaseData::Settlement::destroySelf(ZynBattleData& attacker)
{
    ZynBattleData& victim = phase_.victim_ ? *phase_.victim_ : attacker;
    victim.damage.dealFatalDamage();
    victim.view.mSetDeathEffect(0);
}

void SkillEffectPhaseData::Settlement::changeOwnActionCount(ZynBattleData& attacker)
{
    using enum kAddActionCountType;
    const kAddActionCountType type = countTypeOf(data_);
    if (isOneOf(type, {Attacker, AttackerForced, SetAttacker}))
        changeActionCount(type, data_.addActionCount, attacker, nullptr);
    ZynBattleData* parent = attacker.links.parent() ? attacker.links.parent() : attacker.mGadgetOwner;
    if (type == SetParent && parent) setActionCount(*parent, data_.addActionCount);
}

void SkillEffectPhaseData::Settlement::endAttacks()
{
    const bool metOpponent = attacker_ && std::ranges::any_of(phase_.mGetTargetList(), [&](auto* target) {
                                 return target->getSide() != attacker_->getSide();
                             });
    if (attacker_) attacker_->damage.mAttackEndProcess(true, metOpponent);
    for (ZynBattleData* unit : phase_.mGetTargetListWithCover())
        unit->damage.mAttackEndProcess(false, metOpponent);
}

// --- What both share

DamageInfo SkillEffectPhaseData::Settlement::hitOf(const SubDamageData& extra) const
{
    return {.damage = extra.damage,
            .attacker = extra.giver,
            .skill = extra.asOwnSkill ? skill_ : extra.skill.get(),
            .isCritical = extra.isCritical};
}

void SkillEffectPhaseData::Settlement::countUse(ZynBattleData* user, const CharacterSkillInfo* skill)
{
    if (!user || !skill || !phase_.decrementUseCount_) return;
    // Where another's skill lets the unit act, that one pays.
    if (!user->skills.mGetSkill(skill)) {
        const auto holdsIt = [=](const ZynBattleData& unit) { return unit.skills.mGetSkill(skill); };
        if (ZynBattleData* holder = phase_.battle_.field.all().find(holdsIt)) user = holder;
    }
    if (countsItsUses(skill->data())) user->skills.mUseSkillCount(skill, 1);
    if (skill->data().timeType == TimeType::kWhileLinked)
        user->skills.mUseSkillCount(skill, static_cast<int>(phase_.mGetTargetList().size()));
}

void SkillEffectPhaseData::Settlement::changeActionCount(kAddActionCountType type, int amount,
                                                         ZynBattleData& target, ZynBattleData* giver)
{
    using enum kAddActionCountType;
    ZynBattleData* unit = isOneOf(type, {Target, TargetForced, SetTarget}) ? &target : attacker_;
    if (!unit) return;
    if (isOneOf(type, {SetAttacker, SetTarget}))
        setActionCount(*unit, amount);
    else if (isOneOf(type, {Attacker, Target, AttackerForced, TargetForced}))
        mSetAddActionCount(*unit, amount, type == AttackerForced || type == TargetForced, giver);
}

} // namespace Zyn
