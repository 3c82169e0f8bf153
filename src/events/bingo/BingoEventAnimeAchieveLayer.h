#pragma once

#include "game/core/records/RewardInfo.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/dialog/ModalLayer.h"

#include <vector>

/// Congratulates the player on the rewards that new lines have earned. It removes itself.
class BingoEventAnimeAchieveLayer : public ModalLayer {
public:
    /// Nothing happens without rewards.
    static void show(engine::Node* screen, const std::vector<BingoInfo::BingoRewardInfo>& rewards);
    explicit BingoEventAnimeAchieveLayer(const std::vector<BingoInfo::BingoRewardInfo>& rewards);

    bool backKey() override;

private:
    enum Tag { kShadeTag = 1 };

    void mShowContents(const std::vector<BingoInfo::BingoRewardInfo>& rewards, float top, float height);
    void mScaleClose();

    MenuSpriteButtonKemo* closeMenu_ = nullptr; // child; works once the popup is open
};
