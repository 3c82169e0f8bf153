// Dialogs of many lines: what something costs, what the player has, what can't be undone. Each adds its lines
// from the top, and the panel becomes as high as they need.

#include "engine/sprite/sprite.h"
#include "game/core/records/GameStruct.h"
#include "game/core/records/UserInfo.h"
#include "game/ui/dialog/KemoDialogCommonLayout.h"
#include "game/ui/sprite/Ny9Sprite.h"

#include <algorithm>

using namespace engine;

namespace {

class StackedLayout : public KemoDialogCommonLayout {
public:
    /// `height` is what the framed texts take at least.
    explicit StackedLayout(float height) : contextHeight_(height) {}

protected:
    void mAddTitle(const std::string& title, float fontSize = 16)
    {
        FontDefinition looks = kTitle;
        looks.size = fontSize;
        const Ref<KemoLabelTTF> label = KemoLabelTTF::create(title, looks);
        label->shortenWidth(kTextWidth);
        addBelow(label, 4);
        addBelow(Sprite::createOrEmpty("cmn_line.png"), 10);
    }

    void mAddDescription(const std::string& message) override { addLines(message, kWhite, 6); }
    void mAddAnnotation(const std::string& text, Colour color) { addLines(text, color, 4); }
    void mAddErrMsg(const std::string& text, Colour color) { addLines(text, color, 4); }
    /// "所持ダイヤ： 12 個"; the value has the colour.
    void mAddTips(const std::string& label, const std::string& value, Colour color)
    {
        const Ref<Node> line = Node::create();
        const Ref<KemoLabelTTF> what = KemoLabelTTF::create(label, "TT_NewCezanne-M", kFontSize);
        const Ref<KemoLabelTTF> count = KemoLabelTTF::create(value, {.size = kFontSize, .colour = color});
        for (const Ref<KemoLabelTTF>& text : {what, count}) {
            text->setAnchor(0, 0);
            text->setPosition(line->contentSize().width, 0);
            line->setContentSize(
                {line->contentSize().width + text->contentSize().width, text->contentSize().height});
            line->addChild(text);
        }
        line->setScale(std::min(1.0f, kTextWidth / std::max(1.0f, line->contentSize().width)));
        addBelow(line, 4, Align::Left);
    }

    void beginFrame()
    {
        frameTop_ = cursorY_;
        cursorY_ -= kFrameMargin;
    }
    void endFrame()
    {
        const float height = std::max(contextHeight_ + 25, frameTop_ - cursorY_ + kFrameMargin - 4);
        addChild(frame({kCentre.x, frameTop_}, height), 2); // before the panel, which comes last
        cursorY_ = frameTop_ - height - 16;
    }

    void addLines(const std::string& text, Colour color, float gap, float fontSize = kFontSize,
                  Align align = Align::Left)
    {
        if (text.empty()) return;
        addBelow(KemoLabelTTF::create(
                     text, {.size = fontSize, .box = {kTextWidth, 0}, .align = align, .colour = color}),
                 gap, Align::Left);
    }

    /// The buttons side by side, and the panel behind it all.
    void finish(const Items& buttons)
    {
        constexpr float kBetween = 8, kFoot = 16;
        float width = -kBetween, height = 0;
        for (const Ref<MenuItem>& button : buttons) {
            width += button->contentSize().width + kBetween;
            height = std::max(height, button->contentSize().height);
        }
        float x = kCentre.x - width / 2;
        for (const Ref<MenuItem>& button : buttons) {
            const float half = button->contentSize().width / 2;
            button->setPosition(button->position() + Point{x + half, cursorY_ - height / 2});
            x += 2 * half + kBetween;
        }
        mAddMenu(buttons);

        const float panelHeight = kFoot - cursorY_ + height;
        const Point top{0, mGetDialogPoint().y + panelHeight / 2};
        for (Node* part : children())
            part->setPosition(part->position() + top);
        mAddBackground(panelHeight);
    }

    /// No, if there's one, and yes. Their offsets count from where they would stand.
    Items row(const ButtonInitParameter& yes, const ButtonInitParameter& no)
    {
        Items items;
        if (!no.image.empty()) items.push_back(noButton(no.image, no.offset));
        items.push_back(yesButton(mayPay(yes.image) ? yes.image : "", yes.offset));
        return items;
    }

    /// Who may not buy diamonds sees no way to the shop.
    static bool mayPay(const std::string& image)
    {
        return image != "cmn_btn_buy.png" || !GameStruct::sCurrentUserReservdword.disablePayment;
    }

private:
    static constexpr float kFontSize = 12;
    static constexpr float kTextWidth = 224;
    static constexpr float kFrameMargin = 8;

