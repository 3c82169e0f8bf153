// What a skill books for each of its targets, and who answers that.

#include "battle/Battle.h"
#include "battle/damage/CalcDamage.h"
#include "battle/field/Field.h"
#include "battle/field/FieldQueries.h"
#include "battle/field/Geometry.h"
#include "battle/field/SkillGadgets.h"
#include "battle/field/Swaps.h"
#include "battle/field/Targets.h"
#include "battle/flow/Order.h"
#include "battle/input/SkillButton.h"
#include "battle/play/Boost.h"
#include "battle/play/Combo.h"
#include "battle/play/HitEffect.h"
#include "battle/play/HitReactions.h"
#include "battle/play/PlaySkill.h"
#include "battle/play/SharedSkills.h"
#include "battle/play/SkillEffectPhaseData.h"
#include "battle/play/SkillGains.h"
#include "battle/play/SkillPoints.h"
#include "battle/play/SkillQueue.h"
#include "battle/triggers/Addition.h"
#include "battle/triggers/Counter.h"
#include "battle/unit/StateQueries.h"
#include "battle/unit/UnitDamage.h"
#include "battle/unit/UnitSkills.h"
#include "battle/unit/UnitStates.h"

#include <algorithm>

namespace Zyn {
namespace {

/// With these a flying gadget finds no weak point.
constexpr kEffectType kBlindToWeakPoints[] = {kEffectType::NeutralPiercingDamage, kEffectType::Support,
                                              kEffectType::NeutralDamage2, kEffectType::Damage2,
                                              kEffectType::PiercingDamage2};

bool coversOthers(const ZynBattleData& unit)
{
    const auto covers = [](const CharacterSkillInfo& skill) {
        return isOneOf(skill.data().effectType, {kEffectType::Cover, kEffectType::CoverEvenFallen});
    };
    return unit.skills.anyRunning(
        [&](const auto& skill) { return covers(skill) || skill.anyLinked(covers); });
}

/// What leaves the unit one hit point, with the damage that is booked already.
int64_t spared(const ZynBattleData& unit, int64_t damage)
{
    return std::min(damage, std::max<int64_t>(unit.damage.mGetDamageInCurrentHp() - 1, 0));
}

class Booking {
public:
    explicit Booking(Playing& playing) : playing_(playing) {}

    void bookTargets();
    void bookWithoutTarget();
    void addCommandCombo();

private:
    struct Hit {
        ZynBattleData& target;
        CalcDamageOption option;
        int64_t damage = 0;
    };

    void bookTarget(ZynBattleData& target);
    void bookChild(ZynBattleData& child, int siblings);

    CalcDamageOption situation() const;
    Hit describe(ZynBattleData& target) const;
    bool isFromBehind(const ZynBattleData& target) const;
    void noteBackAttack(const CalcDamageOption& option) const;
    void price(Hit& hit);
    void boostAndCount(const Hit& hit) const;
    void record(const Hit& hit) const;
    GaugeHit gaugeHit(int combo, int children) const;
    void changeGauge(const Hit& hit, int children) const;
    void showGadgetsHit(const Hit& hit) const;
    void changeStates(ZynBattleData& target) const;
    void actForUser() const;
    void pushAndShare(const Hit& hit) const;
    void askWhoAnswers(const Hit& hit, CharacterSkillInfo* addsTo) const;
    void giveExtraAction(ZynBattleData& target) const;
    void boostOnce(CharacterSkillInfo& skill, CalcDamageOption option) const;

    bool has(kEffectType effect) const { return data_.effectType == effect; }
    bool comesByFlyingGadget() const
    {
        return record_.userGadgetData && record_.userGadgetData->moveTakeoverFlag;
    }
    ZynBattleData* firstHit() const
    {
        return record_.targetInfoList.empty() ? nullptr : record_.targetInfoList.front().data;
    }

    Playing& playing_;
    Battle& battle_ = playing_.battle;
    SkillEffectPhaseData& phase_ = battle_.queue.phase;
    const SkillRecord& record_ = playing_.record;
    CharacterSkillInfo* const skill_ = record_.skillInfo;
    const BattleSkillData& data_ = skill_->data();
    ZynBattleData* const user_ = record_.attackData;

