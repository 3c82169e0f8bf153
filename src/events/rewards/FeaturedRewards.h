#pragma once

#include "engine/scene/node.h"
#include "framework/ui/CXPager.h"

/// The recommended rewards of the point event that the player can exchange points for: two on a page, with
/// arrows where there are more. It covers the screen's width, and its places are those of the screen.
class FeaturedRewards : public engine::Node {
public:
    static engine::Ref<FeaturedRewards> create() { return engine::make<FeaturedRewards>(); }

protected:
    bool init() override;

private:
    void addArrows();
    /// In a circle.
    void turn(int pages);

    gorvanApp::ui::CXPager* pager_ = nullptr; // child
    int pages_ = 0;
};
