#pragma once

#include "game/ui/dialog/ModalLayer.h"
#include "game/ui/dialog/PopupFrame.h"

/// The framed popup: a title, whatever a screen puts into it, and a button that closes it.
///
///     Ref<CommonPopupLayer> popup = CommonPopupLayer::create();
///     popup->setTitle("アイテム");
///     popup->setLayer(makeItemDetails(item), 200, {0, 0});   // the frame gives it 200 points of height
///     popup->showPopup(this);
///
/// The frame stands in the middle of the screen. The content keeps the place that it's given.
class CommonPopupLayer : public ModalLayer {
public:
    /// Where it stands in its parent, as z and as tag: screens find an open popup by it. Layers below it with
    /// this tag stay touchable.
    static constexpr int kPlace = 9999;
    enum Tag { kShadeTag = 1, kFrameTag = 2, kContentTag = 5, kMenuTag = 6 };

    static engine::Ref<CommonPopupLayer> create() { return engine::make<CommonPopupLayer>(); }
    CommonPopupLayer();

    // What the frame looks like. To be said before the content is put in.
    void setTitle(const std::string& title) { title_ = title; }
    /// A picture in place of the frame's upper end.
    void setTitleImage(const std::string& picture) { titleImage_ = picture; }
    void setCloseButtonImage(const std::string& picture) { closeButtonImage_ = picture; }
    void setHasCloseButton(bool has) { hasCloseButton_ = has; }
    void setFrameVisible(bool visible) { frameVisible_ = visible; }
    /// Without it the popup is there at once, and the screen stays light.
    void setOpenAnime(bool animated) { springsUp_ = animated; }

    /// Puts a frame around the content: `height` points of it, and the ends. A null content is no popup.
    void setLayer(const engine::Ref<engine::Node>& content, float height, engine::Point position,
                  bool darkGrayOut = false);
    /// Shows another content, in a new frame.
    void setChangeLayer(const engine::Ref<engine::Node>& content, float height, engine::Point position,
                        bool darkGrayOut = false);
    /// A text in place of a content.
    void setBody(const std::string& text);
    /// Moves the frame with all that's in it.
    void addContentsPos(engine::Point offset);

    void setOpenedCallback(const engine::Callback& opened) { opened_ = opened; }
    void setCloseButtonCallback(const engine::Callback& closed) { closed_ = closed; }

    void showPopup(engine::Node* parent) { showPopup(parent, kPlace, kPlace); }
    void showPopup(engine::Node* parent, int z, int tag);
    /// The screen below has changed: locks what has come to it.
    void updateInteractionExclusiveControlState() { keepLocked(); }

    void scaleClose();
    void noAnimationclose();
    /// Whether it's on its way out.
    bool getClosedButton() const { return isClosing_; }
    void setClosedButton(bool closing) { isClosing_ = closing; }

    bool backKey() override;

private:
    void showFrame();
    void callbackPopupOpened();
    void setEnableMenuButton();
    void beginClosing();
    void removePopupCallBack();

    std::string title_, titleImage_;
    std::string closeButtonImage_ = PopupFrame::kCloseButtonImage;
    bool hasCloseButton_ = true;
    bool frameVisible_ = true;
    bool springsUp_ = true;
    bool darkGrayOut_ = false;
    bool isOpen_ = false;
    bool isClosing_ = false;
    float contentHeight_ = 100;
    engine::Callback opened_, closed_;
};
