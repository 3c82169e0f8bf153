#include "quest/story/StoryStage.h"

#include "engine/director/view.h"
#include "engine/scene/layer.h"
#include "framework/core/util/Random.h"
#include "game/ui/layer/put.h"

using namespace engine;

namespace {

constexpr int kBackRowZ = 128, kFrontRowZ = 203, kTitleZ = 5, kVeilZ = 253;
constexpr Colour kShade{128, 128, 128};

constexpr struct {
    int viewZ, pictureZ;
    Point anchor, place;
} kBackgrounds[] = {{1, 2, Anchor::kTop, {0, 240}}, {161, 200, Anchor::kFoot, {0, -240}}};

constexpr struct {
    Point home;
    int z;
} kSlots[] = {{{160, 190}, kBackRowZ}, {{160, 0}, kFrontRowZ},  {{240, 200}, kBackRowZ},
              {{230, 0}, kFrontRowZ},  {{75, 180}, kBackRowZ},  {{80, 0}, kFrontRowZ},
              {{160, 0}, kBackRowZ},   {{435, 120}, kBackRowZ}, {{490, 120}, kBackRowZ}};

void takePose(Node& node, StoryStage::Pose pose)
{
    const float scale = static_cast<float>(pose.percent) / 100;
    node.setScale(pose.flip ? -scale : scale, scale);
}

void removePicture(Weak<Sprite>& picture)
{
    if (picture) picture->remove();
    picture = nullptr;
}

float besideTheScreen(int side)
{
    return side == 1 ? -View::kDesign.width : 2 * View::kDesign.width;
}

Point randomOffset(int amplitude)
{
    if (amplitude == 0) return {};
    const float x = gorvanBase::Random::between(0, std::abs(amplitude) - 1);
    const float y = gorvanBase::Random::between(0, std::abs(amplitude) - 1);
    return {x, y};
}

/// One round of a shake. It doesn't come back to `base`: stopping the shake does that.
Ref<Action> getShakeArray(Point base, int kind, int amplitude, int speed)
{
    constexpr int kRandomPairs = 8;
    const float seconds = static_cast<float>(speed) * 0.02f;
    std::vector<Ref<Action>> moves;
    for (int pair = 0; pair < (kind == StoryStage::kRandom ? kRandomPairs : 1); ++pair) {
        for (const float direction : {1.0f, -1.0f}) {
            const Point offset = kind == StoryStage::kVertical     ? Point(0, amplitude)
                                 : kind == StoryStage::kHorizontal ? Point(amplitude, 0)
                                 : kind == StoryStage::kRandom     ? randomOffset(amplitude)
                                                                   : Point();
            moves.push_back(moveTo(seconds, base + offset * direction));
        }
    }
    return sequence(std::move(moves));
}

void shakeNode(Node& node, const StoryStage::Shake& shake, StoryEnd& end)
{
    if (shake.count > 0)
        end.run(&node, repeat(getShakeArray(node.position(), shake.kind, shake.amplitude, shake.speed),
                              shake.count));
    else
        node.run(
            forever(getShakeArray(node.position(), StoryStage::kVertical, shake.amplitude, shake.speed)));
}

} // namespace

StoryStage::StoryStage(Node& layer) : layer_(layer)
{
    for (size_t i = 0; i < backgrounds_.size(); ++i)
        backgrounds_[i].view =
            put(&layer, Node::create(), View::kCentre, Anchor::kCentre, kBackgrounds[i].viewZ);
    for (size_t i = 0; i < slots_.size(); ++i) {
        slots_[i].position = slots_[i].home = kSlots[i].home;
        slots_[i].container = put(&layer, Node::create(), kSlots[i].home, Anchor::kCentre, kSlots[i].z);
    }
    // Wider than the screen, for the stage may shake under it.
    veil_ = put(&layer, ColorLayer::create(kBlack, 0, {640, 480}), {-160, 0}, Anchor::kCentre, kVeilZ);
}

// Backgrounds

void StoryStage::bgSet(int which, const std::string& picture, Pose pose, float seconds, StoryEnd& end)
{
    Background& background = backgrounds_[which];
    const auto& form = kBackgrounds[which];
    if (Sprite* old = background.picture) {
        takePose(*background.view, pose);
        old->stopActions();
        old->setColour(kWhite);
        old->setZ(form.pictureZ + 1);
        old->run(sequence({fadeTo(seconds, 0), removeSelf()}));
    }
    background.picture = put(background.view, picture, form.place, form.anchor, form.pictureZ);
    if (seconds != 0) background.picture->setOpacity(0);
    end.run(background.picture, fadeIn(seconds));
}

// Characters

void StoryStage::charaSet(int index, const std::string& picture, Pose pose, float seconds, StoryEnd& end)
{
    Slot& slot = slots_[index];
    removePicture(slot.picture);
    slot.picture = put(slot.container, picture, {}, slot.anchor);
    takePose(*slot.picture, pose);
    setPositionCharaExe(index);
    if (slot.pendingTint) slot.picture->run(std::exchange(slot.pendingTint, nullptr));
    if (seconds <= 0) return;
    slot.picture->setOpacity(0);
    end.run(slot.picture, fadeIn(seconds));
}

void StoryStage::charaCrossFadeSet(int index, const std::string& picture, float seconds, StoryEnd& end)
{
    Slot& slot = slots_[index];
    const Ref<Sprite> old = slot.picture.get();
    if (!old) return;
    slot.picture = put(slot.container, picture, old->position(), old->anchor());
    slot.picture->setScale(old->scaleX(), old->scaleY());
    if (seconds <= 0) return old->remove();
    old->run(sequence({fadeTo(seconds, 0), removeSelf()}));
    slot.picture->setOpacity(0);
    end.run(slot.picture, fadeIn(seconds));
}

