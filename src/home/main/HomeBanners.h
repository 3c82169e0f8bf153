#pragma once

#include "game/core/records/MapInfo.h"
#include "game/ui/list/BannerList.h"

#include <functional>

/// The strip of banners that climbs along the foot of the home screen. It turns by itself, and under a
/// finger.
class HomeBanners : public engine::Node, public BannerListLayerEventListener {
public:
    using Chosen = std::function<void(const BannerInfo&)>;

    static engine::Ref<HomeBanners> create(std::vector<BannerInfo> banners, Chosen chosen)
    {
        return engine::make<HomeBanners>(std::move(banners), std::move(chosen));
    }
    HomeBanners(std::vector<BannerInfo> banners, Chosen chosen)
        : banners_(std::move(banners)), chosen_(std::move(chosen))
    {
    }

    /// Whether a place of the screen belongs to the strip.
    static bool mIsInBannerArea(engine::Point place);
    /// A finger has gone over the strip, beside the banner in the middle.
    void swipe(engine::Point start, engine::Point end);

protected:
    bool init() override;

private:
    static constexpr int kFlashTag = 14;

    void showBanner();
    void updateBanner() { execPrevBanner(); }
    void execNextBanner();
    void execPrevBanner();
    void didTurn();
    void showCurrent();
    void showKasyaEffect();

    void bannerListTouchCancelled(BannerList* list, const BannerListEventArgs& args) override;
    void bannerListTouchEnded(BannerList* list, const BannerListEventArgs& args) override;
    void bannerListTouchSelected(BannerList* list, const BannerListEventArgs& args) override;

    const std::vector<BannerInfo> banners_;
    const Chosen chosen_;
    BannerList* list_ = nullptr; ///< child; null without banners
    bool isFlashRight_ = false;
};
