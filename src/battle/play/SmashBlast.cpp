// One blast of a smash. The steps stand in their order in `Blast::go`, those for each unit in `Blast::touch`.

#include "battle/play/SmashBlast.h"

#include "battle/Battle.h"
#include "battle/damage/CalcDamage.h"
#include "battle/field/Field.h"
#include "battle/field/FieldQueries.h"
#include "battle/field/Gadgets.h"
#include "battle/field/SkillGadgets.h"
#include "battle/field/Targets.h"
#include "battle/flow/EnemyTargets.h"
#include "battle/flow/Lessons.h"
#include "battle/flow/Movement.h"
#include "battle/flow/Units.h"
#include "battle/modes/Tutorial.h"
#include "battle/play/Combo.h"
#include "battle/play/HitReactions.h"
#include "battle/play/PlaySkill.h"
#include "battle/play/SkillEffectPhaseData.h"
#include "battle/play/SkillPoints.h"
#include "battle/play/SkillQueue.h"
#include "battle/store/BattleGlobals.h"
#include "battle/triggers/Addition.h"
#include "battle/triggers/Counter.h"
#include "battle/triggers/Trigger.h"
#include "battle/unit/SkillQueries.h"
#include "battle/unit/StateQueries.h"
#include "battle/unit/UnitDamage.h"
#include "battle/unit/UnitMotion.h"
#include "battle/unit/UnitSkills.h"
#include "battle/unit/UnitStates.h"
#include "battle/view/Hud.h"
#include "battle/view/SkillOverlays.h"
#include "battle/view/SmashLooks.h"
#include "battle/view/UnitView.h"

using engine::Point;

namespace Zyn {
namespace {

using namespace SmashLook;
using Deed = SmashDeeds::Deed;
using StateEntry = BattleSkillData::SmashEffect::SmashEffectStateInfo;

/// What a smash has for one sort of unit: its user, the player's other units, or the enemies.
struct Gifts {
    int64_t heal = 0;
    int64_t defence = 0;
    float attack = 0;
    float reach = 0;
    int64_t density = 0;
    std::span<const StateEntry> states;
};

Gifts giftsFor(const ZynBattleData& unit, const ZynBattleData& user, const SmashSum& all)
{
    const auto gifts = [](auto& heal, auto& defence, auto& attack, auto& reach, auto& density, auto& states) {
        return Gifts{toInteger(heal.add), toInteger(defence.add), asFloat(attack.add),
                     asFloat(reach.add),  toInteger(density.add), states};
    };
    if (&unit == &user)
        return gifts(all.healSelf, all.defenseSelf, all.attackBuffSelf, all.reachBuffSelf, all.densitySelf,
                     all.setStateSelf);
    if (unit.getSide() == kBattleSideId::Own)
        return gifts(all.healOther, all.defenseOther, all.attackBuffOther, all.reachBuffOther,
                     all.densityOther, all.setStateOther);
    if (unit.getSide() == kBattleSideId::Enemy)
        return gifts(all.healEnemy, all.defenseEnemy, all.attackBuffEnemy, all.reachBuffEnemy,
                     all.densityEnemy, all.setStateEnemy);
    return {};
}

/// Zero for two that stand on the same spot.
b2Vec2 direction(const ZynBattleData& from, const ZynBattleData& to)
{
    const Point way = to.position() - from.position();
    b2Vec2 unit(way.x, way.y);
    unit.Normalize();
    return unit;
}

/// A skill can let the smash go off around somebody else.
Point centreOfSmash(const ZynBattleData& user)
{
    enum { kNearest = 0, kMostHp = 1, kLeastHp = 2 };
    const Point own = user.position();
    const CharacterSkillInfo* remote =
        UnitSkills::getActionTypeSkill(kActionType::SmashAtTarget, unsealedSkills(user));
    const ZynBattleData* other = nullptr;
    switch (remote ? remote->data().actionTypeParam : -1) {
    case kNearest: other = mGetNearTarget(user, own); break;
    case kMostHp: other = getHpHighBody(&user, own, remote->data().attackArea); break;
    case kLeastHp: other = getHpLowBody(&user, own, remote->data().attackArea); break;
    default: break;
    }
    return other ? other->position() : own;
}

// --- The skills that the user's states add

Units targetsOfStateSkill(ZynBattleData& user, ZynBattleData& hit, const BattleSkillData& data)
{
    switch (data.attackArea.areaType) {
    case kAreaType::Contact: return {&hit};
    case kAreaType::SmashedEnemy: return hit.getSide() == kBattleSideId::Enemy ? Units{&hit} : Units();
    case kAreaType::CircleAtSmashed:
        if (data.viewAttackArea)
            showRing(user.battle(), {.at = hit.position(), .radius = data.attackArea.areaTypeH});
        return mGetTargetList(user.battle(), &user, data.attackArea,
                              {.from = user.position(), .to = hit.position()});
    default: return {};
    }
}

void mSetStateSkills_Smash(ZynBattleData& user, const Units& reached)
{
    const StateData* state = user.states.firstOf({kBattleState::SmashSkill, kBattleState::SmashSkillOnUnits});
    if (!state) return;
    for (ZynBattleData* hit : reached) {
        if (hit == &user || !hit->isOnField() || hit->mExclusion || hit->isDead()) continue;
        if (hit->isGadget() && state->id() == kBattleState::SmashSkillOnUnits) continue;
        for (const StateData::Source& source : state->sources) {
            if (!source.skillData) continue;
            const engine::Ref<CharacterSkillInfo> skill = fromSource(*source.skillData, &user);
            Trigger(user).queue(*skill, {.targets = targetsOfStateSkill(user, *hit, *source.skillData)});
        }
    }
}

class Blast {
public:
    Blast(ZynBattleData& user, CharacterSkillInfo& skill, const BattleSkillData::SmashCondition& situation,
          const SmashShapeInfo& shape)
        : user_(user), skill_(skill), situation_(situation), shape_(shape)
    {
    }

