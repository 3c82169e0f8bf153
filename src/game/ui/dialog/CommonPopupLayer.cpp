#include "game/ui/dialog/CommonPopupLayer.h"

#include "engine/director/view.h"
#include "engine/sprite/sprite.h"
#include "framework/core/log/Log.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/label/KemoLabelTTF.h"

using namespace engine;

namespace {

constexpr FontDefinition kTitle{.font = "TT_NewCezanne-B", .size = 16};
constexpr FontDefinition kBody{
    .font = "TT_NewCezanne-M", .size = 14, .box = {270, 0}, .vertical = VerticalAlign::Top};
constexpr float kTitleWidth = 176;

Node* rootOf(Node* node)
{
    while (node->parent())
        node = node->parent();
    return node;
}

} // namespace

CommonPopupLayer::CommonPopupLayer()
    : ModalLayer({.startScale = 0.3f, .fadeInSeconds = 0.55f, .endScale = 0, .shrinkSeconds = 0.4f})
{
}

// The frame and what is in it
// ----------------------------------------------------------------------------------------------------

void CommonPopupLayer::setLayer(const Ref<Node>& content, float height, Point position, bool darkGrayOut)
{
    darkGrayOut_ = darkGrayOut;
    if (!content) return;
    content->setPosition(position);
    addChild(content, 4, kContentTag);
    contentHeight_ = height;
    showFrame();
}

void CommonPopupLayer::setChangeLayer(const Ref<Node>& content, float height, Point position,
                                      bool darkGrayOut)
{
    isOpen_ = false;
    for (int tag : {kContentTag, kFrameTag, kShadeTag, kTopTag, kTitleTag, kMenuTag})
        removeChild(tag);
    setLayer(content, height, position, darkGrayOut);
}

void CommonPopupLayer::setBody(const std::string& text)
{
    if (text.empty()) return;
    Ref<KemoLabelTTF> body = KemoLabelTTF::create(text, kBody);
    body->setPosition(View::kCentre);
    addChild(body, 5);
    contentHeight_ = std::max(contentHeight_, body->contentSize().height + 10);
    showFrame();
}

void CommonPopupLayer::showFrame()
{
    addChild(createFrame(contentHeight_), 2, kFrameTag);
    if (!springsUp_) return setEnableMenuButton();
    castShade(darkGrayOut_ ? kDarkShade : kShade, 1, kShadeTag);
    springUp(bind(this, &CommonPopupLayer::callbackPopupOpened));
}

/// The middle and the lower end; the upper end and the title lie before the content.
Ref<Node> CommonPopupLayer::createFrame(float height)
{
    const Point upper = View::kCentre + Point{0, height / 2};
    const std::string plain = title_.empty() ? "cmn_frame_up.png" : "cmn_frame_title.png";
    Ref<Sprite> top = Sprite::createOrEmpty(titleImage_.empty() ? plain : titleImage_);
    top->setAnchor(0.5f, 0);
    top->setPosition(upper);
    top->setVisible(frameVisible_);
    addChild(top, 3, kTopTag);
    addTitle(upper + Point{0, 18});

    Ref<Node> frame = Sprite::create();
    Ref<Sprite> middle = Sprite::createOrEmpty("cmn_frame_middle.png");
    middle->setScaleY(2 * height);
    Ref<Sprite> foot = Sprite::createOrEmpty("cmn_frame_under.png");
    for (const auto& [piece, y] : {std::pair(middle, upper.y), std::pair(foot, upper.y - height)}) {
        piece->setAnchor(0.5f, 1);
        piece->setPosition(upper.x, y);
        piece->setVisible(frameVisible_);
        frame->addChild(piece);
    }
    if (hasCloseButton_) addCloseButton({upper.x, foot->position().y - 25});
    return frame;
}

void CommonPopupLayer::addTitle(Point place)
{
    Ref<KemoLabelTTF> title = KemoLabelTTF::create(title_, kTitle);
    title->shortenWidth(kTitleWidth);
    title->setPosition(place);
    title->setVisible(frameVisible_);
    addChild(title, 3, kTitleTag);
}

void CommonPopupLayer::addCloseButton(Point place)
{
    Ref<MenuItemSpriteButton> button =
        MenuItemSpriteButton::create(closeButtonImage_, bind(this, &CommonPopupLayer::scaleClose));
    button->setIsRapid(true);
    button->setPosition(place);
    Ref<MenuSpriteButtonKemo> menu = MenuSpriteButtonKemo::create({button});
    menu->setEnabled(false);
    addChild(menu, 6, kMenuTag);
}

void CommonPopupLayer::addContentsPos(Point offset)
{
    for (int tag : {kFrameTag, kTopTag, kTitleTag, kContentTag, kMenuTag})
        if (Node* part = child(tag)) part->setPosition(part->position() + offset);
}

// Coming and going
// ----------------------------------------------------------------------------------------------------

void CommonPopupLayer::showPopup(Node* parent, int z, int tag)
{
    takeInput(parent, kPlace, rootOf(parent));
    parent->addChild(this, z, tag);
}

void CommonPopupLayer::callbackPopupOpened()
{
    setEnableMenuButton();
    opened_(this);
}

void CommonPopupLayer::setEnableMenuButton()
{
    isOpen_ = true;
    if (Menu* menu = child<Menu>(kMenuTag)) menu->setEnabled(true);
}

bool CommonPopupLayer::backKey()
{
    if (!isOpen_) return true;
    GX_independence_log(kLogTrace, "CommonPopupLayer", "keyBackClicked");
    scaleClose();
    return true;
}

void CommonPopupLayer::scaleClose()
{
    if (isClosing_) return;
    beginClosing();
    shrinkAway(bind(this, &CommonPopupLayer::removePopupCallBack));
}

void CommonPopupLayer::noAnimationclose()
{
    if (isClosing_) return;
    beginClosing();
    removePopupCallBack();
}

void CommonPopupLayer::beginClosing()
{
    isClosing_ = true;
    isOpen_ = false;
    giveTouchesBack();
    removeChild(kMenuTag);
    removeChild(kShadeTag);
}

void CommonPopupLayer::removePopupCallBack()
{
    setVisible(false);
    giveBackKeyBack();
    closed_(this);
    remove();
}
