#include "game/ui/button/MenuItemSpriteButton.h"

#include "engine/director/director.h"
#include "game/ui/animation/UIAnimation.h"
#include "game/ui/button/UtilButtonAnimationObject.h"
#include "game/ui/layer/put.h"

using namespace engine;
using Press = UtilButtonAnimationObject;

namespace {

/// The one that was tapped last and hasn't answered yet.
Weak<MenuItemSpriteButton> answering;

Ref<Action> bounce()
{
    return sequence({together({scaleTo(0.15f, 0.92f, 1), moveBy(0.15f, {0, -4})}),
                     together({scaleTo(0.22f, 1.04f, 1), moveBy(0.15f, {0, 4})}), scaleTo(0.075f, 1)});
}

/// A press ends at the full size, so a picture that is scaled keeps its own inside of another node.
Ref<Node> atFullSize(const Ref<Node>& image)
{
    if (!image || image->scale() == 1) return image;
    const Ref<Node> frame = Node::create();
    frame->setContentSize(image->contentSize() * image->scale());
    frame->setDimsChildren(true);
    put(frame, image, middleOf(frame));
    return frame;
}

bool isLocked(const MenuItem& item)
{
    const Layer* menu = as<Layer>(item.parent());
    return menu && !menu->isTouchable();
}

} // namespace

Ref<MenuItemSpriteButton> MenuItemSpriteButton::create(const Ref<Node>& image, const Callback& tapped)
{
    Ref<MenuItemSpriteButton> button = make<MenuItemSpriteButton>();
    button->mSetImage(image);
    button->onTap(tapped);
    return button;
}

Ref<MenuItemSpriteButton> MenuItemSpriteButton::create(const std::string& picture, const Callback& tapped)
{
    return create(picture.empty() ? nullptr : Sprite::create(picture), tapped);
}

void MenuItemSpriteButton::mSetImage(const Ref<Node>& image)
{
    setNormalPicture(atFullSize(image));
    if (image) Press::pivot(this->image(), {0.5f, 0.6f});
}

Sprite* MenuItemSpriteButton::mGetImageAsSprite() const
{
    return as<Sprite>(image());
}

bool MenuItemSpriteButton::isAnyAnswering()
{
    return answering || UIAnimation::answeringRow();
}

void MenuItemSpriteButton::selected()
{
    MenuItem::selected();
    if (!image()) return;
    switch (kind_) {
    case AnimKind::PushDown: return Press::mRunPushDownButtonAnimation(image(), nullptr, Press::kPress);
    case AnimKind::Bounce:
        if (!image()->isRunning(Press::kPress)) image()->run(bounce(), Press::kPress);
        return;
    case AnimKind::WhiteFlash: return Press::mRunWhiteInOutButtonAnimation(this);
    }
}

void MenuItemSpriteButton::unselected()
{
    MenuItem::unselected();
    if (image() && kind_ == AnimKind::PushDown)
        Press::mRunPushDownButtonAnimation(image(), nullptr, Press::kRelease, true);
}

void MenuItemSpriteButton::activate()
{
    if (!isEnabled() || !image() || isAnyAnswering()) return;
    if (!isOnStage()) return tapped();
    answering = this;
    started_(this);
    wasLocked_ = isLocked(*this);
    after<&MenuItemSpriteButton::answer>(Press::kEffectSeconds + (isRapid_ ? 0 : Press::kWaitSeconds));
}

void MenuItemSpriteButton::answer()
{
    answering = nullptr;
    // A dialog that opened since the tap has taken the touches of all that lies below it.
    if (isLocked(*this) && !wasLocked_) return;
    if (Director::get().isChangingScene()) return; // the back key was faster
    if (isEnabled()) tapped();
}

void MenuItemSpriteButton::onExit()
{
    stopAnswering();
}

void MenuItemSpriteButton::stopAnswering()
{
    if (answering != this) return;
    answering = nullptr;
    stop<&MenuItemSpriteButton::answer>();
}
