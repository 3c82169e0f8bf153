#include "title/start/TitlePageBannerLayer.h"

#include "engine/action/actions.h"
#include "framework/core/time/Clock.h"
#include "game/core/json/JSON.h"
#include "game/core/platform/LinkerKemo.h"
#include "game/core/util/UtilFunc.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"

using namespace engine;

tTitlePageBannerInfo tTitlePageBannerInfo::read()
{
    const std::optional<JSON::Parser> file = JSON::parseFile("title_page_banner_setting.json");
    if (!file) return {};
    const JSON::Value json = file->getRoot();
    return {.imageFile = JSON::getString(json, "image_file_name"),
            .startAt = JSON::getString(json, "start_at"),
            .endAt = JSON::getString(json, "end_at"),
            .displaySeconds = static_cast<float>(JSON::getNumber(json, "display_time_seconds")),
            .tapAction = JSON::getInteger32(json, "tap_action_type"),
            .address = JSON::getString(json, "target_url_for_android")};
}

bool tTitlePageBannerInfo::inBannerShowTime() const
{
    const int64_t now = gorvanBase::Clock::seconds();
    const auto isOver = [now](const std::string& text) {
        const std::optional<int64_t> time = UtilFunc::parseTime(text, "%Y-%m-%d %H:%M:%S");
        return time && *time < now;
    };
    return isOver(startAt) && !isOver(endAt);
}

bool TitlePageBannerLayer::init()
{
    info_ = tTitlePageBannerInfo::read();
    if (info_.inBannerShowTime()) addTitlePageBannerButton();
    return Layer::init();
}

void TitlePageBannerLayer::addTitlePageBannerButton()
{
    constexpr float kSlide = 0.5f, kEase = 0.25f;
    const Ref<MenuItemSpriteButton> button = MenuItemSpriteButton::create(
        info_.imageFile, bind(this, &TitlePageBannerLayer::bannerButtonCallback));
    const float x = contentSize().width / 2;
    const float height = button->contentSize().height;
    const Point hidden = {x, -height / 2};
    button->setPosition(hidden);
    button->run(sequence({
        eased(moveTo(kSlide, {x, height / 2}), easeOut(kEase)),
        delay(info_.displaySeconds),
        eased(moveTo(kSlide, hidden), easeOut(kEase)),
    }));
    addChild(MenuSpriteButtonKemo::create({button}));
}

void TitlePageBannerLayer::bannerButtonCallback()
{
    if (info_.tapAction == tTitlePageBannerInfo::kOpensAddress) LinkerKemo::linkToUrl(info_.address);
}
