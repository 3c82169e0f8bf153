#include "game/ui/dialog/QuestMessagePopupLayer.h"

#include "engine/director/view.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"

using namespace engine;

namespace {

constexpr float kMiddle = View::kCentre.x;
constexpr FontDefinition kTitle{.font = "TT_NewCezanne-B", .size = 14, .shadow = kStandardShadow};
constexpr FontDefinition kTips{
    .font = "TT_NewCezanne-B", .size = 10, .box = {260, 0}, .shadow = kStandardShadow};

} // namespace

QuestMessagePopupLayer::QuestMessagePopupLayer()
    : ModalLayer({.startScale = 0.3f, .fadeInSeconds = 0.55f, .endScale = 0, .shrinkSeconds = 0.4f})
{
}

void QuestMessagePopupLayer::showPopup(Node* parent, int z, int tag)
{
    takeInput(parent, kPlace);
    parent->addChild(this, z, tag);
}

void QuestMessagePopupLayer::setLayer(const Ref<Node>& content, float height, Point position,
                                      bool darkGrayOut)
{
    darkGrayOut_ = darkGrayOut;
    if (!content) return;
    content->setPosition(position);
    addChild(content, kContentTag, kContentTag);
    height_ = height;
    showFrame();
}

// The frame
// ----------------------------------------------------------------------------------------------------

void QuestMessagePopupLayer::showFrame()
{
    constexpr float kWidening = 1.2f;
    const float top = View::kCentre.y + height_ / 2;
    const Ref<Node> frame = Node::create();
    put(frame, "cmn_popup_bg_up.png", {kMiddle, top}, Anchor::kFoot, kPieceTag)->setScaleX(kWidening);
    put(frame, "cmn_popup_bg_middle.png", {kMiddle, top}, Anchor::kTop, kPieceTag)
        ->setScale(kWidening, 2 * height_);
    put(frame, "cmn_popup_bg_under.png", {kMiddle, top - height_}, Anchor::kTop, kPieceTag)
        ->setScaleX(kWidening);
    addChild(frame, kFrameTag, kFrameTag);

    addTexts(top);
    addTextArea(top);
    addButton("cmn_btn_no.png", kMiddle - 56, kLeftTag, &QuestMessagePopupLayer::scaleCloseByLeft);
    addButton("cmn_btn_yes.png", kMiddle + 56, kRightTag, &QuestMessagePopupLayer::scaleCloseByRight);
    if (grayOut_) castShade(darkGrayOut_ ? kDarkShade : kShade, kShadeTag, kShadeTag);
    springUp({});
}

void QuestMessagePopupLayer::addTexts(float top)
{
    put(this, KemoLabelTTF::create(title_, kTitle), {kMiddle, top - 6}, Anchor::kCentre, kTitleTag, kTitleTag)
        ->shortenWidth(16 * kTitle.size);
    put(this, "cmn_line.png", {kMiddle, top - 20}, Anchor::kCentre, kPieceTag, kPieceTag);
    if (tips_.empty()) return;
    put(this, KemoLabelTTF::create(tips_, kTips), {kMiddle, top - height_ + 50}, Anchor::kCentre, kTitleTag,
        kTitleTag);
}

void QuestMessagePopupLayer::addTextArea(float top)
{
    const Ref<Node> area = Node::create();
    put(area, "cmn_txtarea_0001.png", {kMiddle, top - 40}, Anchor::kFoot);
    put(area, "cmn_txtarea_0002.png", {kMiddle, top - 40}, Anchor::kTop)->setScaleY(height_ - 105);
    put(area, "cmn_txtarea_0003.png", {kMiddle, top - height_ + 65}, Anchor::kTop);
    if (context_) area->addChild(context_);
    addChild(area, kTextAreaTag, kTextAreaTag);
}

void QuestMessagePopupLayer::addButton(const char* picture, float x, int tag,
                                       void (QuestMessagePopupLayer::*tapped)())
{
    const Ref<MenuItemSpriteButton> button = MenuItemSpriteButton::create(picture, bind(this, tapped));
    button->setPosition(x, View::kCentre.y - height_ / 2 + 20);
    addChild(MenuSpriteButtonKemo::create({button}), tag, tag);
}

// Closing
// ----------------------------------------------------------------------------------------------------

bool QuestMessagePopupLayer::backKey()
{
    scaleCloseByLeft();
    return true;
}

void QuestMessagePopupLayer::close(void (QuestMessagePopupLayer::*closed)())
{
    if (beginClosing()) shrinkAway(bind(this, closed));
}

void QuestMessagePopupLayer::noAnimationClose()
{
    if (!beginClosing()) return;
    removePopup(closedLeft_);
    closedRight_(this);
}

/// False when it's closing already.
bool QuestMessagePopupLayer::beginClosing()
{
    if (isClosing_) return false;
    isClosing_ = true;
    giveTouchesBack();
    for (int tag : {kShadeTag, kLeftTag, kRightTag})
        removeChild(tag);
    return true;
}

void QuestMessagePopupLayer::removePopup(const Callback& closed)
{
    setVisible(false);
    giveBackKeyBack();
    remove();
    closed(this);
}
