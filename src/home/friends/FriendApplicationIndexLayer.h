#pragma once

#include "framework/ui/GXListView.h"
#include "home/friends/FriendInfo.h"

/// Those who would like to be the player's friends, a row each. It tells its screen what the player wants.
class FriendApplicationIndexLayer : public engine::Layer {
public:
    struct Listener {
        virtual ~Listener() = default;
        virtual void requestFriendApplicationDetailInfo(const FriendApplicationInfo& info) = 0;
        virtual void requestFriendApproval(int64_t applicationId) = 0;
        virtual void askRefusal(int64_t applicationId) = 0;
    };

    /// The listener is its parent.
    FriendApplicationIndexLayer(Listener& listener, std::vector<FriendApplicationInfo> applications);

    /// Some have changed since; the list stays where it was scrolled to.
    void mRebuildFriendList(std::vector<FriendApplicationInfo> applications);

private:
    void showApplicationIndexList();
    engine::Ref<engine::Node> createApplicationInfoRow(const FriendApplicationInfo& info);
    void showFriendApplicationCount();

    Listener& listener_;
    std::vector<FriendApplicationInfo> applications_;
    GXListView* list_ = nullptr; // child
};
