#include "battle/play/Boost.h"

#include "battle/Battle.h"
#include "battle/field/Field.h"
#include "battle/field/FieldQueries.h"
#include "battle/field/Geometry.h"
#include "battle/field/Ranges.h"
#include "battle/field/Targets.h"
#include "battle/field/Teleports.h"
#include "battle/play/ContactRules.h"
#include "battle/play/SkillEffectPhaseData.h"
#include "battle/play/SkillQueue.h"
#include "battle/triggers/Trigger.h"
#include "battle/unit/SkillQueries.h"
#include "battle/unit/StateQueries.h"
#include "battle/unit/UnitDamage.h"
#include "battle/unit/UnitMotion.h"
#include "battle/unit/UnitSkills.h"
#include "battle/view/Stage.h"
#include "battle/view/UnitView.h"
#include "engine/action/actions.h"

#include <algorithm>

using namespace engine;

namespace Zyn {
namespace {

using Boost = BattleSkillDamageBoost;

/// When a boost condition holds: its `actionType`.
enum class kBoostTest {
    Colour = 1,
    Vampire = 4,
    LumenUser = 5,
    Harrowgate = 6,
    Bellamont = 7,
    ObelithMen = 8,
    Ripple = 10,
    FromCombo = 11,
    UpToCombo = 12,
    Night = 13,
    Near = 14,
    HitByBlow = 15,
    WeakPointInArea = 16,
    TargetsAtLeast = 17,
    HpBelow = 18,
    Opponent = 19,
    Friend = 20,
};

/// Whom it collects: its `areaType`.
enum kCollect {
    kAllGadgets = 0,
    kGadgetsAroundUser = 1,
    kUser = 2,
    kTarget = 3,
    kGadgetsAroundTarget = 4,
    kNearestGadgets = 5
};
/// What becomes of them: its `useType`.
enum kUse { kUsedUp = 1, kOnlyShown = 2, kHealedBySkill = 3 };

// --- Whether a condition holds

bool weakPointLiesInArea(const BattleAttackAreaData& area, const ZynBattleData& user,
                         const ZynBattleData& target)
{
    const std::optional<WeakPoint> weak = mGetNowWeakPos(target);
    if (!weak) return false;
    const Point centre = user.body().viewPosition();
    const float w = area.areaTypeW, h = area.areaTypeH;
    const auto within = [&](float radius) {
        return ZynAi_Func::OnWeakPointAroundRange(centre, weak->position, weak->scale, radius);
    };
    switch (area.areaType) {
    case kAreaType::Circle:
    case kAreaType::MineCircle:
    case kAreaType::DarkMineCircle:
    case kAreaType::HeartCircle: return within(w);
    case kAreaType::SmashRange: return within(std::max(mGetSmashRange(target, {}).radius, 0.0f));
    case kAreaType::CircleByMaxHp: return within(getRadiusAreaAroundHpChangeSize(&user, h, w));
    case kAreaType::Rectangle:
        return ZynAi_Func::OnWeakPointSquareRange(centre, weak->position, weak->scale, {w, h},
                                                  static_cast<float>(area.rot) / kDegreesPerRadian);
    case kAreaType::BandAhead:
        return ZynAi_Func::OnWeakPointSquareTraceRotRange(centre, weak->position, weak->scale, w, h,
                                                          user.view.getRotAttackAreaRot());
    default: return false;
    }
}

bool holdsForTarget(const Boost& boost, const CharacterSkillInfo& skill, const ZynBattleData& user,
                    const ZynBattleData& target)
{
    const int param = boost.actionTypeParam;
    const auto isOf = [&](kCharacterCategory category) {
        return gCheckCharacterCategory(numberOf(category), &target);
    };
    const bool haveSides = user.getSide() != kBattleSideId::None && target.getSide() != kBattleSideId::None;
    using enum kBoostTest;
    switch (kBoostTest{boost.actionType}) {
    case Colour: return mCheckColor(target, param);
    case Vampire: return isOf(kCharacterCategory::Vampire);
    case LumenUser: return isOf(kCharacterCategory::LumenUser);
    case Harrowgate: return isOf(kCharacterCategory::Harrowgate);
    case Bellamont: return isOf(kCharacterCategory::Bellamont);
    case ObelithMen: return isOf(kCharacterCategory::ObelithMen);
    case Ripple: return isOf(kCharacterCategory::Ripple);
    case Night: return isOf(kCharacterCategory::Night);
    case Near: return mOnSkillRange(user.body(), target.body(), static_cast<float>(param));
    case HitByBlow: return std::ranges::count(user.battle().action.plainHitUnits, &target) > 0;
    case WeakPointInArea: return weakPointLiesInArea(skill.data().attackArea, user, target);
    case HpBelow: return quotient(100 * target.damage.mGetDamageInCurrentHp(), target.mGetMaxHp()) < param;
    case Opponent: return haveSides && user.getSide() != target.getSide();
    case Friend: return haveSides && user.getSide() == target.getSide();
    default: return false;
    }
}

bool holds(const Boost& boost, const CharacterSkillInfo& skill, ZynBattleData* user,
           const ZynBattleData* target, int combo)
{
    const int param = boost.actionTypeParam;
    switch (kBoostTest{boost.actionType}) {
    case kBoostTest::FromCombo: return combo >= param;
    case kBoostTest::UpToCombo: return combo <= param;
    case kBoostTest::TargetsAtLeast:
        return user &&
               std::ssize(mGetTargetList(user->battle(), user, skill, user->body().viewPosition())) >= param;
    default: return user && target && holdsForTarget(boost, skill, *user, *target);
    }
}

// --- Gadgets that a condition collects

Units collectedGadgets(const Boost& boost, const ZynBattleData& user, const ZynBattleData* target,
                       std::span<const SkillGadgetList_Nearest> nearest)
{
    const auto radius = static_cast<float>(boost.areaTypeParam);
    switch (boost.areaType) {
    case kAllGadgets: return mGetGadgetAll(user.battle(), {kCategory::LaunchedCopy});
    case kGadgetsAroundUser: return mGetGadgetTotalNum_Circle(user, radius, {kCategory::LaunchedCopy});
    case kGadgetsAroundTarget: return target ? mGetGadgetTotalNum_Circle(*target, radius) : Units();
    case kNearestGadgets: {
        const auto list = std::ranges::find(nearest, target, &SkillGadgetList_Nearest::target);
        return list != nearest.end() ? list->gadgets : Units();
    }
    default: return {};
    }
}

void useUp(ZynBattleData& gadget, CharacterSkillInfo& skill, const ZynBattleData* target, int frames)
{
    constexpr float kFlightSeconds = 0.3f;
    SkillQueue& queue = gadget.battle().queue;
    queue.mRemoveAttackStack(gadget);
    const Point goal = target ? target->body().viewPosition() : gadget.position();
    gadget.node().run(sequence({delay(seconds(frames)), fadeOut(0), moveTo(kFlightSeconds, goal)}));
    queue.phase.mAddCostData(gadget, &skill, true, false);
    queue.phase.mSetWaitTime(seconds(frames) + kFlightSeconds);
}

// --- What a condition that holds books

/// The further damage of one condition on one unit; below 0 a heal.
class SubDamage {
public:
    SubDamage(const Boost& boost, const CharacterSkillInfo& skill, ZynBattleData& user, ZynBattleData& victim,
              int64_t hitDamage, int combo)
        : boost_(boost), user_(user), victim_(victim), hitDamage_(hitDamage), combo_(combo),
          calc_(user.battle(), &user, &victim, &skill), correction_(Correction::of(boost))
    {
        correction_.rateMax = 0;
        correction_.stayTurns = mGetSkillStayTurnNum(&skill, &user);
    }

