#include "game/ui/help/HelpImageLayer.h"

#include "engine/action/actions.h"
#include "engine/director/view.h"
#include "engine/sprite/sprite.h"
#include "framework/ui/GXListView.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"

using namespace engine;

namespace {

constexpr Colour kInactive{128, 128, 128};
constexpr float kGrowSeconds = 0.5f;
constexpr float kShrinkSeconds = 0.2f;

Ref<Sprite> closePicture()
{
    Ref<Sprite> picture = Sprite::createOrEmpty("cmn_close_btn.png");
    picture->run(fadeIn(0.3f));
    return picture;
}

} // namespace

void HelpImageLayer::showText(Node* parent, const std::string& page, const std::string& text)
{
    const Ref<GXListView> list = GXListView::create({20, 404}, {280, 330});
    list->addItem(Sprite::createOrEmpty(text));
    list->buildListView();
    const Ref<Layer> content = Layer::create();
    content->setContentSize({280, 405});
    content->addChild(list);
    create(page)->showHelp(parent, content);
}

Ref<HelpImageLayer> HelpImageLayer::create(const std::string& picture, float closeDelay)
{
    return make<HelpImageLayer>(picture, closeDelay);
}

HelpImageLayer::HelpImageLayer(const std::string& picture, float closeDelay, Point closeButton)
    : ModalLayer({}), picture_(picture), closeDelay_(closeDelay), closeButton_(closeButton)
{
}

// Coming
// -----------------------------------------------------------------------------------------------------

void HelpImageLayer::showHelp(Node* parent, const Ref<Layer>& scrolling, const Callback& closed)
{
    closed_ = closed;
    takeInput(parent, kTouchableTag);
    showGrayOut();
    showHelpImage(scrolling);
    if (closeDelay_ > 0) {
        showNonActiveCloseButton();
        after<&HelpImageLayer::showActiveCloseButton>(kGrowSeconds + closeDelay_);
    } else {
        showActiveCloseButton();
    }
    parent->addChild(this, kPlace, kPlace);
}

void HelpImageLayer::showGrayOut()
{
    Ref<ColorLayer> shade = ColorLayer::create(kBlack, 0);
    shade->run(eased(fadeTo(0.8f, 165), expoInOut));
    addChild(shade, kGrayOutTag, kGrayOutTag);
}

void HelpImageLayer::showHelpImage(const Ref<Layer>& scrolling)
{
    Ref<Sprite> picture = Sprite::create(picture_);
    if (!picture) return;
    picture->setAnchor(0, 0);
    picture->setPosition(View::kCentre);
    picture->setScale(0.2f);
    picture->setDimsChildren(true);
    picture->run(together({eased(scaleTo(kGrowSeconds, 1), elasticOut(1.2f)), fadeIn(0.4f),
                           eased(moveTo(kGrowSeconds, {0, 0}), elasticOut(1.2f))}));
    if (scrolling) picture->addChild(scrolling, kScrollTag, kScrollTag);
    addChild(picture, kPictureTag, kPictureTag);
}

void HelpImageLayer::showNonActiveCloseButton()
{
    Ref<Sprite> picture = closePicture();
    picture->setColour(kInactive);
    picture->setPosition(closeButton_);
    addChild(picture, kCloseTag, kCloseTag);
}

void HelpImageLayer::showActiveCloseButton()
{
    removeChild(kCloseTag);
    Ref<MenuItemSpriteButton> button =
        MenuItemSpriteButton::create(closePicture(), bind(this, &HelpImageLayer::removeHelpLayer));
    button->setPosition(closeButton_);
    addChild(MenuSpriteButtonKemo::create({button}), kCloseTag, kCloseTag);
}

// Going
// ------------------------------------------------------------------------------------------------------

bool HelpImageLayer::backKey()
{
    removeHelpLayer();
    return true;
}

void HelpImageLayer::removeHelpLayer()
{
    if (std::exchange(isClosing_, true)) return;
    stop<&HelpImageLayer::showActiveCloseButton>();
    giveTouchesBack();
    child(kGrayOutTag)->run(sequence({fadeTo(kGrowSeconds, 0), call(bind(this, [this] { remove(); }))}));
    removeChild(kCloseTag);
    removeHelpImage();
}

void HelpImageLayer::removeHelpImage()
{
    Node* picture = child(kPictureTag);
    if (!picture) return removeCallback();
    picture->stopActions(); // it may still be coming
    picture->run(sequence({together({eased(scaleTo(kShrinkSeconds, 0), elasticOut(0.6f)), fadeTo(0.1f, 0),
                                     eased(moveTo(kShrinkSeconds, View::kCentre), elasticOut(0.6f))}),
                           call(bind(this, &HelpImageLayer::removeCallback)), removeSelf()}));
}

void HelpImageLayer::removeCallback()
{
    giveBackKeyBack();
    closed_(this);
}
