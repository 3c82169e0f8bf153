#pragma once

#include "framework/ui/CXPager.h"
#include "game/ui/dialog/ModalLayer.h"
#include "home/friends/FriendInfo.h"

#include <vector>

/// Another player's leaders, a page each, with what the player can decide about them. It removes itself.
class FriendDetailLayer : public ModalLayer, private gorvanApp::ui::CXPagerEventListener {
public:
    /// A button below the pages; `tapped` is called when the popup has closed.
    struct Decision {
        const char* picture;
        engine::Callback tapped;
    };

    /// Nothing happens for a player without leaders.
    static void show(engine::Node* screen, const FriendDetailInfo& player,
                     const std::vector<Decision>& decisions);

    FriendDetailLayer(const FriendDetailInfo& player, const std::vector<Decision>& decisions);
    bool backKey() override;

private:
    engine::Ref<engine::Node> createPage(const FriendDetailInfo& player, size_t index,
                                         const std::vector<Decision>& decisions);
    void showArrows();
    void pageIndexChanged(gorvanApp::ui::CXPager* pager, size_t oldIndex, size_t newIndex) override;

    void shrinkAnd(const engine::Callback& closed);
    void close(const engine::Callback& closed);

    size_t pages_;
    // Children
    engine::Node* leftArrow_ = nullptr;
    engine::Node* rightArrow_ = nullptr;
};
