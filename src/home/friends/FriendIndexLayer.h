#pragma once

#include "framework/ui/GXListView.h"
#include "home/friends/FriendInfo.h"

class KemoScrollMenu;

/// The player's friends, a row each, in one of two views. It tells its screen what the player wants.
class FriendIndexLayer : public engine::Layer {
public:
    struct Listener {
        virtual ~Listener() = default;
        virtual void requestFriendDetailInfo(const FriendInfo& info) = 0;
        virtual void askFavorite(const FriendInfo& info) = 0;
        virtual void askRelease(const FriendInfo& info) = 0;
    };
    /// What stands over the list.
    struct Counts {
        int32_t mostFriends = 0;
        int32_t favoritesLeft = 0; ///< how many more friends can become favourites
    };

    /// The listener is its parent.
    FriendIndexLayer(Listener& listener, std::vector<FriendInfo> friends, const Counts& counts);

    bool showsFriendship() const { return showsFriendship_; }
    /// From the friends themselves to the friendships, and back. The list keeps its place.
    void changeView();
    /// Some have changed since; the list stays where it was scrolled to.
    void mRebuildFriendList(std::vector<FriendInfo> friends);

    /// While the list slides beyond an end, it is the place of that end.
    float getScrollViewOffset() const;
    void setScrollViewOffset(float offset);

private:
    void showFriendIndexList();
    void rebuildRows();
    void showFriendCount();
    engine::Ref<engine::Node> createFriendInfoRow(const FriendInfo& info);
    engine::Ref<engine::Node> createFriendshipRow(const FriendInfo& info);
    void addFavoriteMark(engine::Node* plate, KemoScrollMenu* menu, const FriendInfo& info);

    Listener& listener_;
    std::vector<FriendInfo> friends_;
    const Counts counts_;
    bool showsFriendship_ = false;
    GXListView* list_ = nullptr; // child
};
