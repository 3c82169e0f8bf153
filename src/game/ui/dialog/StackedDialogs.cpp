// Dialogs of many lines: what something costs, what the player has, what can't be undone. Each adds its lines
// from the top of a box whose height the caller gives.

#include "game/core/records/GameStruct.h"
#include "game/core/records/UserInfo.h"
#include "game/ui/dialog/KemoDialogCommonLayout.h"
#include "game/ui/layer/put.h"

using namespace engine;

namespace {

constexpr int kTextZ = 4;
constexpr float kRowMargin = 40;

class StackedLayout : public KemoDialogCommonLayout {
protected:
    explicit StackedLayout(float height) : cursorY_(10 + kCentre.y + (130 + height) / 2) {}

    void mAddTitle(const std::string& title, float fontSize)
    {
        FontDefinition looks = kTitle;
        looks.size = fontSize;
        mAddBackground(kTitledPanelHeight);
        const Ref<KemoLabelTTF> label = KemoLabelTTF::create(title, looks);
        label->shortenWidth(kTitleWidth);
        cursorY_ -= hang(label, cursorY_) + 7;
        cursorY_ -= hang(Sprite::createOrEmpty("cmn_line.png"), cursorY_) + 10;
    }
    /// Puts a part below `y`, in the middle, and gives its height.
    float hang(const Ref<Node>& part, float y)
    {
        return put(this, part, {kCentre.x, y}, Anchor::kTop, kTextZ)->contentSize().height;
    }
    /// The same for a text, with the frame behind it.
    float hangFramed(const Ref<Node>& text)
    {
        addChild(frame({kCentre.x, cursorY_ + 2}, kFrameHeight), 1);
        return hang(text, cursorY_ - 8);
    }

    float cursorY_;
};

/// What something costs: before a draw, an exchange, a recovery.
class KemoDialogSpriteGashaConfirm : public StackedLayout {
public:
    explicit KemoDialogSpriteGashaConfirm(float height) : StackedLayout(height) {}

    void mAddTexts(const Price& price, const std::optional<ColorMessage>& note)
    {
        mAddTitle(price.title, 16);
        const float top = cursorY_ + 2;
        const float height =
            hang(KemoLabelTTF::create(price.message, {.size = 12, .box = {224, 0}, .align = Align::Left}),
                 cursorY_ - 8);
        foot_ = cursorY_ - 8 - height;
        float y = foot_ - 17;
        cursorY_ -= 30;
        if (note) y += 10 - (addLine(*note, {kLeft, y + 10}).height + 4);
        const float labelWidth = addLine({price.label, kWhite}, {kLeft, y}).width;
        y -= addLine(price.value, {kLeft + labelWidth, y}).height + 3;
        addLine(price.error, {kLeft, y});
        needRoom(top - foot_ + kBelowText - kFrameHeight);
        addChild(frame({kCentre.x, top}, kFrameHeight + extraRoom()), 1);
    }

    /// Who may not buy diamonds sees no way to the shop.
    void mAddRow(const Buttons& buttons, float margin)
    {
        const bool mayPay =
            buttons.yes != "cmn_btn_buy.png" || !GameStruct::sCurrentUserReservdword.disablePayment;
        mAddMenu(buttonRow({mayPay ? buttons.yes : ""}, {buttons.no}, cursorY_ - 70, margin));
        makeRoom();
    }
    void mAddButton(const std::string& image)
    {
        mAddMenu({yesButton(image, {kCentre.x, mGetMenuPositionY() + 7})});
        makeRoom();
    }

private:
    static constexpr float kLeft = 46, kBelowText = 8;

    Size addLine(const ColorMessage& line, Point place)
    {
        const Size size = put(this, KemoLabelTTF::create(line.text, {.size = 12, .colour = line.color}),
                              place, Anchor::kLeft, kTextZ)
                              ->contentSize();
        if (!line.text.empty()) foot_ = place.y - size.height / 2;
        return size;
    }

    float foot_ = 0; ///< of the lowest line
};

/// A heading that says what matters, and the small print below it.
class KemoDialogHeadingTips : public StackedLayout {
public:
    explicit KemoDialogHeadingTips(float height) : StackedLayout(height) {}

    void mAddTexts(const std::string& title, const std::string& heading, const std::string& message,
                   Align alignment, float offset)
    {
        constexpr float kWidth = kBody.box.width, kRoomBelow = 20;
        mAddTitle(title, 14);
        cursorY_ -= hangFramed(KemoLabelTTF::create(
                        heading, {.size = 16, .box = {kWidth, 0}, .shadow = kStandardShadow})) +
                    kRoomBelow;

        FontDefinition looks = kBody;
        looks.align = alignment;
        cursorY_ -= addText(message, looks, {50, cursorY_ + offset})->contentSize().height + kRoomBelow + 5;
    }
    void mAddRow(const ButtonInitParameter& yes, const ButtonInitParameter& no)
    {
        mAddMenu(buttonRow(yes, no, cursorY_, kRowMargin));
    }
    void mAddOK() { mAddMenu({yesButton("cmn_btn_ok.png", {kCentre.x, mGetMenuPositionY() + 7})}); }
};

Ref<KemoDialogSpriteGashaConfirm> priceDialog(const DialogKinds::Price& price, float height,
                                              const std::optional<DialogKinds::ColorMessage>& note = {})
{
    Ref<KemoDialogSpriteGashaConfirm> dialog = make<KemoDialogSpriteGashaConfirm>(height);
    dialog->mAddTexts(price, note);
    return dialog;
}

} // namespace

using Dialog = DialogKinds::Dialog;

Dialog DialogKinds::createDialogGashaConfirm(const Price& price, const Buttons& buttons, float height)
{
    const auto dialog = priceDialog(price, height);
    dialog->mAddRow(buttons, kRowMargin);
    return dialog;
}

Dialog DialogKinds::createDialogTrialGashaConfirm(const Price& price, const ColorMessage& note,
                                                  const Buttons& buttons, float height)
{
    const auto dialog = priceDialog(price, height, note);
    dialog->mAddRow(buttons, kRowMargin);
    return dialog;
}

Dialog DialogKinds::createDialogSoulChipRecovery(const Price& price, const Buttons& buttons, float height)
{
    constexpr float kMargin = 60;
    const auto dialog = priceDialog(price, height);
    dialog->mAddRow(buttons, kMargin);
    return dialog;
}

Dialog DialogKinds::createDialogOKwithTipsAndErr(const Price& price, Text buttonImage, float height)
{
    const auto dialog = priceDialog(price, height);
    dialog->mAddButton(buttonImage);
    return dialog;
}

Dialog DialogKinds::createDialogTipsYesNo(Text title, Text heading, Text message,
                                          const ButtonInitParameter& yes, const ButtonInitParameter& no,
                                          Align alignment, float offset, float height)
{
    const auto dialog = make<KemoDialogHeadingTips>(height);
    dialog->mAddTexts(title, heading, message, alignment, offset);
    dialog->mAddRow(yes, no);
    return dialog;
}

Dialog DialogKinds::createDialogTipsOK(Text title, Text heading, Text message, Align alignment, float offset,
                                       float height)
{
    const auto dialog = make<KemoDialogHeadingTips>(height);
    dialog->mAddTexts(title, heading, message, alignment, offset);
    dialog->mAddOK();
    return dialog;
}