    std::optional<int64_t> amount()
    {
        switch (kBoostEffect{boost_.effectType}) {
        case kBoostEffect::Damage: return corrected(damageBase());
        case kBoostEffect::Heal: return -corrected(healBase());
        case kBoostEffect::ActionCount: return 0;
        case kBoostEffect::CancelDamage: return -(healBase() + victim_.mTotalDamage);
        default: return std::nullopt;
        }
    }

private:
    int64_t healBase() const
    {
        if (boost_.damageCalc == kDamageCalc::OwnMaxHp) return user_.mGetMaxHp();
        return boost_.damageCalc == kDamageCalc::TeamHp ? calc_.mGetAttackSideAllHp() : hitDamage_;
    }

    /// Those that go by the victim's hit points also change the power.
    int64_t damageBase()
    {
        const int64_t left = victim_.damage.mGetDamageInCurrentHp();
        switch (boost_.damageCalc) {
        case kDamageCalc::OwnHp: return user_.mGetCurrentHp();
        case kDamageCalc::OwnHpUnlessIndestructible:
            return user_.isActiveState(kBattleState::Indestructible) ? 0 : user_.mGetCurrentHp();
        case kDamageCalc::OwnHpLeft:
            return user_.isGadget() ? hitDamage_
                                    : std::min(std::max<int64_t>(user_.damage.mGetDamageInCurrentHp(), 0),
                                               user_.mGetMaxHp());
        case kDamageCalc::NotedHp: return user_.battle().wave.notedHp;
        case kDamageCalc::RandomTargetHpLeft:
            correction_.rate = drawRate(correction_.rate, static_cast<float>(boost_.powermax));
            [[fallthrough]];
        case kDamageCalc::TargetHpLeft:
            correction_.rate *= static_cast<float>(calc_.mGetReduceTargetHPDamageRate());
            return boost_.damageCalc == kDamageCalc::RandomTargetHpLeft ? std::max<int64_t>(left, 0) : left;
        default: return healBase();
        }
    }

