// The draw buttons are pictures in the list's rows, so that a finger on them can still scroll: the list tells
// which row was touched.

#include "gacha/top/GashaIndexScene.h"

#include "engine/action/actions.h"
#include "engine/director/view.h"
#include "gacha/top/GashaHeader.h"
#include "game/core/loading/LoadingLock.h"
#include "game/core/sound/SoundManager.h"
#include "game/ui/layer/TouchEffectLayer.h"
#include "game/ui/layer/put.h"
#include "game/ui/tutorial/Guide.h"

using namespace engine;

namespace {

constexpr float kSeconds = 0.15f;
constexpr Colour kPressed{200, 200, 200};

void showPushedAnimation(Node* button)
{
    constexpr float kSunk = 0.97f;
    button->run(together({scaleTo(kSeconds, kSunk), tintTo(kSeconds, kPressed)}));
}

} // namespace

/// Null where no button is, or one that doesn't answer, or where a menu's small button lies on it.
GashaIndexScene::Button* GashaIndexScene::buttonAt(Node* item, Point finger)
{
    Button* found = nullptr;
    engine::visit(item, [&](Node* node) {
        if (!Rect({}, node->contentSize()).contains(node->toLocal(finger))) return;
        Button* button = as<Button>(node);
        if (button && button->tag() > 0) found = button;
        if (as<MenuItem>(node)) found = nullptr;
    });
    return found;
}

/// For the lesson. Where its row stands depends on the panel above.
void GashaIndexScene::pointAtSingleDraw()
{
    engine::visit(list_, [this](Node* node) {
        const Button* button = as<Button>(node);
        if (!button || button->tag() != kSingle) return;
        const Point place{View::kCentre.x, button->toWorld(middleOf(button)).y};
        addChild(Guide::createSmallFinger(place), 18, kFingerTag);
    });
}

void GashaIndexScene::itemTouchBegan(GXListView*, GXListViewEventArgs* args)
{
    pressed_ = buttonAt(args->item, args->touch->location());
    if (isLesson() && pressed_ && pressed_->tag() != kSingle) pressed_ = nullptr;
    if (pressed_) showPushedAnimation(pressed_);
}

void GashaIndexScene::itemTouchSelected(GXListView*, GXListViewEventArgs* args)
{
    if (recommendation_ && args->item == recommendation_) return recommendation_->showAnimation();
    if (!pressed_) return;
    SoundManager::getAudio()->playSE(SOUND_SE::kDecide);
    selected_ = pressed_.get();
    // Nothing else can be tapped until the button has answered.
    showReleasedAnimation(selected_, bind(this, [this, lock = lockForLoading(this)]() mutable {
                              menuGashaCallback();
                              lock = nullptr;
                          }));
    pressed_ = nullptr;
}

void GashaIndexScene::itemTouchEnded(GXListView*, GXListViewEventArgs*)
{
    if (pressed_) showReleasedAnimation(pressed_, {});
    setFistAreaForPellin();
}

void GashaIndexScene::itemTouchCancelled(GXListView*, GXListViewEventArgs* args)
{
    itemTouchEnded(nullptr, args);
    pressed_ = nullptr;
}

void GashaIndexScene::showReleasedAnimation(Node* button, const Callback& after)
{
    constexpr float kWait = 0.2f;
    if (after)
        header()->lockTouch();
    else
        button->stopActions();
    button->run(
        sequence({together({scaleTo(kSeconds, 1), tintTo(kSeconds, kWhite)}), delay(kWait), call(after)}));
}

/// The season's animation plays under a finger on the footer, and on the panel that advertises units,
/// wherever that has been scrolled to.
void GashaIndexScene::setFistAreaForPellin()
{
    constexpr Size kFooterArea{320, 60};
    TouchEffectLayer* effect = child<TouchEffectLayer>(kTouchEffectTag);
    effect->resetFistEffectSize();
    effect->setFistEffectSize({}, kFooterArea);
    if (recommendation_)
        effect->setFistEffectSize(recommendation_->toWorld({}), recommendation_->contentSize());
}
