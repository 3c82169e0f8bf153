/*
 * Builds the battle's screen and moves it. What belongs to the field, such as the background, the
 * dial and the result marks, hangs in the main layer, which the camera shifts and zooms. The
 * footer, gauge and flow message hang on the screen itself and take no part in that. Header and
 * hud are children of the main layer too, so a move or zoom has to be followed by pinTopLayers,
 * which puts them back at the top edge.
 */
#include "battle/view/Stage.h"

#include "battle/Battle.h"
#include "battle/field/Field.h"
#include "battle/field/Geometry.h"
#include "battle/modes/QuestMode.h"
#include "battle/play/SkillPoints.h"
#include "battle/unit/ZynBattleData.h"
#include "battle/view/BattleFlowMessage.h"
#include "battle/view/SkillGauge.h"
#include "battle/view/UnitView.h"
#include "engine/action/actions.h"
#include "engine/director/view.h"
#include "engine/text/picture_label.h"
#include "game/core/text/fill.h"
#include "game/ui/animation/Actions.h"

#include <algorithm>

using namespace engine;

namespace Zyn {

namespace {

constexpr Size kScreen = View::kDesign;
constexpr Point kCorner{0, 0};
constexpr float kHeaderHeight = 40;

// The depths of the main layer. Units lie at -2000 less their y.
constexpr int kBackgroundZ = -4003;
constexpr int kDialZ = -3900;
// Above the background and the dial, below the units. A unit at y 100 lies at -2100 and one at y
// 300 at -2300, so the one lower down is drawn in front.
constexpr int kOverlayZ = -3888;
constexpr int kResultZ = -2001;
constexpr int kHudZ = 6;

struct ModeLook {
    const char* header;
    const char* footer;
    const char* menuButton = "zyn_menubtn.png";
};

ModeLook lookOf(kQuestModeType mode)
{
    switch (mode) {
    case kQuestModeType::LimitBattle: return {"zyn_headbg_limit.png", "zyn_footbg_action.png"};
    case kQuestModeType::SoulPoker:
        return {"zyn_headbg_soulpoker.png", "zyn_footbg_soulpoker.png", "zyn_menu_btn_soulpoker.png"};
    case kQuestModeType::TimeAttack: return {"zyn_headbg_timeattack.png", "zyn_footbg.png"};
    default: return {"zyn_headbg.png", "zyn_footbg.png"};
    }
}

Ref<Node> createTopLayer()
{
    Ref<Node> layer = Layer::create();
    layer->setContentSize({kScreen.width, kHeaderHeight});
    layer->setAnchor(0, 0.1f);
    return layer;
}

/// Its outermost row goes on beyond the screen's edge, where a shake looks.
Ref<Sprite> createBar(const char* name, Point position, bool isHeader)
{
    // A first swing of 8 points times the amplitude stays within this strip up to an amplitude of
    // 5.
    constexpr float kBeyond = 40;
    Ref<Sprite> bar = picture(name, position, kCorner);
    const Size size = bar->contentSize();
    // The header stretches its top row upwards from its upper edge, the footer its bottom row
    // downwards from its lower edge.
    const Ref<Sprite> row = picture(name, {0, isHeader ? size.height : 0}, {0, isHeader ? 0.0f : 1.0f});
    row->setTextureRect({0, isHeader ? 0 : size.height - 1, size.width, 1});
    row->setScale(1, kBeyond);
    bar->addChild(row);
    return bar;
}

Ref<Sprite> createArrow(int opacity)
{
    Ref<Sprite> arrow = picture("zyn_arrow.png", {}, {0.5f, 0.25f});
    arrow->setOpacity(opacity);
    return arrow;
}

/// Where the main layer stands when `point` is in the middle. The height of the field's bottom means: at
/// rest.
Point placeThatCentres(Point point)
{
    // An exact comparison: kFieldBottom itself is the sign for the resting height, so callers pass
    // the constant. For a point 200 above it, the layer's y is the field centre's less 200: the
    // layer goes down as the point goes up.
    const float height = point.y == kFieldBottom ? kFieldSize.height / 2 - 39 : point.y - kFieldBottom;
    return kFieldCenter - Point{point.x, height};
}

} // namespace

Stage::Stage(Battle& battle)
    : trail(battle), scenery(battle), battle_(battle), mainLayer_(Layer::create()),
      headerLayer_(createTopLayer()), hudLayer_(createTopLayer()), startNode_(Layer::create()),
      resultLayer_(Node::create()), background_(Sprite::create()), overlay_(Sprite::create()),
      dialBase_(Sprite::create()), arrow_(Sprite::create()), secondArrow_(Sprite::create()),
      flowMessage_(BattleFlowMessage::create())
{
}

Stage::~Stage() = default;

Node& Stage::screen() const
{
    return battle_.screen;
}

// --- Set-up

void Stage::addMainLayer()
{
    mainLayer_->setPosition(kRestPosition);
    screen().addChild(mainLayer_);
}

void Stage::addBackground(int backgroundId, const std::string& background, const std::string& foundation)
{
    stageImageName_ = fill("zyn_stage_%04d.png", {backgroundId});

    background_ = picture(background, {}, kCorner);
    background_->setScale(2);
    mainLayer_->addChild(background_, kBackgroundZ);

    // Hangs on the screen and not in the main layer, so it stays put when the camera moves the
    // field.
    const Ref<Sprite> below = picture(foundation, kRestPosition, kCorner);
    below->setScale(2);
    screen().addChild(below, -5000, kFoundationTag);
}

void Stage::addFieldNodes()
{
    overlay_ = picture("zyn_stage_overlay.png", {}, kCorner);
    // A picture without a size would make this divide by zero.
    if (const Size size = overlay_->contentSize(); size != Size())
        overlay_->setScale(kScreen.width / size.width, kScreen.height / size.height);
    overlay_->setOpacity(0);
    mainLayer_->addChild(overlay_, kOverlayZ);

    // The size has to be set first: the dial's pictures and both arrows are placed on its middle,
    // (80, 80).
    dialBase_->setContentSize({160, 160});
    const Point middle = centreOf(*dialBase_);
    dialBase_->addChild(picture("base_mine.png", middle), 0, kDialTag);
    dialBase_->addChild(picture("base_mine_mesure.png", middle), 0, kDialMeasureTag);
    dialBase_->addChild(picture("base_skill_mesure.png", middle), 0, kSkillMeasureTag);
    dialBase_->setPosition(kFieldSize.width / 2, kFieldSize.height / 2 - 82);
    dialBase_->setVisible(false);
    mainLayer_->addChild(dialBase_, kDialZ);

    arrow_ = createArrow(200);
    secondArrow_ = createArrow(100);
    for (const Ref<Sprite>& arrow : {arrow_, secondArrow_}) {
        arrow->setPosition(middle);
        dialBase_->addChild(arrow);
    }
}

void Stage::addLayout()
{
    constexpr int kFrameZ = 12;
    const kQuestModeType mode = battle_.mode.mQuestModeType;
    const ModeLook look = lookOf(mode);

    mainLayer_->addChild(headerLayer_, kHeaderZ);
    headerLayer_->addChild(createBar(look.header, {0, 7}, true), kFrameZ, kHeaderImageTag);
    screen().addChild(createBar(look.footer, {0, kScreen.height - 479}, false), kFrameZ);
    if (mode == kQuestModeType::LimitBattle) {
        const Ref<Node> actions = DigitLabel::create("0", "zyn_action_math.png", {15, 22}, '0');
        if (actions) {
            actions->setAnchor(0.5f, 0);
            actions->setPosition(164, 16);
            headerLayer_->addChild(actions, kFrameZ + 1, kActionsLeftTag);
        }
    }

    const Ref<Sprite> button = picture(look.menuButton, {2, 8}, kCorner);
    const Ref<Sprite> arrow = picture("zyn_menubtn_arrow.png", {centreOf(*button).x, 0}, {0.5f, 0});
    // Hidden rather than left out, so the tag leads to an arrow in each mode.
    arrow->setVisible(mode != kQuestModeType::SoulPoker);
    button->addChild(arrow, 0, kMenuArrowTag);
    headerLayer_->addChild(button, kFrameZ, kMenuButtonTag);

    mainLayer_->addChild(hudLayer_, kHudZ);
    pinTopLayers();
}

void Stage::addSkillGauge(int points, int overMax)
{
    skillGauge_ = SkillGauge::create(points, SkillPoints::kFull, overMax);
    skillGauge_->setAnchor(kCorner);
    skillGauge_->setPosition(6, kScreen.height - 415);
    screen().addChild(skillGauge_, 16, kSkillGaugeTag);
}

void Stage::addFlowMessage()
{
    screen().addChild(flowMessage_, 18);
    ripples.init(*dialBase_, 1, 1);
}

void Stage::mInitResultLayer()
{
    resultLayer_->remove();
    resultLayer_ = Node::create();
    mainLayer_->addChild(resultLayer_, kResultZ);
}

void Stage::after(float seconds, Callback callback)
{
    screen().run(sequence({delay(seconds), call(std::move(callback))}));
}

void Stage::addBlockingEffect(GXSSPlayerKemo& effect)
{
    // Entries whose node has gone are cleared here, or the list would grow with each effect.
    std::erase_if(blockingEffects_, [](const Weak<Node>& ended) { return !ended; });
    effect.setCallbackForEndOfAnimation(GXSSPlayerKemo::autoReleaseCallBack);
    blockingEffects_.emplace_back(&effect);
}

bool Stage::hasBlockingEffects() const
{
    // An effect that has been taken off its parent no longer blocks, even if something still holds
    // it.
    return std::ranges::any_of(blockingEffects_,
                               [](const Weak<Node>& effect) { return effect && effect->parent(); });
}

void Stage::showActionsLeft(int actions)
{
    if (auto* label = headerLayer_->child<DigitLabel>(kActionsLeftTag))
        label->setText(std::to_string(std::max(actions, 0)));
}

// --- The camera

void Stage::mMoveMainLayer(Point point)
{
    mainLayer_->setPosition(placeThatCentres(point));
    pinTopLayers();
}

Stage::CameraMove Stage::mMoveCamera(Point point, float delayFrames)
{
    constexpr float kWorthAMove = 50;
    constexpr int kFrames = 20;
    constexpr int kBlurs = 3;
    // A goal of 0 makes the next mUpdateZoom set the scale to 1 and leave the position to the move
    // below.
    zoomTo(0, kRestPosition);

    const Point goal = placeThatCentres(point);
    // Measured from the resting place, not from where the layer is now; a goal within 50 points of
    // rest is jumped to without a wait.
    cameraOffset_ = goal - kRestPosition;
    if (cameraOffset_.length() <= kWorthAMove) {
        cameraOffset_ = point;
        mMoveMainLayer(point);
        return {};
    }

    mainLayer_->run(sequence({delay(delayFrames / kFramesPerSecond), moveTo(seconds(kFrames), goal)}));
    for (int copy = 0; copy < kBlurs; ++copy)
        after(delayFrames / kFramesPerSecond + seconds(5 * (copy + 1)),
              bind(&battle_, [this, copy] { putBackgroundMoveEffect(copy); }));
    // With a delay of 10 frames the wait is 32: the delay, the 20 of the move and 2 to spare.
    return {.wait = delayFrames + kFrames + 2, .frames = kFrames};
}

void Stage::putBackgroundMoveEffect(int copy)
{
    GXSSTextureChangeDataKemo change;
    change.mAdd("zyn_cameramove_bg_0001.png", stageImageName_);
    // The copies lie at nothing, a quarter and a half of the offset: 0, 25 and 50 for an offset of
    // 100.
    const Point trailing = cameraOffset_ * (static_cast<float>(copy) * 0.25f);
    playOnce(screen(), "zyn_cameramove_0001_anime_1_m.ssd",
             {.at = View::kCentre + Point{0, 39} + trailing, .z = copy + 1, .change = &change});
}

void Stage::zoomTo(float scale, Point position)
{
    zoomScale_ = scale;
    zoomPosition_ = position;
}

void Stage::mUpdateZoom()
{
    constexpr float kStep = 0.02f;
    const float scale = mainLayer_->scale();
    const float stepped = scale < zoomScale_ ? scale + kStep : scale - kStep;

    if (zoomScale_ == 0) {
        mainLayer_->setScale(1);
    } else if (scale < zoomScale_ ? stepped < zoomScale_ : stepped > zoomScale_) {
        mainLayer_->setScale(stepped);
        // The share is the step over the distance left, so scale and place arrive together: from 1
        // to 1.1 the first call goes a fifth of the way, the second a quarter of the rest.
        mainLayer_->setPosition(
            between(mainLayer_->position(), zoomPosition_, kStep / std::abs(zoomScale_ - scale)));
    } else if (scale != zoomScale_) {
        // No more than a step is left, so it lands on the goal exactly instead of swinging around
        // it.
        mainLayer_->setScale(zoomScale_);
        mainLayer_->setPosition(zoomPosition_);
    }
    // Also needed when no zoom is under way: the action that mMoveCamera starts shifts the layer
    // without pinning.
    pinTopLayers();
}

void Stage::pinTopLayers() const
{
    // The inverse turns a place on the screen into one in the main layer, and the reciprocal scale
    // undoes its zoom: 1.25 gives 0.8.
    const Point top = mainLayer_->localTransform().inverse().apply(Point{0, kScreen.height - kHeaderHeight});
    for (const Ref<Node>& layer : {headerLayer_, hudLayer_}) {
        layer->setScale(1 / mainLayer_->scale());
        layer->setPosition(top);
    }
}

void Stage::mSetShakeRunAction(float amplitude, float wait)
{
    constexpr int kShakeTag = 0;
    const auto swing = [&](int period, float height) -> Ref<Action> {
        return ActionVibration::create(seconds(2 * period), {}, {0, -height * amplitude}, period);
    };
    // Stopped by its tag, because the delayed calls of after() run on the same node and must go
    // on.
    screen().stopAction(kShakeTag);
    // A shake that is cut short may leave the screen off its place, so it is put back before the
    // next one.
    screen().setPosition({});
    screen().run(sequence({delay(wait), swing(2, 8), swing(2, 6), swing(1, 3), swing(1, 2), swing(1, 1)}),
                 kShakeTag);
}

// --- Light

void Stage::mSetFlashInOut(Colour colour, const Flash& flash)
{
    Node* before = flash_;
    // A flash that interrupts another begins at the opacity reached so far, so the light does not
    // jump. It has to be read before the old node is removed.
    const Ref<Node> light = ColorLayer::create(colour, before ? before->opacity() : 0);
    if (before) before->remove();
    flash_ = light;
    light->run(sequence({delay(flash.delay), fadeTo(flash.in, flash.opacity), delay(flash.hold),
                         fadeTo(flash.out, 0), removeSelf()}));
    screen().addChild(light, kTopZ);
}

void Stage::mSetFade(const Units& listed, Colour colour, Colour ofListed)
{
    constexpr float kSeconds = 1 / 12.0f;
    for (ZynBattleData& unit : battle_.field.present())
        unit.view.setColor(kSeconds, std::ranges::count(listed, &unit) > 0 ? ofListed : colour);
    for (Node* mark : resultLayer_->children())
        if (as<Sprite>(mark)) mark->run(tintTo(kSeconds, colour));
    // White means back to normal, and for a flipped background normal is backgroundColour.
    background_->run(tintTo(kSeconds, background_->flipX() && colour == kWhite ? backgroundColour : colour));
}

} // namespace Zyn
