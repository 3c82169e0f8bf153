#include "game/ui/dialog/CommonPopupLayer.h"

#include "engine/director/view.h"
#include "framework/core/log/Log.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/label/KemoLabelTTF.h"

using namespace engine;

namespace {

constexpr FontDefinition kBody{
    .font = "TT_NewCezanne-M", .size = 14, .box = {270, 0}, .vertical = VerticalAlign::Top};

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
    for (int tag : {kContentTag, kFrameTag, kShadeTag, kMenuTag})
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
    Ref<PopupFrame> frame =
        PopupFrame::create({View::kCentre.y + contentHeight_ / 2, contentHeight_, title_, titleImage_});
    frame->setVisible(frameVisible_);
    addChild(frame, 2, kFrameTag);
    if (hasCloseButton_) {
        Ref<Menu> menu = frame->createCloseMenu(bind(this, &CommonPopupLayer::scaleClose), closeButtonImage_);
        menu->setEnabled(false);
        addChild(menu, 6, kMenuTag);
    }
    if (!springsUp_) return setEnableMenuButton();
    castShade(darkGrayOut_ ? kDarkShade : kShade, 1, kShadeTag);
    springUp(bind(this, &CommonPopupLayer::callbackPopupOpened));
}

void CommonPopupLayer::addContentsPos(Point offset)
{
    for (int tag : {kFrameTag, kContentTag, kMenuTag})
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