    void go();

private:
    bool isInCircle(const ZynBattleData& unit) const;
    void countThoseAround();
    SmashSum effectOn(const SmashTarget& target) const;

    // Those that give a bool say whether the unit goes on to the next step. A gadget leaves at the first
    // gift.
    void meet(ZynBattleData& unit);
    void touch(ZynBattleData& unit, const SmashSum& effect);
    bool strike(ZynBattleData& unit, const SmashSum& effect);
    void hurt(ZynBattleData& unit, int64_t attack, bool countsAsStrong);
    void push(ZynBattleData& unit, float speed);
    bool give(ZynBattleData& unit, const Gifts& gifts);
    bool accepts(const ZynBattleData& unit, Deed deed, const char* look);
    void grantForTurn(ZynBattleData& unit, kBattleState state, float power) const;
    void chainSkills(ZynBattleData& unit);
    void chain(ZynBattleData& unit, const BattleSkillData& data);
    bool sendOff(ZynBattleData& unit, int rate);
    void grantStates(ZynBattleData& unit, std::span<const StateEntry> entries);
    void throwIfPossible(ZynBattleData& gadget) const;

    void showOnUser();
    void healByDamage(const SmashSum& own);
    void fillGauge(const BattleSkillData::SmashEffect::GaugeChange& gauge);
    void placeGadgets(const Skills& skills);
    void showRingAndCount();
    void fireFirstHitSkills() const;

    int comboAfterHit() const { return battle_.comboCount() + (countsComboDown(&user_) ? -1 : 1); }
    void book(ZynBattleData& unit, int64_t damage, kBattleSPHitType type = {}) const;
    void gainPoints(int points) const;

