#pragma once

#include "engine/sprite/sprite.h"
#include "game/ui/dialog/ModalLayer.h"

#include <string>

/// A framed message of a quest with a no and a yes, which stand on the left and on the right:
///
///     Ref<QuestMessagePopupLayer> popup = QuestMessagePopupLayer::create();
///     popup->setTitle("つづきから");
///     popup->setCloseButtonCallbackRight(bind(this, &Map::resume));
///     popup->showPopup(this);
///     popup->setLayer(makeMessage(), 220, {160, 250});   // the frame gives it 220 points of height
class QuestMessagePopupLayer : public ModalLayer {
public:
    /// Where it stands in its parent, as z and as tag. Layers below it with this tag stay touchable.
    static constexpr int kPlace = 9999;
    enum Tag {
        kShadeTag = 1,
        kFrameTag,
        kPieceTag,
        kTitleTag,
        kTextAreaTag,
        kContentTag,
        kLeftTag,
        kRightTag
    };

    static engine::Ref<QuestMessagePopupLayer> create() { return engine::make<QuestMessagePopupLayer>(); }
    QuestMessagePopupLayer();

    // To be said before the content is put in.
    void setTitle(const std::string& title) { title_ = title; }
    /// A small line below the text area.
    void setTips(const std::string& tips) { tips_ = tips; }
    /// A picture in the text area, at its own place on the screen.
    void setContext(const engine::Ref<engine::Sprite>& picture) { context_ = picture; }
    /// Whether it darkens the screen.
    void setGrayOut(bool grayOut) { grayOut_ = grayOut; }

    /// Called when the popup has closed on that side. The back key closes it on the left.
    void setCloseButtonCallbackLeft(const engine::Callback& closed) { closedLeft_ = closed; }
    void setCloseButtonCallbackRight(const engine::Callback& closed) { closedRight_ = closed; }

    void showPopup(engine::Node* parent, int z = kPlace, int tag = kPlace);
    /// Draws the frame around the content and opens. Without a content there's nothing to see.
    void setLayer(const engine::Ref<engine::Node>& content, float height, engine::Point position,
                  bool darkGrayOut = false);

    void scaleCloseByLeft() { close(&QuestMessagePopupLayer::removePopupCallBackLeft); }
    void scaleCloseByRight() { close(&QuestMessagePopupLayer::removePopupCallBackRight); }
    /// Closes at once, and calls both sides.
    void noAnimationClose();

    bool backKey() override;

private:
    void showFrame();
    void addTextArea(float top);
    void addTexts(float top);
    void addButton(const char* picture, float x, int tag, void (QuestMessagePopupLayer::*tapped)());
    void close(void (QuestMessagePopupLayer::*closed)());
    bool beginClosing();
    void removePopupCallBackLeft() { removePopup(closedLeft_); }
    void removePopupCallBackRight() { removePopup(closedRight_); }
    void removePopup(const engine::Callback& closed);

    std::string title_, tips_;
    engine::Ref<engine::Sprite> context_;
    engine::Callback closedLeft_, closedRight_;
    float height_ = 100; // of the frame's middle
    bool grayOut_ = true;
    bool darkGrayOut_ = false;
    bool isClosing_ = false;
};
