#pragma once

#include "engine/scene/layer.h"

#include <string>

/// What the title advertises, and when. Times are the player's: "2026-01-10 12:00:00".
struct tTitlePageBannerInfo {
    static constexpr int kOpensAddress = 1;

    std::string imageFile;
    std::string startAt, endAt;
    float displaySeconds = 0;
    int tapAction = 0; ///< kOpensAddress, or nothing
    std::string address;

    /// From "title_page_banner_setting.json". Without it there is nothing to show.
    static tTitlePageBannerInfo read();
    /// An end that is no time never comes, nor does such a start.
    bool inBannerShowTime() const;
};

/// Slides the banner of the day in at the title's lower edge, and away again.
class TitlePageBannerLayer : public engine::Layer {
public:
    static engine::Ref<TitlePageBannerLayer> create() { return engine::make<TitlePageBannerLayer>(); }

protected:
    bool init() override;

private:
    void addTitlePageBannerButton();
    void bannerButtonCallback();

    tTitlePageBannerInfo info_;
};
