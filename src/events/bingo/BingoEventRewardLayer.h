#pragma once

#include "game/core/records/RewardInfo.h"
#include "game/ui/dialog/ModalLayer.h"

#include <vector>

class BingoEventScene;
class KemoDialog;

/// What the lines of all cards earn, and the buttons that receive it: one by one, or all but the units.
class BingoEventRewardLayer : public ModalLayer {
public:
    static engine::Ref<BingoEventRewardLayer> show(BingoEventScene& screen,
                                                   const std::vector<BingoInfo>& cards);
    explicit BingoEventRewardLayer(BingoEventScene& screen);

    /// The list keeps its place.
    void initBingoInfos(const std::vector<BingoInfo>& cards);

    bool backKey() override;

private:
    enum Tag { kShadeTag = 1, kListTag = 10, kReceiveAllTag = 9 };

    void mShowListView();
    engine::Ref<engine::Node> createItem(const BingoInfo& card);
    engine::Ref<engine::Node> createRow(const BingoInfo::BingoRewardInfo& reward);
    void mShowAllReceiveButton();

    void mCallbackReceiveButton(const BingoInfo::BingoRewardInfo& reward);
    void mCallbackDialogReceiveAllRewards();
    void mCallbackAllReceiveButton(KemoDialog* dialog);
    /// Those that can be received at once.
    std::vector<RewardInfo> receivable() const;
    void mScaleClose();

    BingoEventScene& screen_; ///< its parent
    std::vector<BingoInfo> cards_;
};
