#pragma once

#include "engine/scene/layer.h"
#include "events/ranking/RankingInfo.h"

class GXListView;

/// A row in the list of those who stand in a ranking.
struct RankingUserListItemInfo {
    enum ItemType { kUser = 0, kBorderSection = 1, kPageFooter = 2 };
    static constexpr int kOfGroup = 1, kOfAll = 2; ///< sections

    ItemType itemType = kUser;
    RankingUserInfo user{};
    int32_t sectionNumber = 0;
};

/// What the list's owner does for it.
class RankingUserListLayerDelegate {
public:
    virtual ~RankingUserListLayerDelegate() = default;
    virtual void didTapTeamButton(const RankingUserInfo& user) = 0;
    /// `step`: 1 for the next page, -1 for the one before.
    virtual void didTapArrow(int type, int step) = 0;
    virtual bool hasBack(int type) const = 0;
};

/// A page of the group's ranking, one of all players', and who stands at the borders of both: a tab each.
class RankingUserListLayer : public engine::Layer {
public:
    enum kUserRankingType { kGroupRanking = 1, kWholeRanking = 2, kBorders = 3 };

    RankingUserListLayer(const UserRankingInfo& rankings, int type, RankingUserListLayerDelegate& delegate);

    int getUserRankingType() const { return type_; }

    static std::vector<RankingUserListItemInfo> setupItemData(const UserRankingInfo& rankings, int type);

protected:
    bool init() override;

private:
    void showUserList(int type);
    engine::Ref<engine::Node> createItem(const RankingUserListItemInfo& item);
    engine::Ref<engine::Node> createUserItem(const RankingUserInfo& user);
    engine::Ref<engine::Node> createFooter();

    const UserRankingInfo rankings_;
    int type_;
    RankingUserListLayerDelegate& delegate_; // the screen that the list is in
    engine::Weak<GXListView> list_;          // child
};
