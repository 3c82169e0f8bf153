#pragma once

#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/dialog/DialogKinds.h"
#include "game/ui/dialog/ModalLayer.h"

/// Tells the player something, or asks, and waits for the answer. `DialogKinds` has all that can be made:
///
///     Ref<KemoDialog> dialog = KemoDialog::createDialogWithTitle("すべて受け取りますか？", "プレゼント");
///     dialog->mSetTarget(this, &PresentScene::didAnswer);   // void didAnswer(KemoDialog* dialog)
///     dialog->mShowDialog(this);
///
/// Until it's answered the screen takes no touch and no back key; the call comes when it has them back. A
/// dialog that goes away with its screen calls nobody.
class KemoDialog : public ModalLayer, public DialogKinds {
public:
    static constexpr int kUnanswered = -1;
    static constexpr int kNo = 0; ///< no, cancel, or the back key
    static constexpr int kYes = 1;

    /// Where it stands in its parent: z and tag.
    static constexpr int kPlace = 99999999;
    /// Layers with this tag stay touchable below a dialog.
    static constexpr int kTouchableTag = 100000000;
    enum Tag { kShadeTag = 0, kTextTag = 4, kYesTag = 5, kNoTag = 6, kTokushoTag = 7, kMenuTag = 8 };

    KemoDialog();

    void mSetTarget(const engine::Callback& answered) { answered_ = answered; }
    template <class T, class F>
    void mSetTarget(T* target, F answered)
    {
        mSetTarget(engine::bind(target, answered));
    }
    bool mIsCallback() const { return static_cast<bool>(answered_); }

    /// Whether it darkens the screen, and whether it takes the input from it. To be said before it's shown.
    void mSetGrayOut(bool grayOut) { castsShade_ = grayOut; }
    void mSetInteractionControl(bool takesInput) { takesInput_ = takesInput; }

    void mShowDialog(engine::Node* parent) { mShowDialog(parent, kPlace, kPlace); }
    void mShowDialog(engine::Node* parent, int z, int tag);

    int result() const { return result_; }

    bool backKey() override;

protected:
    // For those who build one.
    using Items = std::vector<engine::Ref<engine::MenuItem>>;

    void mAddMenu(const Items& items);
    void mCallBackYes() { answer(kYes); }
    void mCallBackNo() { answer(kNo); }
    void mCallBackTokushoButton();

    /// What the back key does while the dialog is open. True: nobody else hears it.
    virtual bool keyBackClicked();
    bool takesInput() const { return takesInput_; }

private:
    enum class State { Built, Opening, Open, Closing };

    void mEnableMenuButton();
    void answer(int result);
    void mRemove();

    State state_ = State::Built;
    int result_ = kUnanswered;
    engine::Callback answered_;
    bool takesInput_ = true;
    bool castsShade_ = true;
    engine::Ref<MenuSpriteButtonKemo> menu_; ///< null again once it closes
};
