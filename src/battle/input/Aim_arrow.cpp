// What a pull looks like: arrow, ring and dial, and the skills that answer a strong or a long pull.

#include "battle/input/Aim.h"

#include "battle/Battle.h"
#include "battle/field/Field.h"
#include "battle/field/Geometry.h"
#include "battle/play/Smash.h"
#include "battle/unit/SkillQueries.h"
#include "battle/unit/StateQueries.h"
#include "battle/unit/UnitSkills.h"
#include "battle/unit/UnitStates.h"
#include "battle/unit/ZynBattleData.h"
#include "battle/view/Effects.h"
#include "battle/view/Stage.h"
#include "battle/view/UnitView.h"
#include "game/core/text/fill.h"

#include <algorithm>
#include <cmath>

using namespace engine;

namespace Zyn {
namespace {

/// The pulled coin stays this far inside the field.
constexpr float kCoinMargin = 20;
/// The arrow's scale at an endless pull.
constexpr Point kFullArrow{1.2f, 1.75f};
constexpr Colour kOverPulledColour{255, 160, 255};
constexpr int kOverPulledTag = UnitTag::kSkillReadyExtra;
constexpr int kFirstDialTag = 4;
constexpr int kDialAnimations = 4;
constexpr float kFullScreenOpacity = 200;

/// Whether the skill grows for as long as the pull is held.
bool growsWithHolding(const ZynBattleData& unit, const CharacterSkillInfo* skill)
{
    return skill && skill->data().actionType == kActionType::MoveStartByLongPull && skill->isInForce() &&
           isReady(*skill) && (skill->slot() != kSkillSlot::Support || mIsEnableSupportSkill(unit));
}

/// An arrow would mislead where the unit doesn't fly its way.
bool fliesWithoutArrow(const ZynBattleData& unit)
{
    if (unit.isActiveState(kBattleState::AimsAtStrongest)) return true;
    if (!unit.skills.onStandbySkill()) return false;

    const BattleSkillData& skill = unit.skills.mGetUseSkill(false)->data();
    return isOneOf(skill.actionType, {kActionType::MoveStart, kActionType::MoveStartInLastWave,
                                      kActionType::MoveStartTakingTap, kActionType::MoveStartChooseUnit,
                                      kActionType::AfterMoveStart, kActionType::MoveStartHpAtMost}) &&
           std::ranges::any_of(skill.gadgetData, [](const BattleSkillGadget& placed) {
               return isOneOf(placed.gadget.continuityMove, {2, 4});
           });
}

void removeOverPull(Node& arrow)
{
    arrow.setColour(kWhite);
    arrow.removeChild(kOverPulledTag);
}

} // namespace

// --- The arrow

void Aim::mMoveArrow(ZynBattleData& unit)
{
    Stage& stage = battle_.stage;
    const Point dial = battle_.move.pickPosition, pull = pull_.offset();
    const Point centre = centreOf(stage.dialBase());
    const Point coin{std::clamp(dial.x + pull.x, kCoinMargin, kFieldSize.width - kCoinMargin),
                     std::clamp(dial.y + pull.y, kCoinMargin, kFieldSize.height - kCoinMargin)};
    unit.node().setPosition(coin);
    stage.arrow().setPosition(centre + coin - dial);
    stage.secondArrow().setPosition(centre + coin - dial);

    const bool shown = pull_.showsArrow() && !fliesWithoutArrow(unit);
    if (!shown) removeOverPull(stage.arrow());
    stage.arrow().setVisible(shown);
    stage.secondArrow().setVisible(shown && unit.isActiveState(kBattleState::SecondArrow));
    stage.ripples.setVisible(shown);
    if (shown) stage.ripples.setEffectSpeed(pull.length());

    const float strength = pull_.strength();
    stage.arrow().setScale(strength * kFullArrow.x, strength * kFullArrow.y);
    stage.secondArrow().setScale(strength * kFullArrow.y);

    mUpdateArrowPullRateAboveTime(unit);
    mMoveArrowEffect(unit);
}

void Aim::turnArrows(const ZynBattleData& unit)
{
    const b2Vec2 velocity = pull_.velocity();
    const float degrees = std::atan2(velocity.x, velocity.y / kSlant) * kDegreesPerRadian;
    battle_.stage.arrow().setRotation(degrees);
    battle_.stage.secondArrow().setRotation(degrees +
                                            static_cast<float>(unit.states.power(kBattleState::SecondArrow)));
}

void Aim::hideArrow()
{
    removeOverPull(battle_.stage.arrow());
    battle_.stage.arrow().setVisible(false);
}

// --- Ring and dial

void Aim::mSetArrow()
{
    const ZynBattleData* unit = battle_.action.mOperateBody;
    Node& dial = battle_.stage.dialBase();
    auto* ring = dial.child<Sprite>(Stage::kDialTag);
    Node* measure = dial.child(Stage::kDialMeasureTag);
    Node* skillMeasure = dial.child(Stage::kSkillMeasureTag);
    if (!unit || !ring || !measure || !skillMeasure) return;

    const bool usesSkill = unit->skills.onStandbySkill();
    skillMeasure->setVisible(usesSkill);
    measure->setVisible(!usesSkill);
    ring->setVisible(!usesSkill && !hasSmashChangeSkill(*unit));
    if (!ring->isVisible() || !ring->setTexture("base_mine.png")) return;

    ring->setTextureRect({{}, ring->texture()->size()});
    const float scale = 2 * std::trunc(mGetSmashRange(*unit, {}).radius) / ring->contentSize().width;
    ring->setScale(scale);
    mAddChengeSmashShapeSkill(battle_, scale);
}

void Aim::mSetDialEffect(ZynBattleData& unit, int level)
{
    Node& dial = battle_.stage.dialBase();
    if (!dial.child(kFirstDialTag + level))
        playEndlessly(dial, fill("zyn_drawbow_effect_0001_loop_001%d_anime_1.ssd", {level + 1}),
                      {.at = centreOf(dial), .tag = kFirstDialTag + level, .scale = 0.5f});
    for (int each = 0; each < kDialAnimations; ++each) {
        auto* animation = dial.child<GXSSPlayerKemo>(kFirstDialTag + each);
        if (!animation) continue;
        animation->setVisible(each == level);
        each == level ? animation->play() : animation->pause();
    }

    if (!dialEffects_.empty()) return;
    for (const auto& skill : unit.skills.all())
        mSetDialEffect(unit, *skill);
    if (unit.isActiveState(kBattleState::ReachUpWhenDying))
        dialEffects_.emplace_back(&playEndlessly(dial, "zyn_common_0001_dying_move_up_0001_root.ssd",
                                                 {.at = centreOf(dial), .z = 8}));
}

void Aim::mSetDialEffect(ZynBattleData& unit, const CharacterSkillInfo& skill)
{
    const BattleSkillData& data = skill.data();
    const bool tooHealthy =
        data.actionType == kActionType::FieldHpAtMost && unit.hpPercent() > data.actionTypeParam;
    if (skill.active && !tooHealthy) {
        Node& dial = battle_.stage.dialBase();
        const Point centre = centreOf(dial);
        const EffectParam where{.attacker = &unit,
                                .attackPos = centre,
                                .targetPos = centre,
                                .contactPos = centre,
                                .effectPoint = centre};
        for (const BattleSSData& animation : data.operationSpriteStudios) {
            int frame = 0;
            dialEffects_.emplace_back(&gCreateEffect(battle_, animation, where, frame, dial));
        }
    }
    for (const auto& linked : skill.linked)
        mSetDialEffect(unit, *linked);
}

void Aim::mClearDialEffect()
{
    for (int each = 0; each < kDialAnimations; ++each)
        battle_.stage.dialBase().removeChild(kFirstDialTag + each);
    for (const Weak<Node>& effect : std::exchange(dialEffects_, {}))
        if (effect) effect->remove();
}

// --- Skills that ask for a strong pull

std::optional<int> Aim::overPullThreshold(const CharacterSkillInfo& skill) const
{
    const BattleSkillData& data = skill.data();
    switch (data.actionType) {
    case kActionType::MoveStartByPull:
        if (data.useCount != 0 && skill.useCounter <= 0) return std::nullopt;
        return skill.mGetArrowPullAboveRate();
    case kActionType::MoveStartByLongPull: {
        if (!skill.isInForce() || !isReady(skill)) return std::nullopt;
        const bool fullyGrown =
            getArrowPullRateAboveTimeStep(data.actionType) >= skill.getArrowPullRateAboveTimeStepMax();
        return fullyGrown ? skill.mGetArrowPullAboveRate() : 0;
    }
    case kActionType::SmashChange:
        if (data.actionTypeParam != SmashChange::kByPull) return 0;
        if (!skill.isInForce()) return std::nullopt;
        return skill.mGetArrowPullAboveRate();
    default: return std::nullopt;
    }
}

void Aim::mMoveArrowEffect(ZynBattleData& unit)
{
    int best = 0;
    bool blue = false;
    bool changesSmash = false;
    for (const auto& skill : unit.skills.all()) {
        const std::optional<int> threshold = overPullThreshold(*skill);
        if (!threshold) continue;
        const bool isSmashSkill = skill->data().actionType == kActionType::SmashChange;
        changesSmash |= isSmashSkill && skill->data().actionTypeParam == SmashChange::kByPull;
        if (*threshold < best || (best >= 1 && pullRate() < *threshold)) continue;
        best = *threshold;
        blue = isSmashSkill;
    }
    if (best == 0) return;

    if (pullRate() < best || std::exchange(pullOverIsBlue_, blue) != blue) {
        removeOverPull(battle_.stage.arrow());
        unit.node().removeChild(kOverPulledTag);
    }
    if (pullRate() >= best)
        showOverPull(unit);
    else if (changesSmash)
        mSetArrow();
}

void Aim::showOverPull(ZynBattleData& unit)
{
    const char* colour = pullOverIsBlue_ ? "blue" : "red";
    const Node& coin = unit.view.coin();
    if (Node& arrow = battle_.stage.arrow(); !arrow.child(kOverPulledTag)) {
        arrow.setColour(kOverPulledColour);
        playEndlessly(arrow, fill("zyn_common_0001_arrowpull_over_%s_0002_anime.ssd", {colour}),
                      {.at = coin.position() + Point{45, -10}, .tag = kOverPulledTag})
            .setAnchor(0, 0);
    }
    if (!unit.node().child(kOverPulledTag))
        playEndlessly(unit.node(), fill("zyn_common_0001_arrowpull_over_%s_0001_anime.ssd", {colour}),
                      {.at = coin.position(), .tag = kOverPulledTag, .scale = coin.scale()});
}

// --- Skills that ask for a long one

void Aim::mUpdateArrowPullRateAboveTime(const ZynBattleData& unit)
{
    for (const auto& skill : unit.skills.all()) {
        const int threshold = skill->mGetArrowPullAboveRate();
        if (threshold == -1) continue;
        if (pullRate() < threshold)
            pullAboveSince_.erase(skill->data().actionType);
        else
            pullAboveSince_.try_emplace(skill->data().actionType, now());
    }
}

void Aim::mUpdateArrowPullRateAboveTimeStep(const ZynBattleData& unit)
{
    for (const auto& skill : unit.skills.all()) {
        const kActionType kind = skill->data().actionType;
        if (const int64_t since = getArrowPullRateAboveTime(kind))
            pullAboveSteps_[kind] = mCalcArrowPullRateAboveElapsedTimeStep(*skill, since);
        else
            pullAboveSteps_.erase(kind);
    }
}

float Aim::mCalcArrowPullRateAboveElapsedTimeStep(const CharacterSkillInfo& skill, int64_t since) const
{
    if (skill.data().actionType != kActionType::MoveStartByLongPull) return 0;
    const auto steps = static_cast<float>(quotient(now() - since, skill.data().actionTypeParamSub));
    return std::min(skill.getArrowPullRateAboveTimeStepMax(), steps);
}

int64_t Aim::getArrowPullRateAboveTime(kActionType kind) const
{
    const auto found = pullAboveSince_.find(kind);
    return found == pullAboveSince_.end() ? 0 : found->second;
}

float Aim::getArrowPullRateAboveTimeStep(kActionType kind) const
{
    const auto found = pullAboveSteps_.find(kind);
    return found == pullAboveSteps_.end() ? 0 : found->second;
}

void Aim::mUpdateMedalSize(ZynBattleData& picked)
{
    CharacterSkillInfo* skill = getMoveMedalSizeChangeSkill(picked);
    setMoveMedalSizeChangeSkill(picked, skill);
    if (!growsWithHolding(picked, skill)) return;
    for (ZynBattleData& unit : battle_.field.ordinary())
        mUpdateMedalSizePullRate(picked, unit, *skill);
}

void Aim::mUpdateMedalSizePullRate(ZynBattleData& picked, ZynBattleData& unit, CharacterSkillInfo& skill)
{
    const bool isEnemy = unit.getSide() == kBattleSideId::Enemy;
    if (!isEnemy && &unit != &picked) return;

    const BattleSkillData& data = skill.data();
    const kBattleState state = isEnemy ? kBattleState::ShrinksWithPull : kBattleState::GrowsWithPull;
    if (pullRate() < skill.mGetArrowPullAboveRate()) {
        unit.states.mRemoveStateImmediately(state);
        unit.view.resetMedalSizeChangeEffect();
    } else {
        // The skill's own entry says how long the size lasts.
        const auto entry =
            std::ranges::find(data.addStateList, numberOf(state),
                              [](const BattleSkillState& each) { return static_cast<int>(each.addStateId); });
        StateData::Source source{.turns = 1, .giver = &picked};
        if (entry != data.addStateList.end()) source = StateData::Source::of(*entry, &picked);
        source.power =
            std::min(data.damageRateMax, getArrowPullRateAboveTimeStep(data.actionType) * data.damageRate);
        unit.states.mSetOrUpdateState(state, source);
        unit.view.setMedalSizeChangeEffect();
    }
    if (isEnemy) unit.view.setTargetSight();
}

void Aim::mUpdateFullScreenEffect(ZynBattleData& unit)
{
    const CharacterSkillInfo* skill = getMoveFullScreenEffectSkill(unit);
    if (!growsWithHolding(unit, skill)) return;

    Sprite& overlay = battle_.stage.overlay();
    const float most = skill->getArrowPullRateAboveTimeStepMax();
    if (pullRate() < skill->mGetArrowPullAboveRate())
        overlay.setOpacity(0);
    else if (most != 0)
        overlay.setOpacity(toInteger<int>(getArrowPullRateAboveTimeStep(skill->data().actionType) / most *
                                          kFullScreenOpacity));
}

} // namespace Zyn