void StoryStage::fadeTintChara(int index, Colour colour, float seconds, bool isOwn, StoryEnd& end)
{
    Slot& slot = slots_[index];
    if (isOwn) slot.tint = colour;
    if (slot.picture) return end.run(slot.picture, tintTo(seconds, colour));
    slot.pendingTint = tintTo(seconds, colour);
    end.run(slot.container, delay(0));
}

void StoryStage::setTalk(StoryMask speakers)
{
    for (int i = 0; i < StoryMask::kFlagsOfMasks; ++i) {
        const Slot& slot = slots_[StoryMask::kSlotOfFlag[i]];
        const bool isLit = speakers.has(StoryMask::kFirstFlag << i) || speakers.has(1);
        if (slot.picture) slot.picture->setColour(isLit ? slot.tint : kShade);
    }
}

void StoryStage::setPositionChara(int slot, Point fromHome)
{
    slots_[slot].position = slots_[slot].home + fromHome;
}

void StoryStage::setPositionCharaExe(int slot)
{
    slots_[slot].container->setPosition(slots_[slot].position);
}

void StoryStage::setMoveChara(int index, Point offset, bool goesHome, float seconds, StoryEnd& end)
{
    Slot& slot = slots_[index];
    slot.position = goesHome ? slot.home : slot.position + offset;
    end.run(slot.container, goesHome ? moveTo(seconds, slot.home) : moveBy(seconds, offset));
}

void StoryStage::setSideIn(int index, int side, float seconds, StoryEnd& end)
{
    const Slot& slot = slots_[index];
    slot.container->stopActions();
    slot.container->setPosition(besideTheScreen(side), slot.container->position().y);
    end.run(slot.container, moveTo(seconds, slot.position));
}

void StoryStage::setSideOut(int index, int side, float seconds, StoryEnd& end)
{
    const Slot& slot = slots_[index];
    const float y = slot.container->position().y;
    slot.container->stopActions();
    slot.container->setPosition(slot.position.x, y);
    end.run(slot.container, moveTo(seconds, {besideTheScreen(side), y}));
}

void StoryStage::setJump(int slot, int jumps, int height, int seconds, StoryEnd& end)
{
    end.run(character(slot), jumpBy(seconds, {}, height, jumps));
}

void StoryStage::stopJump(int slot)
{
    if (Sprite* picture = character(slot)) picture->stopActions();
}

void StoryStage::mSetAnchorPoint(int slot, Point anchor)
{
    slots_[slot].anchor = anchor;
    if (Sprite* picture = character(slot)) picture->setAnchor(anchor);
}

void StoryStage::setZOrderChara(int slot)
{
    slots_[slot].container->toFront();
}

void StoryStage::setShake(int slot, const Shake& shake, StoryEnd& end)
{
    shakeNode(*slots_[slot].container, shake, end);
}

void StoryStage::stopShake(int slot)
{
    slots_[slot].container->stopActions();
    setPositionCharaExe(slot);
}

// All at once

void StoryStage::setShakeAll(const Shake& shake, StoryEnd& end)
{
    shakeNode(layer_, shake, end);
}

void StoryStage::stopShakeAll()
{
    layer_.stopActions();
    layer_.setPosition({});
    for (const int slot : StoryMask{StoryMask::kAll}.slots())
        setPositionCharaExe(slot);
}

void StoryStage::fadeAll(int opacity, float seconds, float secondsOfCharacters, StoryEnd& end)
{
    end.run(backgrounds_[0].view, delay(seconds)); // there may be no picture
    for (const Background& background : backgrounds_)
        end.run(background.picture, fadeTo(seconds, opacity));
    for (const Slot& slot : slots_)
        end.run(slot.picture, fadeTo(secondsOfCharacters, opacity));
}

void StoryStage::fadeTintAll(Colour colour, float seconds, StoryEnd& end)
{
    StoryEnd nobody;
    end.run(background(0), tintTo(seconds, colour));
    nobody.run(background(1), tintTo(seconds, colour));
    for (int slot = 0; slot < StoryMask::kSlots; ++slot)
        fadeTintChara(slot, colour, seconds, false, nobody);
}

void StoryStage::removePictures(StoryMask mask)
{
    if (mask.has(StoryMask::kBackgroundA)) removePicture(backgrounds_[0].picture);
    if (mask.has(StoryMask::kBackgroundB)) removePicture(backgrounds_[1].picture);
    for (const int slot : mask.slots())
        removePicture(slots_[slot].picture);
}

void StoryStage::colorOutEffect(Colour colour, float seconds, StoryEnd& end)
{
    veil_->setColour(colour);
    veil_->setOpacity(0);
    end.run(veil_, fadeIn(seconds));
}

void StoryStage::colorInEffect(Colour colour, float seconds, StoryEnd& end)
{
    veil_->setColour(colour);
    veil_->setOpacity(255);
    end.run(veil_, fadeOut(seconds));
}

void StoryStage::titleSet(const std::string& picture)
{
    removePicture(title_);
    title_ = put(&layer_, picture, {0, View::kDesign.height}, Anchor::kUpperLeft, kTitleZ);
}

void StoryStage::setTitleVisible(bool visible)
{
    if (title_) title_->setVisible(visible);
}
