#pragma once

#include "engine/scene/node.h"
#include "events/rewards/PointEventData.h"
#include "framework/ui/CXPager.h"

#include <optional>

/// The recommended rewards of the point event: two on a page, with arrows where there are more. It covers the
/// screen's width, and its places are those of the screen.
class FeaturedRewards : public engine::Node {
public:
    /// Those of one type, or all.
    static engine::Ref<FeaturedRewards> create(std::optional<tRewardInfo::Type> type = {})
    {
        return engine::make<FeaturedRewards>(type);
    }
    explicit FeaturedRewards(std::optional<tRewardInfo::Type> type) : type_(type) {}

protected:
    bool init() override;

private:
    void addArrows();
    /// In a circle.
    void turn(int pages);

    std::optional<tRewardInfo::Type> type_;
    gorvanApp::ui::CXPager* pager_ = nullptr; // child
    int pages_ = 0;
};
