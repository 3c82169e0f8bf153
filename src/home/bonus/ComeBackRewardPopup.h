#pragma once

#include "game/core/config/ComeBackReward.h"
#include "game/ui/dialog/ModalLayer.h"

#include <optional>

/// A strip that tells a player who has come back after a long time what there is for it, and what comes next.
/// It crosses the screen from the left to the right, and removes itself.
class ComeBackRewardPopup : public ModalLayer {
public:
    static void show(engine::Node* screen, const tComeBackRewardInfo& reward,
                     const std::optional<tComeBackRewardInfo>& next, const engine::Callback& closed);

    explicit ComeBackRewardPopup(engine::Callback closed) : ModalLayer({}), closed_(std::move(closed)) {}

    bool backKey() override;

private:
    void showReward(const tComeBackRewardInfo& reward);
    void showNextReward(const tComeBackRewardInfo& next);
    void showCloseButton();
    void slideTo(float x, const engine::Callback& arrived);
    void mActionClose();
    void mCloseButtonCallback();

    engine::Callback closed_;
    bool isClosing_ = false;
};
