// Booking hits and heals, and what they bring along.

#include "battle/unit/UnitDamage.h"

#include "battle/Battle.h"
#include "battle/BattleLog.h"
#include "battle/damage/CalcDamage.h"
#include "battle/field/Field.h"
#include "battle/field/FieldQueries.h"
#include "battle/field/Geometry.h"
#include "battle/flow/Flow.h"
#include "battle/modes/Constraints.h"
#include "battle/play/PopContactEvent.h"
#include "battle/play/SharedSkills.h"
#include "battle/play/SkillQueue.h"
#include "battle/store/BattleGlobals.h"
#include "battle/store/BattleRandom.h"
#include "battle/store/TutorialMode.h"
#include "battle/unit/SkillQueries.h"
#include "battle/unit/StateQueries.h"
#include "battle/unit/UnitArea.h"
#include "battle/unit/UnitMotion.h"
#include "battle/unit/UnitSkills.h"
#include "battle/view/Effects.h"
#include "battle/view/Stage.h"
#include "battle/view/UnitView.h"
#include "engine/action/actions.h"
#include "game/ui/label/KemoLabelTTF.h"

#include <algorithm>

using namespace engine;

void DamageStackData::mSetStackData(const DamageInfo& hit)
{
    damage = hit.damage;
    attacker = hit.attacker;
    skill = hit.skill ? hit.skill->copy() : nullptr;
    isCritical = hit.isCritical;
    spHitType = hit.spHitType;

    dropRate = 0;
    if (!attacker) return;
    const auto add = [&](const Zyn::Skills& skills) {
        for (const auto& boost : skills)
            if (boost->works() && boost->data().effectType == kEffectType::DropBoost)
                dropRate += boost->data().damageRate;
    };
    add(attacker->skills.all());
    if (attacker->getSide() == kBattleSideId::Own) add(attacker->battle().shared.leaderSkills);
}

