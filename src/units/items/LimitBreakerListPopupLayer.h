#pragma once

#include "engine/base/callback.h"
#include "engine/scene/layer.h"
#include "units/items/GrowthItems.h"

#include <vector>

/// What the popup of an item tells: its name, how many the player has, and how to get more. The last part
/// says that the server is being asked, until one of three calls takes its place.
class LimitBreakerListPopupLayer : public engine::Layer {
public:
    /// How much room it needs in the popup.
    static float heightFor(const GrowthItem& item) { return item.detailPath.empty() ? 52 : 250; }

    explicit LimitBreakerListPopupLayer(const GrowthItem& item);
    /// The way to the exchange.
    void addExchangeContent(const engine::Callback& tapped);

    /// Lists the special quests among these.
    void mShowHowToGetOnSPQuest(const std::vector<RewardQuestInfo>& quests);
    void mShowHowToGetOnSPCampaign();
    void mDeleteInfoLabel();

    /// The special ones, the newest first.
    static std::vector<RewardQuestInfo> mSelectSpecialQuests(std::vector<RewardQuestInfo> quests);

private:
    void addHowToGet(bool isFromCampaign);

    engine::Rect icon_;
};
