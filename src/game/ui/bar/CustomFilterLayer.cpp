#include "game/ui/bar/CustomFilterLayer.h"

#include "engine/action/actions.h"
#include "framework/animation/GXSSPlayerKemo.h"
#include "game/core/records/PersonalDatabase.h"
#include "game/core/sound/SoundManager.h"
#include "game/core/text/fill.h"
#include "game/ui/bar/BarPriority.h"
#include "game/ui/bar/BottomNavibarLayer.h"

#include <cmath>

using namespace engine;

namespace {

constexpr float kRadius = 57; // of the circle on which the icons lie
constexpr float kWheelRadius = 85;
constexpr float kIconScale = 0.7f;
/// Where the mark is, against the clock from the right.
constexpr float kMarkAngle = 120;
constexpr float kStillATap = 5;
constexpr float kSnapSeconds = 0.2f;

Point onCircle(float degrees)
{
    return {kRadius * std::cos(radians(degrees)), kRadius * std::sin(radians(degrees))};
}

float direction(Point from)
{
    return degrees(std::atan2(from.y, from.x));
}

} // namespace

Ref<CustomFilterLayer> CustomFilterLayer::create(int sceneTag, const Callback& chosen)
{
    return make<CustomFilterLayer>(sceneTag, chosen);
}

bool CustomFilterLayer::init()
{
    setTouchMode(TouchMode::Single);
    setTouchPriority(BarPriority::kDial);
    setTouchable(true);
    setContentSize({120, 120});
    filters_ = PersonalDatabase::getInstance()->getCustomFilterConfig().filters;
    if (filters_.size() > kSlots) filters_.resize(kSlots);
    createCommonLayout();
    createElementsLayout();
    showStoredChoice();
    return Layer::init();
}

void CustomFilterLayer::createCommonLayout()
{
    Ref<Sprite> frame = Sprite::createOrEmpty("custom_filter_base_frame.png");
    addChild(frame, 0, kFrameTag);
    frame_ = frame;
    addChild(Sprite::createOrEmpty("custom_filter_cover_frame.png"), 0, kCoverTag);
}

void CustomFilterLayer::createElementsLayout()
{
    const Point centre{frame_->contentSize().width / 2, frame_->contentSize().height / 2};
    for (int slot = 0; slot < kSlots; ++slot) {
        const bool isTaken = slot < static_cast<int>(filters_.size());
        Ref<Sprite> icon =
            isTaken ? makeIcon(filters_[slot]) : Sprite::createOrEmpty("custom_filter_no_selected.png");
        Ref<Sprite> glow = Sprite::createOrEmpty("custom_filter_grow.png");
        glow->setPosition(icon->contentSize().width / 2, icon->contentSize().height / 2);
        glow->setVisible(false);
        icon->addChild(glow, 0, kGlowTag);
        icon->setScale(kIconScale);
        icon->setPosition(centre + onCircle(kMarkAngle - kSlotAngle * static_cast<float>(slot)));
        frame_->addChild(icon, 0, kFirstIconTag + slot);
    }
}

/// A sign, or one of the player's units on a ground.
Ref<Sprite> CustomFilterLayer::makeIcon(const CustomFilterConfigData& filter)
{
    if (filter.characterIcon < 1)
        return Sprite::createOrEmpty(fill("custom_filter_icon_%02d.png", {filter.tag + 1}));
    Ref<Sprite> icon =
        Sprite::createOrEmpty(fill("custom_filter_icon_unitbg_%02d.png", {filter.characterIconBackground}));
    Ref<Sprite> unit = Sprite::createOrEmpty(fill("zyn_piece_%d.png", {filter.characterIcon}));
    unit->setScale(kIconScale);
    unit->setPosition(icon->contentSize().width / 2, icon->contentSize().height / 2);
    icon->addChild(unit);
    return icon;
}

void CustomFilterLayer::showStoredChoice()
{
    const auto& scenes = PersonalDatabase::getInstance()->getCustomFilterConfig().scenes;
    const auto scene = std::ranges::find(scenes, sceneTag_, &CustomFilterSceneData::sceneTag);
    if (scene == scenes.end()) return showSlot(lastSlot());
    showSlot(scene->filterIndex);
    Node* icon = frame_->child(kFirstIconTag + scene->filterIndex);
    if (icon && scene->enable) icon->child(kGlowTag)->setVisible(true);
}

// Turning
// ----------------------------------------------------------------------------------------------------

/// The icons stay upright.
void CustomFilterLayer::setBaseFrameRotation(float degrees)
{
    frame_->stopActions();
    frame_->setRotation(degrees);
    for (Node* icon : frame_->children()) {
        icon->stopActions();
        icon->setRotation(-degrees);
    }
}