    ZynBattleData& user_;
    CharacterSkillInfo& skill_;
    BattleSkillData::SmashCondition situation_;
    const SmashShapeInfo& shape_;
    Battle& battle_ = user_.battle();
    SkillEffectPhaseData& phase_ = battle_.queue.phase;
    const Point centre_ = centreOfSmash(user_);

    Units reached_;
    int hits_ = 0;
    int64_t damage_ = 0;
    int64_t drained_ = 0;
    SmashDeeds deeds_;
    bool resetsCombo_ = false;
    bool showsKnockBack_ = false;
    bool weakeningShown_ = false;
};

void Blast::go()
{
    constexpr int kResultFrames = 20;
    countThoseAround();
    for (ZynBattleData& unit : battle_.field.present())
        meet(unit);
    deeds_[Deed::Drain] = drained_ > 0;
    if (drained_ > 0) book(user_, -drained_);
    showOnUser();

    const SmashSum own = effectOn({.element = getElement(user_)});
    healByDamage(own);
    fillGauge(own.skillgauge);
    if (!own.gadgetSkills.empty()) placeGadgets(own.gadgetSkills);

    if (hits_ > 0) showAt(user_, kHitSound);
    showSmashCaption(battle_, deeds_);
    if (hits_ > 0 && getElement(user_) != kElement::White) battle_.wave.resultFrames = kResultFrames;
    if (battle_.move.isSmashAskedFor()) showRingAndCount();

    fireFirstHitSkills();
    mSetAttackAddition_Smash(user_, &skill_, situation_);
    mSetAttackAdditionAll_Smash(user_, &skill_);
    mSetStateSkills_Smash(user_, reached_);
    if (resetsCombo_) comboReset(battle_);
}

bool Blast::isInCircle(const ZynBattleData& unit) const
{
    return distance(centre_, unit.position()) - unit.motion.mGetRadius() < shape_.range;
}

void Blast::countThoseAround()
{
    Units enemies;
    for (ZynBattleData& unit : battle_.field.ordinary()) {
        if (&unit == &user_ || !isInCircle(unit)) continue;
        ++situation_.unitCount;
        if (unit.getSide() == kBattleSideId::Own) ++situation_.allyCount;
        if (unit.getSide() == kBattleSideId::Enemy) enemies.push_back(&unit);
    }
    situation_.enemyCount = static_cast<int>(enemies.size());
    situation_.bothWrap = situation_.allyCount > 0 && !enemies.empty();
    situation_.enemyCategoryKindInvolveCount = gCheckCharacterCategoryElementInvolveCount(enemies);
}

SmashSum Blast::effectOn(const SmashTarget& target) const
{
    return mGetSmashEffect(user_, situation_, target).value_or(SmashSum());
}

// --- Each unit

void Blast::meet(ZynBattleData& unit)
{
    if (unit.isDead() || (unit.motion.isBattleThrough() && !unit.view.coin().isVisible())) return;
    const bool isReached =
        shape_.area ? mCheckAttackAreaRange(centre_, {}, &user_, unit, *shape_.area) : isInCircle(unit);
    if (isReached && mSetDamageCutAction_SmashOnly(&skill_, &user_, unit, comboAfterHit())) return;

    const kRelation relation = relationAgainstStates(getElementRelation(&user_, &unit), &user_, unit);
    const SmashSum effect = effectOn({.element = getElement(unit),
                                      .isWeakToIt = relation == kRelation::Strong,
                                      .attribute = &unit.states.mGetAttribute(),
                                      .hpRate = unit.mGetCurrentHpRate()});
    resetsCombo_ |= effect.comboreset;
    if (!isReached) return;
    reached_.push_back(&unit);
    touch(unit, effect);
}

void Blast::touch(ZynBattleData& unit, const SmashSum& effect)
{
    const Gifts gifts = giftsFor(unit, user_, effect);
    const bool isEnemy = unit.getSide() == kBattleSideId::Enemy;
    throwIfPossible(unit);
    if (isEnemy && toInteger(effect.attack.add) > 0 && !strike(unit, effect)) return;
    if (!give(unit, gifts)) return;
    if (effect.smashadditionchainskill && &unit != &user_) chainSkills(unit);

    if (gifts.reach < 0) {
        if (!accepts(unit, Deed::ReachDown, kReachDown)) return;
        grantForTurn(unit, kBattleState::ReachDown, -gifts.reach);
    }
    if (const int delay = toInteger<int>(effect.breakdown.add); isEnemy && delay > 0) {
        if (!accepts(unit, Deed::Delay, kDelayed)) return;
        unit.skills.mChangeActionCount(kActionCountChangeMode::Increase, delay, &user_);
    }
    const int friendAttack = toInteger<int>(effect.friendAttack.add);
    if (unit.getSide() == kBattleSideId::Own && friendAttack > 0 && !sendOff(unit, friendAttack)) return;
    grantStates(unit, gifts.states);
}

bool Blast::strike(ZynBattleData& unit, const SmashSum& effect)
{
    constexpr int kPointsPerHit = 20;
    if (mCheckBlockSkillStateHushfallActiveBody(battle_)) battle_.action.mDeathCandidates.push_back(&unit);
    if (&unit == &user_) return false;

    const int64_t attack = toInteger(unit.isGadget() ? effect.gadgetAttack.add : effect.attack.add);
    const int64_t drain = unit.isGadget() ? 0 : toInteger(effect.drain.add);
    if (unit.isGadget()) {
        if (attack == 0 || !unit.getGadgetData() || unit.getGadgetData()->notBreakFlag) return false;
        showOn(unit, kItemBreaks);
        deeds_.set(Deed::ItemBroken);
    } else {
        showOn(unit, kHit);
        if (drain > 0) showOn(unit, kDrained);
        if (effect.isSpecial)
            showOn(unit, special(effect.isSpecialByElement ? getElement(unit) : kElement::None));
    }

    ++hits_;
    hurt(unit, attack, effect.forceKindRelation);
    drained_ += drain * attack / 100;
    if (const int speed = toInteger<int>(effect.knockback.add)) push(unit, asFloat(speed));
    if (const StateData* state = user_.states.mGetActiveState(kBattleState::SmashKnocksBack))
        push(unit, asFloat(state->mGetTotalPower()));
    showsKnockBack_ |= effect.showknockbackeffects;
    if (!unit.isDead()) unit.view.setColorInOut(0.5f, 1 / 12.0f, 1 / 6.0f, 1 / 12.0f, {255, 102, 102}, false);

    gainPoints(kPointsPerHit);
    if (lessonAsksForSmash(battle_)) battle_.tutorial.mCleanupTutorialMessage();
    mSetChaseAttack_ForSmash(user_, unit);
    deeds_[Deed::ComboReset] = resetsCombo_;
    return true;
}

void Blast::hurt(ZynBattleData& unit, int64_t attack, bool countsAsStrong)
{
    if (countsComboDown(&user_) && battle_.comboCount() == 0) mSetComboCount(battle_, kComboCountdownStart);
    CalcDamageOption option{.comboCount = comboAfterHit(),
                            .comboBefore = battle_.comboCount(),
                            .baseDamageOverride = attack,
                            .spHitType = countsAsStrong ? kBattleSPHitType::Strong : kBattleSPHitType::Normal,
                            .hitPosition = user_.position()};

    const bool fromBehind =
        user_.states.hasAny({kBattleState::SmashHitsFromBehind, kBattleState::SmashHitsFromBehind2});
    const bool fromBehindAtLast =
        user_.isActiveState(kBattleState::SmashHitsFromBehindInLastWave) && mIsLastRound();
    option.isBackAttack = fromBehind || fromBehindAtLast;
    for (bool delays : {fromBehind, fromBehindAtLast, user_.isActiveState(kBattleState::SmashDelays)})
        if (delays) unit.skills.mChangeActionCount(kActionCountChangeMode::Increase, 1, &user_);

    const int64_t damage = user_.damage.calcDamage(&skill_, &unit, option);
    damage_ += damage;
    battle_.action.mActionDamageTotal += static_cast<int32_t>(damage);
    book(unit, damage, option.spHitType);
    if (damage >= unit.damage.mGetDamageInCurrentHp()) unit.mBeatenBySmash = true;
}

/// Below 0 it pulls. The heavier the user and the lighter the unit, the faster.
void Blast::push(ZynBattleData& unit, float speed)
{
    const float weight = unit.motion.mGetDensity();
    const float ratio = weight > 0 ? std::trunc(user_.motion.mGetDensity()) / weight : 0;
    unit.body().setVelocity(speed * ratio * direction(user_, unit));
    deeds_.set(speed > 0 ? Deed::BlastOff : Deed::Pull);
}

bool Blast::give(ZynBattleData& unit, const Gifts& gifts)
{
    if (gifts.heal > 0) {
        if (!accepts(unit, Deed::Heal, kHealed)) return false;
        book(unit, -gifts.heal);
    }
    if (gifts.defence != 0) {
        const bool up = gifts.defence > 0;
        if (!(up ? accepts(unit, Deed::DefenceUp, kDefenceUp)
                 : accepts(unit, Deed::DefenceDown, kDefenceDown)))
            return false;
        grantForTurn(unit, up ? kBattleState::DefenceUp : kBattleState::DefenceDown, asFloat(gifts.defence));
    }
    if (gifts.attack != 0) {
        const bool up = gifts.attack > 0;
        if (!(up ? accepts(unit, Deed::AttackUp, kAttackUp) : accepts(unit, Deed::AttackDown, kAttackDown)))
            return false;
        grantForTurn(unit, up ? kBattleState::AttackUp : kBattleState::AttackLess, gifts.attack);
    }
    if (gifts.density > 0) {
        if (!accepts(unit, Deed::WeightUp, kWeightUp)) return false;
        unit.states.mSetState(
            kBattleState::WeightAdded,
            {.turns = StateData::kForEver, .giver = &user_, .power = asFloat(gifts.density)});
        unit.motion.mUpdateDensity();
    }
    if (gifts.reach > 0) {
        if (!accepts(unit, Deed::ReachUp, kReachUp)) return false;
        grantForTurn(unit, kBattleState::ReachUp, gifts.reach);
    }
    return true;
}

/// Shows and notes a gift, unless the unit is a gadget.
bool Blast::accepts(const ZynBattleData& unit, Deed deed, const char* look)
{
    if (unit.isGadget()) return false;
    showOn(unit, look);
    deeds_.set(deed);
    return true;
}

void Blast::grantForTurn(ZynBattleData& unit, kBattleState state, float power) const
{
    unit.states.mSetState(state, {.turns = 1, .giver = &user_, .power = power});
}

void Blast::chainSkills(ZynBattleData& unit)
{
    enum { kOpponents = 0, kFriends = 1 }; // any other: both
    const bool isFriend = unit.getSide() == user_.getSide();
    for (const auto& skill : unsealedSkills(user_)) {
        for (const auto& linked : skill->linked) {
            const BattleSkillData& data = linked->data();
            const bool isMeant = data.actionTypeParam == kFriends
                                     ? isFriend && !unit.isGadget()
                                     : !isFriend || data.actionTypeParam != kOpponents;
            if (data.actionType == kActionType::SmashChain && isMeant) chain(unit, data);
        }
    }
}

void Blast::chain(ZynBattleData& unit, const BattleSkillData& data)
{
    enum { kByUser = 0, kByUnit = 1 };
    if (data.actionTypeParamSub == kByUnit) {
        Trigger(unit).queue(*fromSource(data), {.at = unit.position()});
        if (isHealing(data)) deeds_.set(Deed::Heal);
    } else if (data.actionTypeParamSub == kByUser) {
        SkillRecord& record = Trigger(user_).queue(*fromSource(data), {.at = unit.position()});
        record.triggerData = &unit;
        record.originAtTarget = true;
        if (data.attackArea.areaType == kAreaType::Contact) record.mAddAttackedInfo(unit);
        if (data.viewAttackArea)
            showRing(battle_, {.at = unit.position(), .radius = data.attackArea.areaTypeH})
                .mSetPosTraceNode(&unit.node());
    }
}

/// A friend flies at the enemy that is nearest to it.
bool Blast::sendOff(ZynBattleData& unit, int rate)
{
    if (&unit == &user_ || unit.isGadget() || unit.motion.isSkillMoveDisabled()) return false;
    showAt(unit, kSentOff);
    const ZynBattleData* enemy = nearestCoin(unit, [&](const ZynBattleData& other) {
        return isOrdinary(other) && &other != &user_ && other.getSide() == kBattleSideId::Enemy;
    });
    if (enemy) {
        unit.body().setVelocity(unit.motion.getMoveTick() / globals().sFrequencyValue *
                                direction(unit, *enemy));
        unit.mAddFriendAttacking(rate);
    }
    battle_.move.restartFrames();
    forgetLastContacts(battle_); // their frames would lie ahead
    deeds_.set(Deed::Chain);
    return true;
}

void Blast::grantStates(ZynBattleData& unit, std::span<const StateEntry> entries)
{
    for (const StateEntry& entry : entries) {
        unit.states.mSetState(entry.index, {.turns = entry.turn,
                                            .giver = &user_,
                                            .power = entry.param,
                                            .cancelMask = entry.skillCancel,
                                            .overlap = entry.overlap,
                                            .overwrite = entry.overwrite});
        const kBattleStateType type = gGetBattleStateData(entry.index).type;
        const bool shrinks = type == kBattleStateType::Shrinking;
        if (!shrinks && type != kBattleStateType::AttackDown) continue;
        showAt(unit, shrinks ? kShrunk : kWeakened);
        deeds_.set(shrinks ? Deed::Shrink : Deed::AttackDown);
        weakeningShown_ = true;
    }
}

void Blast::throwIfPossible(ZynBattleData& gadget) const
{
    if (!gadget.getGadgetData() || !gadget.getGadgetData()->throwFlag) return;
    CharacterSkillInfo* skill = user_.skills.mGetThrowSmashSkill();
    if (skill && mGetNearTarget(user_, user_.position()))
        Trigger(user_).queue(*skill, {.at = user_.position(), .targets = {&gadget}}).targetPos =
            gadget.position();
}

// --- The user

void Blast::showOnUser()
{
    const bool isMultiplied = user_.states.hasAny(
        {kBattleState::SmashRangeTimes, kBattleState::SmashRangeTimes2, kBattleState::SmashRangeFactor});
    const std::pair<bool, const char*> looks[] = {
        {deeds_[Deed::Drain], kDrains},
        {deeds_[Deed::Drain], kDrainSound},
        {deeds_[Deed::Heal], kHeals},
        {deeds_[Deed::Heal], kHealSound},
        {deeds_[Deed::WeightUp], kGivesWeight},
        {deeds_[Deed::BlastOff] || deeds_[Deed::ComboReset] || showsKnockBack_, kBlastsOff},
        {deeds_[Deed::Pull], kPulls},
        {deeds_[Deed::DefenceUp], kGivesDefence},
        {deeds_[Deed::AttackUp], kGivesAttack},
        {deeds_[Deed::AttackDown] && !weakeningShown_, kWeakened},
        {shape_.rangeUp, kWidened},
        {isMultiplied, kWidened},
        {statesAddToSmashRange(user_), kWidened},
        {deeds_[Deed::Chain], kSendsOff},
    };
    for (const auto& [isShown, look] : looks)
        if (isShown) showAt(user_, look);
}

void Blast::healByDamage(const SmashSum& own)
{
    if (!own.totaldamagerate || own.healSelf.mul <= 1 || damage_ <= 0) return;
    book(user_, -toInteger(asFloat(damage_) * (own.healSelf.mul - 1)));
    showAt(user_, kHeals);
    showAt(user_, kHealSound);
    deeds_.set(Deed::Heal);
}

void Blast::fillGauge(const BattleSkillData::SmashEffect::GaugeChange& gauge)
{
    const auto gain = [&](float steps) {
        gainPoints(toInteger<int>(steps * SkillPoints::kStep));
        deeds_.set(Deed::GaugeGained);
    };
    const int combo = std::min(battle_.comboCount() + hits_, kMostCounted);
    if (gauge.add >= 1) gain(std::trunc(asFloat(gauge.add)));
    if (gauge.hitAdd > 0 && combo >= 1) gain(gauge.hitAdd * asFloat(combo));
    if (gauge.usesMul && gauge.mul > 1) gain(gauge.mul - 1);
    if (deeds_[Deed::GaugeGained]) showSmashGaugeGain(battle_);
}

void Blast::placeGadgets(const Skills& skills)
{
    for (const auto& skill : unsealedSkills(user_)) {
        const BattleSkillData& data = skill->data();
        if (data.effectType != kEffectType::ReplaceSmashGadgets || !isActiveSmashSkill(user_, skill))
            continue;
        for (int replaced : {toInteger<int>(data.damageRate), data.damageCalcParam})
            if (replaced > 0) mDealSkillGadgetId(battle_, replaced, &user_);
    }
    for (const auto& skill : skills) {
        const Units placed = mSetSkillGadget(user_, *skill, user_.position());
        showAt(user_, kPlacesItems);
        for (ZynBattleData* gadget : placed) {
            showAt(*gadget, kItemAppears);
            throwIfPossible(*gadget);
        }
    }
    deeds_.set(Deed::ItemPlaced);
}

void Blast::showRingAndCount()
{
    const SmashRing look = getSmashRipple(user_) >= 3                         ? SmashRing::Triple
                           : user_.isActiveState(kBattleState::DarkSmashRing) ? SmashRing::Dark
                                                                              : SmashRing::Plain;
    showSmashRing(battle_, centre_, shape_, look);
    if (look == SmashRing::Dark)
        for (kCountType type : {kCountType::Use, kCountType::UseOneByOne})
            user_.states.mDecState(type, kBattleState::DarkSmashRing, true);

    if (hits_ > 0) mAddComboCount(battle_, countsComboDown(&user_) ? -hits_ : hits_);
    battle_.hud.mUpdateComboView(battle_.comboCount());
}

void Blast::fireFirstHitSkills() const
{
    if (user_.isDead() || !user_.isOnField() || situation_.comboCount != 0 || battle_.comboCount() == 0)
        return;
    for (const auto& skill : user_.skills.all())
        if (isActiveSkillAction_FirstAttack(battle_, *skill, true, false)) Trigger(user_).queue(*skill);
}

/// Later rings add to what the first has booked.
void Blast::book(ZynBattleData& unit, int64_t damage, kBattleSPHitType type) const
{
    phase_.mAddAttacked(unit);
    if (situation_.repeat == 1)
        phase_.mSetDamage(unit, damage, type);
    else
        phase_.mSetSubDamage_Target(unit, {.giver = &user_, .damage = damage});
}

void Blast::gainPoints(int points) const
{
    const bool timeStands = mCheckBlockSkillStateHushfallActiveBody(battle_);
    battle_.points.mAddSkillPoint(sCorrectSkillGaugeByState(user_, points, timeStands, true),
                                  phase_.mGetAttackData());
}

} // namespace

void mPopSmash_Single(ZynBattleData& user, CharacterSkillInfo& skill,
                      const BattleSkillData::SmashCondition& situation, const SmashShapeInfo& shape)
{
    Blast(user, skill, situation, shape).go();
}

} // namespace Zyn
