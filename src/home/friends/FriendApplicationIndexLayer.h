#pragma once

#include "engine/scene/layer.h"
#include "home/friends/FriendInfo.h"

/// Those who would like to be the player's friends, a row each. It tells its screen what the player wants.
class FriendApplicationIndexLayer : public engine::Layer {
public:
    struct Listener {
        virtual ~Listener() = default;
        virtual void tapApplicant(const FriendApplicationInfo& info) = 0;
        virtual void approve(int32_t applicationId) = 0;
        virtual void askRefusal(int32_t applicationId) = 0;
    };

    /// The listener is its parent.
    FriendApplicationIndexLayer(Listener& listener, std::vector<FriendApplicationInfo> applications);

private:
    engine::Ref<engine::Node> createApplicationInfoRow(const FriendApplicationInfo& info);
    void showFriendApplicationCount();

    Listener& listener_;
    const std::vector<FriendApplicationInfo> applications_;
};