namespace Zyn {
namespace {

constexpr float kNumberSeconds = 1.3333334f;
constexpr int kNumberZ = 7;
constexpr float kNumberSpacing = 38;
constexpr float kRepeatedHitSpacing = 20;

/// When an entry of a skill's states applies.
enum kStateEntryKind { kEntryAlways = 0, kEntryOnKill = 1, kEntryDrawnOnKill = 2, kEntryDrawn = 3 };

kEffectType effectOf(const CharacterSkillInfo* skill)
{
    return skill ? skill->data().effectType : kEffectType::None;
}

bool statesBlockHealing(const ZynBattleData& unit)
{
    return unit.states.hasAny({kBattleState::NeverHealed, kBattleState::NeverHealed2}) ||
           (unit.isActiveState(kBattleState::NoHealing) &&
            !unit.isActiveState(kBattleState::HealingAllowed) &&
            !mCheckBlockSkillStateHushfallActiveBody(unit.battle()));
}

bool questBlocksHealing(const ZynBattleData& unit, kBattleSPHitType type)
{
    return type != kBattleSPHitType::NeutralUnblocked && !unit.isActiveState(kBattleState::HealingAllowed) &&
           unit.battle().constraints.mCheckActiveConstraintData(kBattleConstraint::NoHealing, &unit);
}

/// The colour of a hit's number.
kRelation shownRelation(const DamageInfo& hit, const ZynBattleData& target, bool silent)
{
    using enum kBattleSPHitType;
    if (hit.spHitType == Strong) return kRelation::Strong;
    const ZynBattleData* attacker = hit.attacker;
    if (isOneOf(hit.spHitType, {Neutral, NeutralUnblocked}) || silent || !attacker ||
        attacker->getSide() != kBattleSideId::Own)
        return kRelation::Neutral;

    constexpr kBattleState kLastingOpenings[] = {kBattleState::OpenToAllElements,
                                                 kBattleState::OpenToAllElements2};
    kRelation relation = effectOf(hit.skill) == kEffectType::UnboostedDefendedDamage
                             ? kRelation::Neutral
                             : getElementRelation(attacker, &target);
    relation = relationAgainstStates(relation, attacker, target, kLastingOpenings);
    const bool turned =
        attacker->isActiveState(kBattleState::AlwaysStrong) ||
        (relation == kRelation::Weak && attacker->isActiveState(kBattleState::WeakCountsAsStrong));
    return turned ? kRelation::Strong : relation;
}

int selectRandomSelectedState(int candidates)
{
    return candidates > 0 ? getRandom(0, candidates - 1) : 0;
}

int fallenFriends(const ZynBattleData& unit)
{
    int fallen = 0;
    for (const ZynBattleData& other : unit.battle().field.withoutWalls())
        fallen += !other.isGadget() && other.getSide() == unit.getSide() && other.isBeaten();
    return fallen;
}

int turnsLeft(const ZynBattleData& unit, kBattleState id)
{
    const StateData* state = unit.states.mGetActiveState(id);
    return state ? state->mGetTurnMax() : 0;
}

/// The turns with which a state comes onto the unit; nothing when it would have none. For some they are uses,
/// bought with a value of the unit or of its team.
std::optional<int> turnsOnGrant(kBattleState state, const StateData::Source& source,
                                const ZynBattleData& unit)
{
    const auto ifAny = [](int turns) { return turns >= 1 ? std::optional(turns) : std::nullopt; };
    const auto usesFor = [&](int value) {
        return source.power != 0 ? ifAny(toInteger<int>(static_cast<float>(value) / source.power))
                                 : std::nullopt;
    };
    switch (state) {
    case kBattleState::ChaseDamageCut:
    case kBattleState::ChaseAttackUp:
    case kBattleState::ChaseDoubleSmash:
    case kBattleState::ChaseNeverCountered:
    case kBattleState::ChaseNotCountered:
    case kBattleState::ChaseNoCommand:
        return ifAny(source.turns * (source.giver ? source.giver->mChaseTargetCount : 0));
    case kBattleState::ClonesOfTheFallen: return ifAny(fallenFriends(unit) + turnsLeft(unit, state));
    case kBattleState::FreeCommandsForCharm: return usesFor(unit.card().remainingCharm);
    case kBattleState::FreeCommandsForSpentCharm:
        return source.power > 0 ? usesFor(unit.card().charm - unit.card().remainingCharm) : source.turns;
    case kBattleState::FreeCommandsStacking: return source.turns + turnsLeft(unit, state);
    case kBattleState::FreeCommandsForCost:
        return ifAny(
            quotient(DungeonData::sharedData().getDeckData().totalCost, toInteger<int>(source.power)));
    case kBattleState::FreeCommandsForChips:
        if (unit.mIsSupporter) return std::nullopt;
        return unit.mUnitData ? ifAny(unit.mGetUsedSoulChipNum()) : source.turns;
    default: return source.turns;
    }
}

void giveState(ZynBattleData& unit, const BattleSkillState& entry, const DamageInfo& hit)
{
    auto source = StateData::Source::of(entry, hit.attacker);
    source.power = getStateParam(unit, entry, &hit);
    source.skill = hit.skill;
    const std::optional<int> turns = turnsOnGrant(entry.addStateId, source, unit);
    if (!turns) return;
    source.turns = *turns;
    unit.states.receive(StateData(entry.addStateId, source), entry);
}

kChangeDirectionType turningOf(const BattleSkillData& skill, const ZynBattleData* attacker)
{
    if (attacker && skill.changeDirection) return kChangeDirectionType::TowardsOther;
    if (skill.randomDirection) return kChangeDirectionType::AtRandom;
    if (skill.changeDirectionWeakMine) return kChangeDirectionType::AwayFromNearest;
    return static_cast<kChangeDirectionType>(skill.changeDirectionType);
}

bool answersHeal(const BattleSkillData& skill, const ZynBattleData& unit, int64_t heal)
{
    const int64_t full = unit.mGetMaxHp();
    const auto percent = [&](int64_t hp) { return percentOf(hp, full); };
    const int limit = skill.actionTypeParam;
    switch (skill.actionType) {
    case kActionType::Healed: return true;
    case kActionType::HealedToAtLeast:
        return heal > 0 && full != 0 && percent(unit.mGetCurrentHp() + heal) >= limit;
    case kActionType::HealedAcross: {
        const int64_t before = std::min(unit.damage.mGetDamageInCurrentHp(), full);
        return full != 0 && percent(before) < limit && percent(before + heal) >= limit;
    }
    default: return false;
    }
}

template <class Real>
Real shareOfFull(int64_t hp, int64_t full, Real whole = 1)
{
    return hp < 0 ? 0 : hp >= full ? whole : whole * static_cast<Real>(hp) / static_cast<Real>(full);
}

constexpr int kShapeByAttack = 5, kShapeByHp = 6;

float gadgetSize(const BattleGadgetData& gadget, int shapeType, int64_t value)
{
    if (gadget.shapeType != shapeType || gadget.shapeTypeParam == 0) return 0;
    return gadget.h * (static_cast<float>(value) / gadget.shapeTypeParam);
}

} // namespace

// --- As the attacker

int64_t UnitDamage::calcDamage(const CharacterSkillInfo* skill, ZynBattleData* target,
                               CalcDamageOption& option) const
{
    const int64_t damage = CalcDamage(unit_.battle(), &unit_, target, skill).mCalcAttackDamage(option);
    return damage > 0 && checkDamageReversal(unit_, target, true) ? -damage : damage;
}

bool UnitDamage::mCheckCriticalAttack(const CharacterSkillInfo* skill, const ZynBattleData*) const
{
    if (isOneOf(effectOf(skill), kHarmlessEffects)) return false;
    const int roll = getRandom(0, 99);
    const int chance = toInteger<int>(unit_.states.power(kBattleState::CriticalChance));
    return roll < toInteger<int>(chance + unit_.states.power(kBattleState::CriticalChanceChange));
}

kBattleSPHitType UnitDamage::mCheckSPHitType(const CharacterSkillInfo* skill, bool cannotMiss,
                                             const ZynBattleData* target) const
{
    const BattleGadgetData* gadget = target ? target->getGadgetData() : nullptr;
    if (skill && skill->data().gadgetBreak && gadget && !gadget->notBreakFlag)
        return kBattleSPHitType::GadgetBreak;
    if (!skill && !cannotMiss && unit_.isActiveState(kBattleState::Misses)) return kBattleSPHitType::Miss;
    return target && target->isActiveState(kBattleState::Untouchable) ? kBattleSPHitType::Void
                                                                      : kBattleSPHitType::Normal;
}

// --- Booking

void UnitDamage::dealDamage(const DamageInfo& hit, const States& extraStates, bool showsNumber, bool silent)
{
    const bool indestructible = checkIndestructibleState(false);
    int64_t damage = indestructible ? 0
                                    : areaSkillCutDamage(hit.attacker, hit.damage,
                                                         hit.skill ? &hit.skill->data() : nullptr);
    if (damage < 0 && (statesBlockHealing(unit_) || questBlocksHealing(unit_, hit.spHitType))) damage = 0;

    const int64_t damageBefore = unit_.mTotalDamage;
    if (damage != 0) {
        if (globals().isTutorial()) damage = mSetDamageZeroForTutorial(damage, hit.skill);
        book(hit, damage);
        if (damage > 0) unit_.states.dealDamageCheckState(true);
        if (mGuardAction > 0 && --mGuardAction == 0) mClearGuardAction();
    } else if (indestructible) {
        unit_.states.dealDamageCheckState(true);
    }
    unit_.view.refreshHpBar();

    if (showsNumber && checkEnableDrawDamage() && (!hit.skill || hit.skill->data().damageView))
        showNumber(hit, damage, silent);
    if (!silent) dealDamage_State(damageBefore, hit, extraStates);
}

void UnitDamage::healHp(const DamageInfo& heal, const States& extraStates, bool showsNumber,
                        bool ignoresBlocks, bool showsZero)
{
    int64_t amount = heal.damage;
    if (amount > 0 && !ignoresBlocks && statesBlockHealing(unit_)) amount = 0;
    if (checkIndestructibleState(false) || questBlocksHealing(unit_, heal.spHitType)) amount = 0;

    Battle& battle = unit_.battle();
    // In these steps the flow plays what is queued.
    if (registHealingLinkSkill(amount, unit_.skills.all()) &&
        !battle.flow.isIn({kStepTurnStart, kStepBattle, kStepActionEnd, kStepTurnEnd, kStepContinueSkill}))
        PopContactEvent(battle);

    const int64_t damageBefore = unit_.mTotalDamage;
    book(heal, -amount);
    unit_.view.refreshHpBar();
    if (showsNumber && checkEnableDrawDamage())
        addNumber(gCreateDamageLayer(-amount, kRelation::Neutral, showsZero), 0, kNumberSpacing);
    dealDamage_State(damageBefore, heal, extraStates);
}

void UnitDamage::book(const DamageInfo& hit, int64_t damage)
{
    // Data files can name amounts whose sum would turn round. Fatal damage must outweigh any healing.
    constexpr int64_t kMostHealing = 1'000'000'000'000, kMostDamage = 1'000 * kMostHealing;
    damage = std::clamp(damage, -kMostHealing, kMostDamage);

    DamageStackData& entry = mDamageStack.emplace_back();
    entry.mSetStackData(hit);
    entry.damage = damage;
    mAddTotalDamage(damage);

    if (damage > 0) unit_.battle().log.note("hit", unit_, "by", hit.attacker, damage);
    if (damage < 0) unit_.battle().log.note("heal", unit_, -damage);
}

void UnitDamage::dealDamage_State(int64_t damageBefore, const DamageInfo& hit, const States& extraStates)
{
    for (const StateData& state : extraStates)
        unit_.states.mSetBoostState(state);
    if (!hit.skill) return;

    // A state may end the skill that gives it.
    const Ref<CharacterSkillInfo> held = hit.skill;
    const BattleSkillData& skill = held->data();
    const int64_t left = unit_.mGetCurrentHp() - damageBefore;
    const bool kills = left > 0 && left - hit.damage <= 0;
    const auto isDrawn = [&](const BattleSkillState& entry) {
        return entry.addStateActionType == kEntryDrawn ||
               (entry.addStateActionType == kEntryDrawnOnKill && kills);
    };

    const int chosen =
        selectRandomSelectedState(static_cast<int>(std::ranges::count_if(skill.addStateList, isDrawn)));
    int candidate = 0;
    for (const BattleSkillState& entry : skill.addStateList) {
        const bool needsKill = isOneOf(entry.addStateActionType, {kEntryOnKill, kEntryDrawnOnKill});
        if (isDrawn(entry) ? candidate++ == chosen : kills || !needsKill) giveState(unit_, entry, hit);
    }

    unit_.motion.changeDirection(hit.attacker, turningOf(skill, hit.attacker));
    if (!skill.cancelStandbySkill) return;
    unit_.skills.advanceAiSequence();
    unit_.skills.mUseEnemySkillAction = false;
    unit_.node().removeChild(UnitTag::kEnemySkillStart);
    unit_.node().removeChild(UnitTag::kEnemySkillReady);
}

void UnitDamage::dealFatalDamage()
{
    const int64_t healingDue = std::max<int64_t>(-unit_.mTotalDamage, 0);
    dealDamage({.damage = unit_.mGetCurrentHp() + healingDue}, {}, false);
}

void UnitDamage::mSetCoverDamage(ZynBattleData* attacker, CharacterSkillInfo* skill, int64_t damage)
{
    dealDamage({.damage = damage, .attacker = attacker, .skill = skill}, {}, true);
    unit_.view.refreshHpBar();
}

void UnitDamage::mAddTotalDamage(int64_t damage)
{
    if (unit_.isActiveState(kBattleState::TakesNoDamage)) return;
    unit_.mTotalDamage += damage;
    mDamagedThisAction = true;
    mPositiveDamageThisAction |= damage > 0;
}

int64_t UnitDamage::areaSkillCutDamage(const ZynBattleData* attacker, int64_t damage,
                                       const BattleSkillData* skill) const
{
    if (!attacker || attacker == &unit_ || damage <= 0) return damage;
    const bool sacrifices = skill && attacker->getSide() == unit_.getSide() &&
                            isOneOf(skill->effectType, {kEffectType::SetHp, kEffectType::SetHp2}) &&
                            skill->damageCalc == kDamageCalc::TargetMaxHpUncounted && skill->damageRate == 0;
    if (attacker->isGadget()) attacker = attacker->mGadgetOwner;
    const AreaStateData* weakness =
        attacker && !sacrifices ? attacker->area.mGetActiveAreaState(kAreaState::AttackDown) : nullptr;
    if (!weakness) return damage;
    return std::max<int64_t>(1, toInteger(static_cast<double>(damage) * weakness->mGetTotalPower()));
}

int64_t UnitDamage::mSetDamageZeroForTutorial(int64_t damage, const CharacterSkillInfo* skill) const
{
    if (unit_.isGadget() || !isSparedByLesson(skill)) return damage;
    while (damage > 0 && unit_.mTotalDamage + damage >= unit_.mGetCurrentHp())
        damage /= 2;
    return damage;
}

bool UnitDamage::isSparedByLesson(const CharacterSkillInfo* skill) const
{
    const int action = unit_.battle().turn.mActionNumber;
    const Units& enemies = unit_.battle().field.sEnemyUnitsOnField;
    switch (globals().sTutorialMode) {
    case kTutorialFling:
    case kTutorialSmash: return action == 1;
    case kTutorialBoss:
        // The boss strikes first, and falls last. The guide waits for the player's second launch to beat
        // somebody, and explains what comes of it before the next one falls.
        if (action <= 2 || (unit_.mIsBoss && enemies.size() > 1)) return true;
        return action == 3 && std::ranges::any_of(enemies, &ZynBattleData::isDead);
    case kTutorialSkill: return action == 1 && (!skill || isActiveSmashSkill(unit_, skill));
    default: return false;
    }
}

bool UnitDamage::registHealingLinkSkill(int64_t heal, const Skills& skills)
{
    bool started = false;
    for (const auto& skill : skills) {
        if (isOneOf(skill->data().timeType, {TimeType::kUses, TimeType::kUsesDespiteGadgets}) &&
            skill->useCounter <= 0)
            continue;
        if (answersHeal(skill->data(), unit_, heal)) {
            unit_.battle().queue.addSkillEffectPhaseStack(&unit_, &unit_, skill, {});
            started = true;
        }
        started |= registHealingLinkSkill(heal, skill->linked);
    }
    return started;
}

// --- Floating numbers

bool UnitDamage::checkEnableDrawDamage() const
{
    return !unit_.states.hasAny({kBattleState::Indestructible, kBattleState::FallsAtTurnStart,
                                 kBattleState::FallsWhenAlone, kBattleState::FallsAtActionEnd});
}

void UnitDamage::showNumber(const DamageInfo& hit, int64_t damage, bool silent)
{
    const float extraHeight = hit.skill ? hit.skill->data().damageViewOffset : 0;
    if (hit.spHitType == kBattleSPHitType::Miss) {
        const auto label = KemoLabelTTF::create("Miss", "TT_NewCezanne-M", 24);
        label->setPosition(unit_.position() + Point{0, extraHeight + viewOffset_});
        label->run(sequence({delay(kNumberSeconds), removeSelf()}));
        unit_.battle().stage.mainLayer().addChild(label);
        viewOffset_ += kNumberSpacing;
    } else if (hit.spHitType != kBattleSPHitType::Void) {
        const bool repeats =
            hit.skill && isOneOf(hit.skill->data().actionType,
                                 {kActionType::AdditionRepeated, kActionType::AdditionToCommandRepeated});
        const float spacing = repeats ? kRepeatedHitSpacing : kNumberSpacing;
        addNumber(gCreateDamageLayer(damage, shownRelation(hit, unit_, silent), false), extraHeight,
                  silent ? 0 : spacing);
    }
}

void UnitDamage::addNumber(const Ref<Node>& number, float extraHeight, float spacing)
{
    if (!number) return;
    DamageValueOffset(*number, unit_.position() + Point{0, extraHeight + viewOffset_});
    viewOffset_ += spacing;
    number->run(sequence({delay(kNumberSeconds), removeSelf()}));
    unit_.battle().stage.mainLayer().addChild(number, kNumberZ, kDamageNumberTag);
}

void UnitDamage::DamageValueOffset(Node& number, Point position) const
{
    constexpr int kMostSteps = 5;
    constexpr float kTooNear = 5, kStep = 20;
    const auto isTaken = [&] {
        for (const Node* other : unit_.battle().stage.mainLayer().children())
            if (other->tag() == kDamageNumberTag &&
                gGetSimpleDistance(other->position(), position) <= kTooNear)
                return true;
        return false;
    };
    for (int step = 0; step < kMostSteps && isTaken(); ++step)
        position.y += kStep;
    number.setPosition(position);
}

// --- What is booked

bool UnitDamage::mFindDamageStack(const ZynBattleData* attacker) const
{
    return attacker &&
           std::ranges::any_of(mDamageStack, [&](const auto& hit) { return hit.attacker == attacker; });
}

bool UnitDamage::mFindNormalDamageStack(const ZynBattleData* attacker) const
{
    return attacker && std::ranges::any_of(mDamageStack, [&](const auto& hit) {
               return hit.attacker == attacker && !hit.skill;
           });
}

bool UnitDamage::mFindDamageStackSkillID(int skillId) const
{
    return std::ranges::any_of(mDamageStack, [&](const auto& hit) {
        return hit.skill && hit.skill->data().battleSkillId == skillId;
    });
}

int32_t UnitDamage::mFindDamageStackSkillIDDamage(int skillId) const
{
    int64_t sum = 0;
    for (const DamageStackData& hit : mDamageStack)
        if (hit.skill && hit.skill->data().battleSkillId == skillId) sum += hit.damage;
    return toInteger<int32_t>(static_cast<double>(sum));
}

bool UnitDamage::isActionKilled() const
{
    return unit_.isDead();
}

void UnitDamage::setActionKillCountActionEnd(ZynBattleData* attacker) const
{
    if (attacker && isActionKilled()) countUp(attacker->damage.kills.actionEnd);
}

int64_t UnitDamage::mGetDamageInCurrentHp() const
{
    return unit_.mGetCurrentHp() - unit_.mTotalDamage;
}

double UnitDamage::mGetDamageInCurrentHpRate() const
{
    return shareOfFull<double>(mGetDamageInCurrentHp(), unit_.mGetMaxHp());
}

double UnitDamage::hpPercentLeft() const
{
    return shareOfFull<double>(mGetDamageInCurrentHp(), unit_.mGetMaxHp(), 100);
}

float UnitDamage::mCheckDamageInHpRate(int64_t damage) const
{
    return shareOfFull<float>(unit_.mGetCurrentHp() - damage, unit_.mGetMaxHp());
}

// --- Guard and counts

void UnitDamage::mSetGuardAction()
{
    mGuardAction = mGuardActionValue;
    Node& node = unit_.node();
    if (!node.child(UnitTag::kGuard))
        playAndStay(node, "zyn_effect_guard_0001_anime_1.ssd",
                    {.at = centreOf(node), .z = 9, .tag = UnitTag::kGuard});
}

void UnitDamage::mClearGuardAction()
{
    mGuardAction = 0;
    unit_.node().removeChild(UnitTag::kGuard);
}

void UnitDamage::mAddContactCount(kBattleSideId otherSide)
{
    if (otherSide != kBattleSideId::None)
        countUp(otherSide == unit_.getSide() ? mContactCountFriend : mContactCountEnemy);
}

void UnitDamage::mClearRevengeTarget(const ZynBattleData* unit)
{
    if (mRevengeTarget == unit) mRevengeTarget = nullptr;
}

// --- Gadgets that grow with their owner

float mGetGadgetAtkSize(const ZynBattleData* owner, const BattleGadgetData& gadget)
{
    return owner ? gadgetSize(gadget, kShapeByAttack, owner->mGetAttack()) : 0;
}

float mGetGadgetAtkSizeRate(const ZynBattleData* owner, const BattleGadgetData& gadget)
{
    return gadget.w != 0 ? mGetGadgetAtkSize(owner, gadget) / gadget.w : 0;
}

float mGetGadgetHpSize(const ZynBattleData* owner, const BattleGadgetData& gadget)
{
    return owner ? gadgetSize(gadget, kShapeByHp, owner->mGetMaxHp()) : 0;
}

float mGetGadgetHpSizeRate(const ZynBattleData* owner, const BattleGadgetData& gadget)
{
    return gadget.w != 0 ? mGetGadgetHpSize(owner, gadget) / gadget.w : 0;
}

} // namespace Zyn
