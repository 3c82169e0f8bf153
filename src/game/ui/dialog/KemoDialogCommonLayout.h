#pragma once

#include "engine/director/view.h"
#include "game/ui/dialog/KemoDialog.h"
#include "game/ui/label/KemoLabelTTF.h"

/// The look that dialogs share: a panel, a title over a rule, a framed text, buttons below.
///
/// A kind of dialog is a class that says which buttons it has, and a layout that calls the parts in order.
/// All places are meant for a message of a few lines. When it's longer, the frame and the panel grow with it,
/// and what stands above and below makes way.
class KemoDialogCommonLayout : public KemoDialog {
public:
    static constexpr float kPanelWidth = 270;
    static constexpr float kPanelHeight = 170;
    static constexpr float kTitledPanelHeight = 200;

    void mCreateLayout(const std::string& message, float height = kPanelHeight);
    void mCreateLayoutWithoutFrame(const std::string& message, float height = kPanelHeight);
    void mCreateLayoutWithTips(const std::string& message, const std::string& tips, engine::Colour color);
    void mCreateLayoutWithTitle(const std::string& message, const std::string& title,
                                float height = kTitledPanelHeight, float titleOffset = 95);
    void mCreateLayoutWithTitleAndNode(const std::string& message, const std::string& title,
                                       const engine::Ref<engine::Node>& node);
    void mCreateLayoutWithBaseViewAndTitle(const engine::Ref<engine::Node>& node, const std::string& title);

protected:
    static constexpr engine::Point kCentre = engine::View::kCentre;
    /// The middle of the panel.
    static constexpr engine::Point mGetDialogPoint() { return kCentre + engine::Point{0, 20}; }
    /// The line from which the buttons' heights count.
    static constexpr float mGetMenuPositionY() { return kCentre.y - 55; }
    static constexpr float kFrameHeight = 90;
    static constexpr float kTitleWidth = 240;

    /// Eighteen letters a line.
    static constexpr FontDefinition kBody{.size = 12,
                                          .box = {216, 0},
                                          .align = engine::Align::Left,
                                          .vertical = engine::VerticalAlign::Top,
                                          .shadow = kStandardShadow};
    static constexpr FontDefinition kTitle{.font = "TT_NewCezanne-B", .size = 16, .shadow = kStandardShadow};

    // What a kind of dialog decides
    virtual Items mCreateMenuItems() { return {}; }
    virtual void mAddDescription(const std::string& message);
    virtual void mAddDescriptionWithHeaderTitle(const std::string& message, const std::string& title,
                                                float offset);

    // The parts
    void mAddBackground(float height);
    void mAddDescriptionWithoutFrame(const std::string& message);
    void mAddDescriptionWithTips(const std::string& message, const std::string& tips, engine::Colour color);
    void mAddNodeWithHeaderTitle(const engine::Ref<engine::Node>& node, const std::string& title,
                                 float offset);
    void mAddHeaderTitle(const std::string& title, float offset);
    engine::Ref<KemoLabelTTF> addText(const std::string& text, const FontDefinition& looks,
                                      engine::Point topLeft);
    /// Puts the frame around a text that begins at `top`. It's higher than `height` when the text needs it.
    void mAddMessageFrame(float top, float textHeight, float height = kFrameHeight);
    void mAddMessageFrame(const KemoLabelTTF& text, float height = kFrameHeight)
    {
        mAddMessageFrame(text.position().y, text.contentSize().height, height);
    }
    /// The dialog gets that much higher.
    void needRoom(float more);
    float extraRoom() const { return extraRoom_; }
    /// The three pieces of a frame. Its middle reaches from `top` so far down.
    static engine::Ref<engine::Node> frame(engine::Point top, float height);

    // The buttons. Without an image there's one that nobody can see or tap.
    engine::Ref<engine::MenuItem> button(const engine::Ref<engine::Node>& image, engine::Point place,
                                         int result);
    engine::Ref<engine::MenuItem> yesButton(const std::string& picture, engine::Point place);
    engine::Ref<engine::MenuItem> noButton(const std::string& picture, engine::Point place);
    /// "はい" and "いいえ" so far above the buttons' line.
    Items yesAndNo(float height);
    /// No and yes hang from `y`, `margin` from the screen's edges; without a picture for no, yes is in the
    /// middle.
    Items buttonRow(const ButtonInitParameter& yes, const ButtonInitParameter& no, float y, float margin);

    /// Closes a layout: adds the buttons, and makes room for a long message.
    void mAddButtons();
    void makeRoom();

private:
    float extraRoom_ = 0;
};
