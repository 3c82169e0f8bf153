#pragma once

#include "engine/scene/layer.h"
#include "events/ranking/RankingInfo.h"

class GXListView;

/// A row in the list of what a ranking earns.
struct RankingRewardListItemInfo {
    enum ItemType { kReward = 0, kSection = 1, kGroupHeading = 2 };
    static constexpr int kOwnGroup = 1, kOtherGroups = 2; ///< headings

    ItemType itemType = kReward;
    RankingEventRewardInfo reward{};
    int32_t sectionNumber = 0; ///< of a group or a heading
    bool isIncluded = false;   ///< the player belongs there
};

/// What the ranks earn, on a tab for the player's group and one for all players.
class RankingEventRewardLayer : public engine::Layer {
public:
    enum kRankingRewardType { kGroupRanking = 0, kWholeRanking = 1 };

    explicit RankingEventRewardLayer(const RankingEventInfo& event) : event_(event) {}

    /// Builds the list of the open tab anew, from its top.
    void refresh() { showRewardList(type_); }

    static std::vector<RankingRewardListItemInfo> setupItemData(const RankingEventInfo& event,
                                                                kRankingRewardType type);

protected:
    bool init() override;

private:
    void showRewardList(int type);

    const RankingEventInfo event_;
    int type_ = kGroupRanking;
    engine::Weak<GXListView> list_; // child
};