    std::vector<std::vector<SkillGadgetList_Nearest>> nearestGadgets_; // for each boost condition
    int hits_ = 0;
};

void Booking::bookTargets()
{
    constexpr int kCollectsNearest = 5;
    for (const BattleSkillDamageBoost& boost : data_.damageBoostConditions) {
        auto& lists = nearestGadgets_.emplace_back();
        if (boost.areaType == kCollectsNearest)
            lists = mGetGadget_Nearest(battle_, asFloat(boost.areaTypeParam));
    }
    for (ZynBattleData* target : phase_.mGetParentTargetList()) {
        if (has(kEffectType::RestorePlace)) putBack(*target, playing_.delay);
        // The unit to which it all happened is spared, unless it covers others.
        if (target != record_.triggerBody || coversOthers(*target)) bookTarget(*target);
    }
}

void Booking::bookTarget(ZynBattleData& target)
{
    Hit hit = describe(target);
    price(hit);
    if (data_.actionType == kActionType::ContactRepeated) hit.option.isBackAttack = false;
    if (hit.damage < 0 && (has(kEffectType::SetHp) || has(kEffectType::SetHp2))) playing_.heals = true;
    if (isOneOf(data_.effectType, {kEffectType::TimeStopDamage, kEffectType::TimeStopPiercingDamage,
                                   kEffectType::FullyPiercingDamage}) &&
        mCheckBlockSkillStateHushfallActiveBody(battle_) && !target.isDead())
        battle_.action.mDeathCandidates.push_back(&target);

    const Units children = phase_.mGetChildTargetList(target);
    const auto childCount = static_cast<int>(children.size());
    record(hit);
    changeGauge(hit, childCount);
    if (user_ && skill_->mIsSelfDamageSkill() && phase_.mIsDeath(*user_)) user_->mKilledByOwnSkill = true;
    mCheckInterfereSkillGadget(battle_, record_);
    showGadgetsHit(hit);

    mSetTargetState(record_.stateOrigin, &target);
    changeStates(target);
    actForUser();
    pushAndShare(hit);

    // While its user holds time still, such a skill is followed up as a plain blow is.
    const bool countsAsBlow =
        isOneOf(data_.actionType, {kActionType::HitAsSkill, kActionType::HitAsSkillInLastWave}) &&
        mCheckBlockSkillStateHushfall(user_);
    askWhoAnswers(hit, countsAsBlow ? nullptr : skill_);
    if (countsAsBlow && !playing_.heals && hit.damage > 0 && record_.attackBody)
        mSetNormalAttackChaseState(*record_.attackBody, target);

    if (data_.targetAddAction) giveExtraAction(target);
    for (ZynBattleData* child : children)
        bookChild(*child, childCount);
}

void Booking::bookChild(ZynBattleData& child, int siblings)
{
    Hit hit{child, situation()};
    hit.option.givenDamage = record_.presetDamage;
    if (playing_.validAttacker) {
        hit.option.isCritical = user_->damage.mCheckCriticalAttack(skill_, &child);
        hit.option.spHitType = user_->damage.mCheckSPHitType(skill_, false, &child);
    }
    mSetDamageBoostAction(skill_, user_, &child, playing_.delay, hit.option);
    hit.damage = user_ ? user_->damage.calcDamage(skill_, &child, hit.option)
                       : CalcDamage(battle_, nullptr, &child, skill_).mCalcAttackDamage(hit.option);
    boostAndCount(hit);
    record(hit);
    if (user_)
        addSkillPointIfPossible(data_.effectType, *user_, data_, gaugeHit(hit.option.comboCount, siblings));
    mSetTargetState(record_.stateOrigin, &child);
    pushAndShare(hit);
    askWhoAnswers(hit, skill_);
}

// --- What a hit is worth

CalcDamageOption Booking::situation() const
{
    return {.comboCount = battle_.comboCount(),
            .comboBefore = playing_.comboBefore,
            .hitPosition = playing_.hitPosition};
}

Booking::Hit Booking::describe(ZynBattleData& target) const
{
    CalcDamageOption option = situation();
    option.givenDamage = record_.presetDamage;
    if (playing_.validAttacker) {
        option.isCritical = user_->damage.mCheckCriticalAttack(skill_, &target);
        option.spHitType = user_->damage.mCheckSPHitType(skill_, false, &target);
        option.nearestGadgets = nearestGadgets_;
        option.isBackAttack = data_.backAttack || isFromBehind(target);
        noteBackAttack(option);
    }
    return {target, option};
}

/// Only a flying gadget's own contact can be.
bool Booking::isFromBehind(const ZynBattleData& target) const
{
    if (!comesByFlyingGadget() || isOneOf(data_.effectType, kBlindToWeakPoints)) return false;
    const bool isTouched = isOneOf(data_.attackArea.areaType, {kAreaType::Contact, kAreaType::Self}) ||
                           !firstHit() || firstHit() == &target;
    return isTouched && gCheckBackAttack(user_, target, record_.targetPos, record_.contactPos);
}

void Booking::noteBackAttack(const CalcDamageOption& option) const
{
    if (playing_.validAttacker && option.isBackAttack) user_->mSetBackAttackActionFlag_Turn(true);
}

void Booking::price(Hit& hit)
{
    hit.option.hitOrder = ++hits_;
    mSetDamageBoostAction(skill_, user_, &hit.target, playing_.delay, hit.option);
    noteBackAttack(hit.option);
    hit.damage = CalcDamage(battle_, user_, &hit.target, skill_).mCalcAttackDamage(hit.option);
    if (hit.damage > 0 && user_ && checkDamageReversal(*user_, &hit.target, true)) hit.damage = -hit.damage;

    // What a user does to itself counts in full for the boosts, however much of it is spared.
    const bool spares = has(kEffectType::SparingDamage);
    if (spares && data_.attackArea.areaType != kAreaType::Self) hit.damage = spared(hit.target, hit.damage);
    boostAndCount(hit);
    if (spares) hit.damage = spared(hit.target, hit.damage);
}

void Booking::boostAndCount(const Hit& hit) const
{
    mSetDamageBoostSubDamage(skill_, user_, hit.option, hit.damage, false);
    battle_.action.mActionDamageTotal += static_cast<int32_t>(hit.damage);
}

void Booking::record(const Hit& hit) const
{
    phase_.mSetDamage(hit.target, hit.damage, hit.option.spHitType);
    phase_.mSetDamageViewFlag(hit.target, data_.damageView);
}

// --- What else it does

GaugeHit Booking::gaugeHit(int combo, int children) const
{
    return {
        .combo = combo, .children = children, .repopCount = record_.repopCount, .firstTarget = firstHit()};
}

void Booking::changeGauge(const Hit& hit, int children) const
{
    const GaugeHit gain = gaugeHit(hit.option.comboCount, children);
    if (battle_.shared.isNoParentSkill(skill_)) {
        if (has(kEffectType::GaugeGain))
            phase_.mAddSkillGauge(sCalcSkillGaugeValue(battle_, nullptr, data_, gain));
    } else if (playing_.validAttacker && !battle_.shared.gCheckLeaderSkill(skill_)) {
        addSkillPointIfPossible(data_.effectType, *user_, data_, gain);
    }
}

void Booking::showGadgetsHit(const Hit& hit) const
{
    if (!user_ || !comesByFlyingGadget() || data_.actionType == kActionType::ContactWithoutEffect) return;
    const bool fullAllowed =
        !isOneOf(data_.actionType, {kActionType::ContactQuick, kActionType::ContactQuickRepeated,
                                    kActionType::GadgetContactForParent});
    dealOrdinaryDamageEffectProcess_MoveGadget({.attacker = *user_,
                                                .target = hit.target,
                                                .targetPos = record_.targetPos,
                                                .contactPos = record_.contactPos,
                                                .option = hit.option,
                                                .delay = playing_.delay,
                                                .force = record_.moveGadgetDamageFlag},
                                               battle_.actor(), false, fullAllowed);
}

void Booking::changeStates(ZynBattleData& target) const
{
    UnitStates& states = target.states;
    const kBattleState named{data_.damageCalcParam};
    switch (data_.effectType) {
    case kEffectType::RemoveAllStates: states.mRemoveAllState(); break;
    case kEffectType::CureAll: states.removeAllDebuf(); break;
    case kEffectType::CureSome: states.removeSomeDebuf(); break;
    case kEffectType::RemoveStatesOfSkill: states.mRemoveAllStateFromOwnSkill(data_.damageCalcParam); break;
    case kEffectType::RemoveOwnState: states.mRemoveState(named, user_); break;
    case kEffectType::CountStateDown:
        if (states.isActiveState(named)) states.mDecState(kCountType::Use, named, true, false);
        break;
    case kEffectType::SealAbilities:
    case kEffectType::SealMarkedAbilities: skillSealedProcess(battle_, user_, *skill_); break;
    case kEffectType::SetStoredGauge:
        target.skills.mSkillGaugeNumStorageCS = toInteger<int>(data_.damageRate);
        break;
    default: break;
    }
}

/// These need a target like all effects, but change the user or the battle.
void Booking::actForUser() const
{
    constexpr int kAllClones = -1;
    switch (data_.effectType) {
    case kEffectType::SaveGauge:
        battle_.points.atLaunch = battle_.points.points();
        battle_.points.overMaxAtLaunch = battle_.points.overMax();
        break;
    case kEffectType::SetSmashCount: battle_.move.moreSmashes = toInteger<int>(data_.damageRate); break;
    case kEffectType::NoteHp:
        if (user_) battle_.wave.notedHp = user_->damage.mGetDamageInCurrentHp();
        break;
    case kEffectType::RemoveClones:
        if (const StateData* clones = user_ ? getActiveCloneState(*user_) : nullptr)
            mRemoveCloneUnitMedal(*user_, data_.damageCalcParam == kAllClones
                                              ? toInteger<int>(clones->mGetTotalPower())
                                              : data_.damageCalcParam);
        break;
    default: break;
    }
}

void Booking::pushAndShare(const Hit& hit) const
{
    if (const ZynBattleData* pusher = record_.attackBody)
        phase_.mSetKnockBack(
            hit.target, mGetKnockBack(*skill_, *pusher, hit.target, viewToPhysics_All(record_.attackPos)));
    mCheckCoverSkill(user_, hit.target, hit.damage, false);
    mCheckSourceDamageState(hit.target, hit.damage, playing_.sourceDamage);
}

/// `addsTo` is the skill as the user's additions see it.
void Booking::askWhoAnswers(const Hit& hit, CharacterSkillInfo* addsTo) const
{
    if (playing_.heals) return;
    const auto& [target, option, damage] = hit;
    if (user_) {
        mSetCounterAction(skill_, false, *user_, target, damage, record_.targetPos, record_.contactPos);
        mSetCounterAction_Friend(skill_, false, *user_, target, damage, record_.targetPos,
                                 record_.contactPos);
        const bool fromBehind = option.isBackAttack && !has(kEffectType::NeutralFrontDamage);
        mSetAttackAddition(addsTo, false, *user_, target, damage, fromBehind, option.comboCount, false);
    }
    if (damage > 0) mSetDamageCutAction(skill_, user_, target, option);
    mSetFixDamageAction(skill_, user_, target, damage, option.comboCount);
}

void Booking::giveExtraAction(ZynBattleData& target) const
{
    OrderData entry{.side = target.getSide(), .unit = &target, .inserted = true};
    // Whoever is won over acts for the user; that is its cover, if one has stepped in.
    if (user_ &&
        std::ranges::count(data_.addStateList, kBattleState::ChangedSides, &BattleSkillState::addStateId)) {
        entry.side = user_->getSide();
        if (ZynBattleData* cover = phase_.mGetCoverCharacter(target)) entry.unit = cover;
    }
    std::list<OrderData>& order = battle_.order.mOrderList;
    // A skill that answers every action with further ones must not fill the table without end.
    constexpr int kMostWaiting = 9;
    if (std::ranges::count(order, entry.unit, &OrderData::unit) >= kMostWaiting ||
        !battle_.turn.allowsExtraActions())
        return;
    order.insert(order.empty() ? order.end() : std::next(order.begin()), entry);
}

// --- Once for the whole skill

void Booking::bookWithoutTarget()
{
    if (user_ && !playing_.validAttacker && isActionTypeStandBySkill(data_.actionType) &&
        has(kEffectType::GaugeGain))
        addSkillPointIfPossible(data_.effectType, *user_, data_, gaugeHit(battle_.comboCount(), 0));

    CalcDamageOption option = situation();
    option.isBackAttack = data_.backAttack;
    noteBackAttack(option);
    boostOnce(*skill_, option);
    for (const auto& subSkill :
         mGetAttackerSubSkill(user_, battle_.comboCount(), playing_.comboBefore, skill_))
        boostOnce(*subSkill, situation());
}

void Booking::boostOnce(CharacterSkillInfo& skill, CalcDamageOption option) const
{
    mSetDamageBoostAction(&skill, user_, nullptr, 0, option);
    mSetDamageBoostSubDamage(&skill, user_, option, 0, true);
}

void Booking::addCommandCombo()
{
    CountData& counts = battle_.action.mCountData;
    if (phase_.firstTarget() && counts.commandComboBase > 0)
        mAddComboCount(battle_,
                       countsComboDown(user_) ? -counts.commandComboAddition : counts.commandComboAddition);
    counts.commandComboBase = -1;
    counts.commandComboAddition = 0;
}

} // namespace

void bookSkill(Playing& playing)
{
    Booking booking(playing);
    booking.bookTargets();
    booking.bookWithoutTarget();
    booking.addCommandCombo();
}

} // namespace Zyn
