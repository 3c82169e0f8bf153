#include "game/ui/dialog/ModalLayer.h"

#include "engine/action/actions.h"
#include "engine/director/director.h"
#include "engine/director/view.h"
#include "engine/input/touch_router.h"

#include <algorithm>

using namespace engine;

namespace {

constexpr float kSpringSeconds = 0.5f;
constexpr float kSwing = 1.2f;
constexpr float kFadeOutSeconds = 0.2f;
constexpr float kShadeSeconds = 0.6f;
/// So many screens wide is the shade, which must reach the edges while the layer is still small.
constexpr float kShadeSize = 6;

} // namespace

ModalLayer::ModalLayer(const Motion& motion) : motion_(motion) {}

void ModalLayer::takeInput(Node* parent, int touchableTag, Node* keyRoot)
{
    locked_ = parent;
    touchableTag_ = touchableTag;
    touches_.beginInteractionExclusiveControl(true, touchableTag, parent);
    keys_.mDisableHardKeypadEventRecursive(keyRoot ? keyRoot : parent);
    setHearsBackKey(true);
    startUpdate();
}

void ModalLayer::giveTouchesBack()
{
    if (!locked_) return; // the screen has them, and may have changed them since
    locked_ = nullptr;
    stopUpdate();
    touches_.endInteractionExclusiveControl();
}

void ModalLayer::giveBackKeyBack()
{
    setHearsBackKey(false);
    keys_.mLoadKeypadInteraction();
}

/// It leaves the stage also when another screen covers its own. Then it keeps what it has.
void ModalLayer::onExit()
{
    Director::get().post([self = Weak<ModalLayer>(this)] {
        if (self) self->checkWhetherRemoved();
    });
}

void ModalLayer::checkWhetherRemoved()
{
    const Node* root = this;
    while (root->parent())
        root = root->parent();
    if (as<Scene>(root)) return;
    giveTouchesBack();
    giveBackKeyBack();
}

void ModalLayer::update(float)
{
    keepLocked();
}

void ModalLayer::keepLocked()
{
    if (!locked_) return;
    if (lastSeen_ == 0) letGoOfThoseAbove();
    uint64_t newest = lastSeen_;
    for (Layer* layer : TouchRouter::get().layers()) {
        if (layer->stageOrder() <= lastSeen_) {
            lockAgain(*layer);
            continue;
        }
        newest = std::max(newest, layer->stageOrder());
        if (!isDrawnBelow(layer)) continue;
        touches_.extendInteractionExclusiveControl(true, touchableTag_, layer);
        keys_.lock(layer);
    }
    lastSeen_ = newest;
}

/// One that opens under an open dialog is locked by it. If it locked the dialog too, neither could be
/// answered.
void ModalLayer::letGoOfThoseAbove()
{
    for (Node* sibling : locked_->children()) {
        const ModalLayer* above = as<ModalLayer>(sibling);
        if (!above || !above->locked_ || above->z() <= z()) continue;
        touches_.letGo(sibling);
        keys_.letGo(sibling);
    }
}

/// A screen may get ready under a dialog, and switch on what it then needs.
void ModalLayer::lockAgain(Layer& layer)
{
    if (!layer.isTouchable() && !layer.hearsBackKey()) return;
    if (&layer != locked_.get() && !isDrawnBelow(&layer)) return;
    if (layer.tag() != touchableTag_) touches_.lockAgain(layer);
    keys_.lockAgain(layer);
}

bool ModalLayer::isDrawnBelow(const Node* node) const
{
    while (node && node->parent() != locked_.get())
        node = node->parent();
    return node && node != this && node->z() < z();
}

void ModalLayer::springUp(const Callback& opened)
{
    stopActions(); // another content may come while the first one still opens
    setScale(motion_.startScale);
    run(sequence(
        {together({eased(scaleTo(kSpringSeconds, 1), elasticOut(kSwing)), fadeIn(motion_.fadeInSeconds)}),
         call(opened)}));
}

void ModalLayer::shrinkAway(const Callback& closed)
{
    // Who taps now means the screen behind it.
    for (Node* part : children())
        touches_.setInteractionExclusiveControl(true, kNobody, part);
    stopActions(); // nobody hears of an opening that didn't end, and what has half come goes from there
    run(sequence({together({eased(scaleTo(motion_.shrinkSeconds, motion_.endScale), expoInOut),
                            fadeTo(kFadeOutSeconds, 0)}),
                  call(closed)}));
}

void ModalLayer::castShade(int darkness, int z, int tag)
{
    Ref<ColorLayer> shade = ColorLayer::create(kBlack, 0, View::kDesign * kShadeSize);
    shade->setPosition(View::kCentre - Point{View::kDesign.width, View::kDesign.height} * (kShadeSize / 2));
    shade->run(eased(fadeTo(kShadeSeconds, darkness), expoInOut));
    addChild(shade, z, tag);
}
