// What passes over a unit: flashes and tints, words, its death, and the animations that travel with it.

#include "battle/Battle.h"
#include "battle/field/FieldQueries.h"
#include "battle/field/Geometry.h"
#include "battle/play/SkillPoints.h"
#include "battle/unit/StateQueries.h"
#include "battle/unit/UnitSkills.h"
#include "battle/view/Effects.h"
#include "battle/view/Messages.h"
#include "battle/view/Stage.h"
#include "battle/view/UnitView.h"
#include "engine/action/actions.h"
#include "engine/director/view.h"
#include "game/core/text/fill.h"

using namespace engine;

namespace Zyn {

using namespace UnitTag;

namespace {

constexpr int kFlashAction = 24;
constexpr int kWordZ = 11;

/// The states that have an animation of their own on the unit, with its tag.
constexpr std::pair<kBattleState, int> kAuras[] = {
    {kBattleState::Aura, kFirstAura},      {kBattleState::Aura2, kSecondAura},
    {kBattleState::Aura3, kFirstAura + 2}, {kBattleState::Aura4, kFirstAura + 3},
    {kBattleState::Aura5, kFirstAura + 4},
};

/// Calls `visit` for the node and all below it. Animation players pass colour and opacity on by themselves.
template <class Visit>
void visitPictures(Node& node, const Visit& visit)
{
    if (!visit(node) || as<GXSSPlayer>(&node)) return;
    for (Node* child : node.children())
        visitPictures(*child, visit);
}

bool keepsItsOpacity(int tag)
{
    return isOneOf(tag, {kBustup, kAimRing, kSkillReady, kSkillReadySight, kAttackArea, kExtraAttackArea,
                         kPiece, 37, 38}) ||
           (tag >= kFirstAbilityArea && tag < kFirstClone + 99);
}

/// Whether holding the finger on the unit would fire that skill now.
bool answersLongTouch(const ZynBattleData& unit, const CharacterSkillInfo& skill)
{
    const BattleSkillData& data = skill.data();
    if (!skill.active && !skill.mCheckMovementCondition()) return false;
    if (data.actionType == kActionType::LongTouch) return true;

    if (unit.skills.onStandbySkill() ||
        unit.skills.mGetLongTouchedSkillUseCount(data.battleSkillId) >= data.actionTypeParamSub)
        return false;
    if (data.actionType == kActionType::LongTouchForGauge)
        return unit.battle().points.level() > 0 || mCheckSkillGaugeUseCostZeroForceState(unit, false, false);
    return unit.mGetCurrentHpRate() > 0.01f;
}

} // namespace

// --- Colour and opacity

template <class Visit>
void UnitView::visitTinted(const Visit& visit)
{
    const auto unlessArea = [&](Node& part) {
        const bool isArea =
            (part.tag() >= kFirstAbilityArea && part.tag() < kFirstClone) || isAttackArea(part);
        if (!isArea) visit(part);
        return !isArea;
    };
    visitPictures(node(), unlessArea);
    if (Node* portrait = faceNode_ ? faceNode_->child(kOrderImage) : nullptr)
        visitPictures(*portrait, unlessArea);
}

void UnitView::setColorInOut(float wait, float in, float hold, float out, Colour colour, bool repeats)
{
    if (unit_.isWall()) return;
    stopColorInOut();
    visitTinted([&](Node& part) {
        const Ref<Action> flash =
            sequence({delay(wait), tintTo(in, colour), delay(hold), tintTo(out, kWhite)});
        part.run(repeats ? forever(flash) : flash, kFlashAction);
    });
}

void UnitView::stopColorInOut()
{
    visitTinted([](Node& part) {
        if (!part.isRunning(kFlashAction)) return;
        part.stopAction(kFlashAction);
        part.setColour(kWhite);
    });
}

void UnitView::setColor(float seconds, Colour colour)
{
    if (unit_.isWall()) return;
    const bool isOverwhelmed = unit_.mCurrentHp < unit_.mTotalDamage;
    const Colour reddened{colour.r, colour.g * 3 / 10, colour.b * 3 / 10};
    for (Node* child : node().children())
        visitPictures(*child, [&](Node& part) {
            part.run(tintTo(seconds, isOverwhelmed && coin_ == &part ? reddened : colour));
            return true;
        });
}

void UnitView::changeTransparancyRecursive(Node& parent, int opacity)
{
    for (Node* child : parent.children()) {
        if (as<GXSSPlayer>(child)) {
            if (unit_.mSide == kBattleSideId::Enemy && isOneOf(child->tag(), {kSight, kInnerSight}))
                child->setOpacity(opacity);
            continue;
        }
        if (child->hasOpacity() &&
            (parent.tag() == kHpBar || !(keepsItsOpacity(child->tag()) || isAttackArea(*child))))
            child->setOpacity(opacity);
        changeTransparancyRecursive(*child, opacity);
    }
}

void UnitView::mCheckVisibleSprite(bool hide, bool ignoresTimeStop, const StateData& state)
{
    const bool runsOn = ignoresTimeStop || unit_.isActiveState(kBattleState::TimeStop);
    if (!hide || state.mGetStateFromWorldVorn() || (runsOn && state.mIsContainSourse(&unit_))) return;
    for (const auto& [id, tag] : kAuras)
        if (state.id() == id) mSetVisibleGXSSPlayer(tag, false);
}

void UnitView::mSetVisibleGXSSPlayer(int tag, bool visible)
{
    if (Node* player = node().child(tag)) player->setVisible(visible);
}

// --- Words

void UnitView::mSetStunEffect(float scale)
{
    playOnce(node(), "zyn_system_effect_font_stun_0001_root.ssd",
             {.at = centreOf(node()), .z = kWordZ, .scale = 2 * scale});
}

void UnitView::mSetSlowEffect(float scale)
{
    playOnce(node(), "zyn_system_effect_font_slow_0001_root.ssd",
             {.at = centreOf(node()), .z = kWordZ, .scale = scale});
}

void UnitView::mSetStopEffect(float scale)
{
    playOnce(node(), "zyn_common_0001_wall_stop_0001_gion_ue_root.ssd",
             {.at = centreOf(node()), .z = kWordZ, .scale = scale});
}

// --- Its death

int UnitView::mSetDeathEffect(int wait)
{
    constexpr int kPieces = 5;
    constexpr int kBossFrames = 150;
    if (unit_.isGadget() || std::exchange(unit_.mDeathEffectPlaying, true)) return wait;
    if (unit_.mIsBoss) showBossDefeat(wait);

    GXSSTextureChangeDataKemo change;
    for (int piece = 1; piece <= kPieces; ++piece)
        change.mAdd(fill("zyn_piece_crash_%04d.png", {piece}), crashPieceName(unit_, piece));
    GXSSPlayerKemo& burst = playOnce(unit_.battle().stage.mainLayer(),
                                     unit_.mIsBoss ? "zyn_effect_die_0001_boss_anime_1.ssd"
                                                   : "zyn_effect_die_0001_no_text_anime_1.ssd",
                                     {.at = unit_.position(),
                                      .z = Stage::kEffectZ,
                                      .scale = coin_->scale(),
                                      .delay = wait,
                                      .change = &change});

    const auto fadesAway = [](const CharacterSkillInfo& skill) {
        return skill.runsAs(kActionType::DeathFading);
    };
    if (findSkill(unit_.skills.all(), fadesAway) && !mCheckDisableSkillState(&unit_)) {
        burst.pause();
        burst.run(sequence({fadeOut(3), removeSelf()}));
    }
    return unit_.mIsBoss ? wait + kBossFrames : wait;
}

void UnitView::showBossDefeat(int wait)
{
    Battle& battle = unit_.battle();
    Node& screen = battle.stage.screen();
    if (screen.child(Stage::kBossDefeatTag)) return;

    GXSSTextureChangeDataKemo change;
    change.mAdd("cmn_charaname_dummy.png", namePlateName(unit_));
    change.mAdd("zyn_system_quietus_boss_cutin_dummy.png", cutinName(unit_));
    const Showing how{
        .at = View::kCentre, .z = 8, .tag = Stage::kBossDefeatTag, .delay = wait, .change = &change};
    playOnce(screen, "zyn_system_quietus_boss_back_root.ssd", how)
        .setCallbackForUserdata(mShowBossQuietusMessageCallBack(battle, unit_.mGetDefenseMessage()));
    playOnce(screen, "zyn_system_quietus_boss_front_root.ssd", how);
}

// --- The hint for a long touch

void UnitView::updateLongTouchedEffect(bool show)
{
    constexpr int kMostAsked = 5;
    int asked = 0;
    for (const auto& skill : unit_.skills.all()) {
        if (!isOneOf(skill->data().actionType,
                     {kActionType::LongTouch, kActionType::LongTouchForGauge, kActionType::LongTouchForHp}))
            continue;
        if (!show || ++asked > kMostAsked) break;
        if (!answersLongTouch(unit_, *skill)) continue;
        if (!node().child(kLongTouchHint))
            playEndlessly(node(), "zyn_common_0001_summon_item_action_0001_anime.ssd",
                          onCoin(kWordZ, kLongTouchHint));
        return;
    }
    removeLongTouchedEffect();
}

void UnitView::removeLongTouchedEffect()
{
    node().removeChild(kLongTouchHint);
}

// --- Animations that travel with it

void UnitView::mSetSkillEffect_PieceDivide(CharacterSkillInfo& skill)
{
    const BattleSkillData& data = skill.data();
    const bool startsHidden = data.effectType == kEffectType::ShowPiece ||
                              (data.effectType == kEffectType::ShowPieceWhenUsable && !skill.checkUseSkill());
    const Point at = unit_.isOnField() ? unit_.body().viewPosition() : unit_.position();

    int frame = 0;
    for (const BattleSSData& record : data.pieceSpriteStudios) {
        GXSSPlayerKemo& player = gCreateEffect(unit_.battle(), record, {.attacker = &unit_, .attackPos = at},
                                               frame, unit_.battle().stage.mainLayer());
        player.setLoop(0);
        if (startsHidden) player.setVisible(false);
        skillEffects_.push_back({&skill, &player});
    }
}

void UnitView::mSetSkillEffectRotation_PieceDivide()
{
    constexpr int kUprightAtRest = 2;
    const b2Vec2 velocity = unit_.body().velocity();
    for (const auto& [skill, player] : skillEffects_) {
        if (!player || !player->isTraceAngle()) continue;
        if (unit_.body().isMoving())
            player->setRotation(rotationAlong({velocity.x, velocity.y}));
        else if (player->getTraceAngle() == kUprightAtRest)
            player->setRotation(0);
    }
}

void UnitView::mUpdateSkillEffectPosition_PieceDivide(Point offset, bool animated, int wait)
{
    for (const auto& [skill, player] : skillEffects_) {
        if (!player) continue;
        if (animated)
            player->run(sequence({delay(seconds(wait)), moveBy(0.3f, offset)}));
        else
            player->setPosition(player->position() + offset);
    }
}

void UnitView::mSetSkillEffectVisible_PieceDivide(const CharacterSkillInfo& owner, bool visible)
{
    for (const auto& [skill, player] : skillEffects_)
        if (player && skill == &owner) player->setVisible(visible);
}

void UnitView::mSetSkillEffectVisible_PieceDivide_SkillId(int skillId, bool visible)
{
    for (const auto& [skill, player] : skillEffects_)
        if (player && skill->data().battleSkillId == skillId) player->setVisible(visible);
}

void UnitView::mRemoveSkillEffect_PieceDivide(const CharacterSkillInfo& owner)
{
    std::erase_if(skillEffects_, [&](const SkillEffectData& effect) {
        if (effect.skill != &owner) return false;
        if (effect.player) effect.player->remove();
        return true;
    });
}

void UnitView::mRemoveSkillEffect_PieceDivide_All()
{
    for (const auto& [skill, player] : std::exchange(skillEffects_, {}))
        if (player) player->remove();
}

} // namespace Zyn