    void addBelow(const Ref<Node>& node, float gap, Align align = Align::Centre)
    {
        const bool isLeft = align == Align::Left;
        node->setAnchor(isLeft ? 0 : 0.5f, 1);
        node->setPosition(isLeft ? kCentre.x - kTextWidth / 2 : kCentre.x, cursorY_);
        addChild(node, 4);
        cursorY_ -= node->contentSize().height * node->scaleY() + gap;
    }

    float contextHeight_;
    float cursorY_ = -16; ///< from the panel's upper edge down
    float frameTop_ = 0;
};

/// What something costs: before a draw, an exchange, a recovery.
class KemoDialogSpriteGashaConfirm : public StackedLayout {
public:
    using StackedLayout::StackedLayout;

    void mCreateLayoutGashaConfirm(const std::string& title, const std::string& message,
                                   const ColorMessage& note, const std::string& tipsLabel,
                                   const ColorMessage& tipsValue, const ColorMessage& error,
                                   const std::string& yesImage, const std::string& noImage)
    {
        mAddTitle(title);
        beginFrame();
        mAddDescription(message);
        mAddAnnotation(note.text, note.color);
        mAddTips(tipsLabel, tipsValue.text, tipsValue.color);
        mAddErrMsg(error.text, error.color);
        endFrame();
        finish(row({yesImage}, {noImage}));
    }
};

/// A heading that says what matters, and the small print below it.
class KemoDialogHeadingTips : public StackedLayout {
public:
    KemoDialogHeadingTips() : StackedLayout(0) {}

    void mCreateLayoutTips(const std::string& title, const std::string& heading, const std::string& message,
                           Align alignment, const ButtonInitParameter& yes, const ButtonInitParameter& no)
    {
        mAddTitle(title, 14);
        beginFrame();
        addLines(heading, kWhite, 0, 16, Align::Centre);
        endFrame();
        addLines(message, kWhite, 10, 12, alignment);
        finish(row(yes, no));
    }
};

} // namespace

using Dialog = DialogKinds::Dialog;

Dialog DialogKinds::createDialogTrialGashaConfirm(Text title, Text message, Text noImage, Text yesImage,
                                                  Text tipsLabel, const ColorMessage& tipsValue,
                                                  const ColorMessage& error, float height,
                                                  const ColorMessage& note)
{
    const Ref<KemoDialogSpriteGashaConfirm> dialog = make<KemoDialogSpriteGashaConfirm>(height);
    dialog->mCreateLayoutGashaConfirm(title, message, note, tipsLabel, tipsValue, error, yesImage, noImage);
    return dialog;
}

Dialog DialogKinds::createDialogGashaConfirm(Text title, Text message, Text noImage, Text yesImage,
                                             Text tipsLabel, Text tipsValue, Colour color, float height,
                                             Text error)
{
    return createDialogTrialGashaConfirm(title, message, noImage, yesImage, tipsLabel, {tipsValue, color},
                                         {error, color}, height, {});
}

Dialog DialogKinds::createDialogGashaConfirm(Text title, Text message, Text tipsLabel, Text tipsValue,
                                             Colour color, float height, Text error)
{
    return createDialogGashaConfirm(title, message, "gasha_btn_cancel.png", "gasha_btn.png", tipsLabel,
                                    tipsValue, color, height, error);
}

Dialog DialogKinds::createDialogSoulChipRecovery(Text title, Text message, Text noImage, Text yesImage,
                                                 Text tipsLabel, Text tipsValue, Colour color, float height,
                                                 Text error)
{
    return createDialogGashaConfirm(title, message, noImage, yesImage, tipsLabel, tipsValue, color, height,
                                    error);
}

Dialog DialogKinds::createDialogSoulChipRecovery(Text title, Text message, Text tipsLabel, Text tipsValue,
                                                 Colour color, float height, Text error)
{
    return createDialogGashaConfirm(title, message, "cmn_btn_no.png", "cmn_btn_yes.png", tipsLabel, tipsValue,
                                    color, height, error);
}

Dialog DialogKinds::createDialogOKwithTipsAndErr(Text title, Text message, Text buttonImage, Text tipsLabel,
                                                 Text tipsValue, Text error, Colour color, float height)
{
    return createDialogGashaConfirm(title, message, "", buttonImage, tipsLabel, tipsValue, color, height,
                                    error);
}

Dialog DialogKinds::createDialogTipsYesNo(Text title, Text heading, Text message,
                                          const ButtonInitParameter& yes, const ButtonInitParameter& no,
                                          Align alignment)
{
    const Ref<KemoDialogHeadingTips> dialog = make<KemoDialogHeadingTips>();
    dialog->mCreateLayoutTips(title, heading, message, alignment, yes, no);
    return dialog;
}

Dialog DialogKinds::createDialogTipsOK(Text title, Text heading, Text message, Align alignment)
{
    return createDialogTipsYesNo(title, heading, message, {"cmn_btn_ok.png"}, {}, alignment);
}
