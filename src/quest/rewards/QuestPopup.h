#pragma once

#include "engine/ui/menu.h"
#include "game/ui/dialog/ModalLayer.h"

/// What the popups about a quest's rewards share: they spring up over a darkened screen, and have one button
/// to close them, which may have to wait for an animation. The back key waits with it, and does the same.
class QuestPopup : public ModalLayer {
public:
    /// Over the bars, and below the message about a reward.
    static constexpr int kZ = 200019;

    bool backKey() override;

protected:
    /// `closed` is called when it has gone and the screen has its input back.
    explicit QuestPopup(engine::Callback closed);

    void addCloseButton(float y, const engine::Callback& tapped);
    engine::Size closeButtonSize() const { return closeButtonSize_; }
    void setClosable(bool closable) { closeMenu_->setEnabled(closable); }

    void mScaleOpen(engine::Node* screen);
    /// Without taking the input. It's for the caller to add it.
    void mScaleOpen();
    /// `then` follows `closed`.
    void mScaleClose(const engine::Callback& then = {});

private:
    engine::Callback closed_;
    engine::Callback closeTapped_;
    engine::Menu* closeMenu_ = nullptr; // child
    engine::Size closeButtonSize_;
};
