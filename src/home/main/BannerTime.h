#pragma once

#include "engine/sprite/sprite.h"
#include "game/core/records/MapInfo.h"
#include "game/ui/sprite/ColorBlendSpriteKemo.h"

#include <ctime>
#include <string>

/// The dates on banners, put together from the cells of a strip of digits.
namespace BannerTime {

// The strips: one for lines that climb like the banners, one for even lines.
constexpr const char* kTimeImage = "bnr_datenumber.png";
constexpr const char* kTimeImageCp = "bnr_datenumber_2.png";
constexpr engine::Size kTimeSize{14, 13};
constexpr engine::Point kTimeInitPosition{5, 8};

/// The cells behind the digits.
enum Glyph { kDayMark = 10, kUntil = 11, kMonday = 12, kSunday = 18, kMinuteMark = 19, kClosing = 20 };

/// The picture of a banner, with the times that it wants to show. `index` becomes its tag.
engine::Ref<ColorBlendSpriteKemo> createBanner(const BannerInfo& banner, int index);
/// "05/09(土)23:59 まで" on an even line, in one node that begins at its origin.
engine::Ref<engine::Node> createEndTime(const std::string& end);

/// Places a glyph and moves the position on, to where the next one stands.
engine::Ref<engine::Sprite> createTimeImage(int glyph, engine::Point& position, bool blinks);
engine::Ref<engine::Sprite> createTimeImageCp(int glyph, engine::Point& position);

/// Reads "2026-01-10T12:00" and whatever may follow. As in the calendar: the full year, months from 1.
std::tm stringToTime(const std::string& text);
/// So many seconds earlier, with its weekday.
std::tm calcBackTime(const std::tm& time, int seconds);
/// The same time with its weekday.
std::tm calcWeek(const std::tm& time);
int getWeekID(int weekday);

/// Banners of the gacha are livelier on the last day of its campaign.
bool isInsident(const BannerInfo& banner);

} // namespace BannerTime