int CustomFilterLayer::slotAtMark() const
{
    const int slot = static_cast<int>(std::lround(-frame_->rotation() / kSlotAngle)) % kSlots;
    return slot < 0 ? slot + kSlots : slot;
}

/// Turns on to the nearest slot, and chooses it.
void CustomFilterLayer::snap()
{
    const float rest = std::ceil(frame_->rotation() / kSlotAngle - 0.5f) * kSlotAngle;
    for (Node* icon : frame_->children())
        icon->run(rotateTo(kSnapSeconds, -rest));
    frame_->run(sequence({rotateTo(kSnapSeconds, rest), call(bind(this, [this, rest] {
                              setBaseFrameRotation(rest);
                              choose(Choice::Turned);
                          }))}));
}

// Touches
// ----------------------------------------------------------------------------------------------------

void CustomFilterLayer::setTouchArea(const Rect& wide, const Rect& button)
{
    wideArea_ = wide;
    buttonArea_ = button;
}

bool CustomFilterLayer::covers(Point finger) const
{
    if (buttonArea_.contains(finger) || !wideArea_.contains(finger)) return false;
    return distance(toLocal(finger), {}) <= kWheelRadius; // else it's for a unit beside it
}

bool CustomFilterLayer::takes(Point finger) const
{
    return touchAccepted_ && covers(finger);
}

/// Each choice brings another dial.
std::string_view CustomFilterLayer::purposeAt(Point finger) const
{
    return takes(finger) ? "filter" : std::string_view();
}

bool CustomFilterLayer::touchBegan(Touch* touch)
{
    const Point finger = touch->location();
    if (!takes(finger)) return false;
    const Size mark = Sprite::createOrEmpty("custom_icon.png")->contentSize();
    const Point corner = onCircle(kMarkAngle) - Point{mark.width / 2, mark.height / 2};
    isTap_ = Rect(corner, mark).contains(toLocal(finger));
    sinceLastClick_ = 0;
    return true;
}

void CustomFilterLayer::touchMoved(Touch* touch)
{
    if (distance(touch->location(), touch->start()) > kStillATap) isTap_ = false;
    if (!isTap_) follow(*touch);
}

void CustomFilterLayer::follow(const Touch& touch)
{
    const float turn =
        std::remainder(direction(toLocal(touch.location())) - direction(toLocal(touch.previous())), 360.0f);
    setBaseFrameRotation(frame_->rotation() - turn);
    sinceLastClick_ += turn;
    if (std::abs(sinceLastClick_) < kSlotAngle) return;
    sinceLastClick_ = 0;
    SoundManager::getAudio()->playSE(SOUND_SE::kDialClick);
}

void CustomFilterLayer::touchEnded(Touch*)
{
    if (isTap_)
        choose(Choice::Tapped);
    else
        snap();
}

void CustomFilterLayer::touchCancelled(Touch*)
{
    if (!isTap_) snap();
}

void CustomFilterLayer::shine()
{
    Ref<GXSSPlayerKemo> light = GXSSPlayerKemo::create("sortfunction_gion_0001_anime.ssd", 1);
    Node* cover = child(kCoverTag);
    light->setPosition(30, cover->contentSize().height);
    cover->addChild(light, 10000);
}

// Choosing
// ---------------------------------------------------------------------------------------------------

void CustomFilterLayer::switchOn(int slot)
{
    auto* personal = PersonalDatabase::getInstance();
    CustomFilterConfig config = personal->getCustomFilterConfig();
    std::erase_if(config.scenes, [this](const auto& scene) { return scene.sceneTag == sceneTag_; });
    config.scenes.push_back({sceneTag_, slot, true});
    personal->updateCustomFilterConfig(config);
    showSlot(slot);
}

void CustomFilterLayer::choose(Choice choice)
{
    const int slot = slotAtMark();
    auto* personal = PersonalDatabase::getInstance();
    CustomFilterConfig config = personal->getCustomFilterConfig();
    bool applies = true;
    if (const auto scene = std::ranges::find(config.scenes, sceneTag_, &CustomFilterSceneData::sceneTag);
        scene == config.scenes.end()) {
        config.scenes.push_back({sceneTag_, slot, false});
        applies = choice != Choice::Restored; // a list opens with all units until the player chooses
    } else {
        const bool isSame = scene->filterIndex == slot;
        if (isSame && choice == Choice::Turned) return; // the list keeps its place
        if (isSame && choice == Choice::Tapped) scene->enable = !scene->enable;
        scene->filterIndex = slot;
        applies = scene->enable;
        if (auto* bar = as<BottomNavibarLayer>(parent()); bar && choice != Choice::Restored)
            bar->filterChosen(applies);
    }
    personal->updateCustomFilterConfig(config);

    CustomFilterConfigData filter;
    if (applies && slot < static_cast<int>(filters_.size())) filter = filters_[slot];
    chosen_(frame_->child(kFirstIconTag + slot), &filter);
}