    int64_t corrected(int64_t base) const
    {
        DamageBoostCorrect change;
        calc_.mGetDamageCalcCorrectPower(correction_, combo_, change);
        const int64_t raised = toInteger(static_cast<double>(base) * (change.add + 1));
        return toInteger(static_cast<double>(raised) * change.rate) + change.flat;
    }

    const Boost& boost_;
    ZynBattleData& user_;
    ZynBattleData& victim_;
    const int64_t hitDamage_;
    const int combo_;
    const CalcDamage calc_;
    Correction correction_;
};

void bookBoost(const Boost& boost, CharacterSkillInfo& skill, ZynBattleData& user, const Units& victims,
               int64_t damage, int combo)
{
    SkillEffectPhaseData& phase = user.battle().queue.phase;
    for (ZynBattleData* victim : victims) {
        const std::optional<int64_t> amount = SubDamage(boost, skill, user, *victim, damage, combo).amount();
        if (!amount) continue;
        const SkillEffectPhaseData::SubDamageData sub{
            .giver = &user,
            .damage = *amount,
            .addActionCountType = kAddActionCountType{boost.addActionCountType},
            .addActionCount = boost.addActionCount,
            .asOwnSkill =
                kBoostEffect{boost.effectType} == kBoostEffect::Heal && boost.useType == kHealedBySkill};
        if (victim == phase.mGetAttackData())
            phase.mSetSubDamage_Attack(sub);
        else
            phase.mSetSubDamage_Target(*victim, sub);
    }

    const DamageInfo hit{.damage = damage, .attacker = &user};
    for (const ZynBattleData* victim : victims) {
        for (const BattleSkillState& entry : boost.stateList) {
            auto source = StateData::Source::of(entry, &user);
            source.power = getStateParam(*victim, entry, &hit);
            source.skill = &skill;
            phase.mSetState(*victim, StateData(entry.addStateId, source));
        }
    }
}

// --- Cover

bool mCheckCoverSkillSub(const ZynBattleData& defender, const ZynBattleData& cover,
                         const CharacterSkillInfo& skill, int64_t damage, kEffectType effect)
{
    const BattleSkillData& data = skill.data();
    if (!skill.active || data.effectType != effect || cover.getSide() != defender.getSide() ||
        defender.isGadget())
        return false;
    if (data.actionType == kActionType::CoverInState &&
        !cover.isActiveState(kBattleState{data.actionTypeParam}))
        return false;

    const auto isNear = [&] {
        return mOnSkillRange(cover.body(), defender.body(), data.attackArea.areaTypeW);
    };
    switch (data.attackArea.areaType) {
    case kAreaType::Everywhere: return true;
    case kAreaType::Circle:
    case kAreaType::CircleWithRing: return isNear();
    case kAreaType::KilledFriends: return defender.damage.mGetDamageInCurrentHp() <= damage && isNear();
    default: return false;
    }
}

CharacterSkillInfo* coveringSkill(const ZynBattleData& defender, const ZynBattleData& cover, int64_t damage,
                                  kEffectType effect)
{
    for (const auto& skill : cover.skills.all()) {
        if (!skill->active) continue;
        if (mCheckCoverSkillSub(defender, cover, *skill, damage, effect)) return skill;
        for (const auto& linked : skill->linked)
            if (mCheckCoverSkillSub(defender, cover, *linked, damage, effect)) return linked;
    }
    return nullptr;
}

void mCheckCoverInvocationSkill(ZynBattleData& cover)
{
    ++cover.mCoverCount;
    // By the record's own rolls. The cover may be its next target, and needs them for its defence.
    Trigger trigger(cover);
    const bool ignoresSeals = mCheckBlockSkillStateHushfallActiveBody(cover.battle());
    // A linked skill goes by whether its parent needs a target.
    const auto fire = [&](CharacterSkillInfo& skill, bool needsNoTarget) {
        if (!skill.mCheckSuccess() || skill.mSealCheck(ignoresSeals) ||
            skill.data().actionType != kActionType::AfterCover)
            return;
        trigger.findsTarget(skill);
        if (!trigger.found.empty() || needsNoTarget) trigger.queue(skill);
    };
    for (const auto& skill : cover.skills.all()) {
        if (!skill->active) continue;
        fire(*skill, skill->data().noTarget);
        for (const auto& linked : skill->linked)
            fire(*linked, skill->data().noTarget);
    }
}

void mCoverSkillStart(ZynBattleData& cover, ZynBattleData& defender, CharacterSkillInfo& skill)
{
    Battle& battle = cover.battle();
    SkillEffectPhaseData& phase = battle.queue.phase;
    phase.mSetCoverCharacter(defender, cover, skill);

    const EffectParam param{.attacker = &cover,
                            .target = &defender,
                            .attackPos = cover.body().viewPosition(),
                            .targetPos = defender.body().viewPosition()};
    int frame = 0;
    for (const BattleSSData& record : skill.data().attackEffects) {
        GXSSPlayerKemo& effect = gCreateEffect(battle, record, param, frame, battle.stage.mainLayer());
        if (record.noWaitKind != kUnwaited) {
            phase.mAddEffect(&effect);
            continue;
        }
        effect.setCallbackForEndOfAnimation(GXSSPlayerKemo::autoReleaseCallBack);
        effect.setTag(kSelfRemovingTag);
    }
    mCheckCoverInvocationSkill(cover);
}

} // namespace

void mSetDamageBoostAction(CharacterSkillInfo* skill, ZynBattleData* user, ZynBattleData* target, int delay,
                           CalcDamageOption& option)
{
    if (!skill) return;
    const std::vector<Boost>& boosts = skill->data().damageBoostConditions;
    option.damageBoosts.resize(boosts.size());
    option.nearestGadgets.resize(boosts.size());

    for (size_t index = 0; index < boosts.size(); ++index) {
        const Boost& boost = boosts[index];
        if (!holds(boost, *skill, user, target, option.comboCount)) continue;
        CalcDamageOption::Boost& result = option.damageBoosts[index];
        result.met = true;

        const kBoostEffect effect{boost.effectType};
        option.isBackAttack |= effect == kBoostEffect::BackAttack;
        if (effect != kBoostEffect::PerCollected) {
            ZynBattleData* collected = boost.areaType == kUser     ? user
                                       : boost.areaType == kTarget ? target
                                                                   : nullptr;
            if (collected) result.bodies.push_back(collected);
        } else if (user) {
            result.bodies = collectedGadgets(boost, *user, target, option.nearestGadgets[index]);
            for (ZynBattleData* gadget : result.bodies) {
                if (boost.useType == kUsedUp) useUp(*gadget, *skill, target, delay);
                if (boost.useType == kOnlyShown)
                    user->battle().queue.phase.mAddCostData(*gadget, skill, false, false);
            }
        }
    }
}

void mSetDamageBoostSubDamage(CharacterSkillInfo* skill, ZynBattleData* user, const CalcDamageOption& option,
                              int64_t damage, bool withoutTarget)
{
    if (!skill || !user) return;
    forEachMetBoost(skill->data(), option, [&](const Boost& boost, const CalcDamageOption::Boost& met) {
        if (boost.generationTargetKind == (withoutTarget ? 1 : 0))
            bookBoost(boost, *skill, *user, met.bodies, damage, option.comboCount);
    });
}

void mCheckCoverSkill(const ZynBattleData* attacker, ZynBattleData& defender, int64_t damage,
                      bool isFieldDamage)
{
    if (damage <= 0) return;
    if (!isFieldDamage && attacker &&
        (attacker->getSide() == defender.getSide() || mCheckBlockSkillStateHushfall(attacker)))
        return;

    for (kEffectType effect : {kEffectType::Cover, kEffectType::CoverEvenFallen}) {
        for (ZynBattleData& cover : defender.battle().field.ordinary()) {
            if (&cover == &defender || cover.isNoFight() || mCheckDisableSkillState(&cover) ||
                (effect == kEffectType::Cover && cover.isDead()))
                continue;
            if (CharacterSkillInfo* skill = coveringSkill(defender, cover, damage, effect))
                return mCoverSkillStart(cover, defender, *skill);
        }
    }
}

void mCheckPainSkill(Battle& battle, const SourceDamageStateData& pains)
{
    SkillEffectPhaseData& phase = battle.queue.phase;
    for (const auto& [state, unit, damage] : pains.entries) {
        if (damage <= 0) continue;
        phase.mAddAttacked(*unit);
        phase.mSetDamage(*unit, damage);
        if (state != kBattleState::SharedPain) continue;
        phase.mAddEffect(&playAndStay(battle.stage.mainLayer(), "zyn_attack_pain_0001_action_0001_anime.ssd",
                                      {.at = unit->body().viewPosition(), .z = Stage::kEffectZ}));
    }
}

} // namespace Zyn
