/*
 * Writes dates and times as rows of small sprites cut from a picture strip. A text is read into a
 * std::tm, passed through calcBackTime to get its weekday, broken up into glyph numbers, and each
 * glyph is then placed at a position that moves on with it. In between, the std::tm holds the full
 * year and months from 1, unlike the standard library's own use; only calcBackTime converts there
 * and back.
 */
#include "home/main/BannerTime.h"

#include "engine/action/actions.h"
#include "framework/core/time/GXTimeHelper.h"
#include "game/ui/bar/FooterData.h"

#include <algorithm>
#include <array>
#include <cstdio>

using namespace engine;

namespace {

constexpr int32_t kGashaPage = 2;
constexpr int kLastMinute = 60; // an end at midnight belongs to the day before
constexpr float kPulseSeconds = 0.7f;

/// How far each glyph moves the next one on: 0 to 9, "/", "~", Monday to Sunday, ":", the closing mark.
constexpr std::array<Point, 21> kTimeOffsets = {{
    {7, 1.2f},     {6, 0.7f},     {7, 1.2f},     {7, 1.7f},     {7, 1},        {7, 1.7f},     {7, 1.2f},
    {7, 1.7f},     {7, 1.2f},     {7, 1.2f},     {4.5f, 1},     {7, 1.7f},     {10.5f, 2.4f}, {10.5f, 2.4f},
    {10.5f, 2.4f}, {10.5f, 2.4f}, {10.5f, 2.4f}, {10.5f, 2.4f}, {10.5f, 2.4f}, {3.5f, 0.7f},  {13, 2.4f},
}};
// The same order of glyphs as above, but only widths, since an even line doesn't climb. Both
// tables need an entry for each glyph up to kClosing, 20.
constexpr std::array<float, 21> kTimeOffsetsCp = {
    8.5f, 6.5f, 8.5f, 8.5f, 8.5f, 8.5f, 8.5f, 8.5f, 8.5f, 8.5f, 5, 8.5f, 9, 9, 9, 9, 9, 9, 9, 3.5f, 9.5f,
};

int knownGlyph(int glyph)
{
    // Keeps the number within the tables: -1 becomes 0, and 25 becomes 20.
    return glyph < 0 ? 0 : glyph > BannerTime::kMinuteMark ? int(BannerTime::kClosing) : glyph;
}

Ref<Sprite> cell(const char* strip, int glyph, Point position)
{
    // Cells lie side by side, 14 wide, so glyph 11 begins at x = 154.
    const Point corner{BannerTime::kTimeSize.width * static_cast<float>(glyph), 0};
    Ref<Sprite> digit = Sprite::create(strip, Rect(corner, BannerTime::kTimeSize));
    // An empty sprite stands in for a cell that can't be made, so callers can add it and run
    // actions on it without a test.
    if (!digit) return Sprite::create();
    digit->setPosition(position);
    return digit;
}

/// Days and months have a tens digit only where they need it, hours and minutes always.
void addNumber(std::vector<int>& glyphs, int number, bool always)
{
    // 7 gives the glyph 7, or 0 and 7 with `always`; 12 gives 1 and 2 either way.
    if (always || number > 9) glyphs.push_back(number / 10 % 10);
    glyphs.push_back(number % 10);
}

void addDate(std::vector<int>& glyphs, const std::tm& time)
{
    // Needs a time that has been through calcBackTime or calcWeek: straight from stringToTime the
    // weekday is still 0 and would show as Sunday.
    addNumber(glyphs, time.tm_mon, false);
    glyphs.push_back(BannerTime::kDayMark);
    addNumber(glyphs, time.tm_mday, false);
    glyphs.push_back(BannerTime::getWeekID(time.tm_wday));
}

void addHour(std::vector<int>& glyphs, const std::tm& time)
{
    addNumber(glyphs, time.tm_hour, true);
    glyphs.push_back(BannerTime::kMinuteMark);
    addNumber(glyphs, time.tm_min, true);
}

std::vector<int> glyphsOf(const BannerInfo& banner)
{
    using namespace BannerTime;
    enum Shown { kEnd = 1, kStartAndEnd = 2 };

    std::vector<int> glyphs;
    // An end at 2026-01-11T00:00 is shown as 1/10, a Saturday, at 23:59.
    const std::tm end = calcBackTime(stringToTime(banner.endAt), kLastMinute);
    if (banner.timeDisplayType == kEnd) {
        addDate(glyphs, end);
        addHour(glyphs, end);
        glyphs.push_back(kClosing);
    } else if (banner.timeDisplayType == kStartAndEnd) {
        // The end gives only its hour here: from 2026-01-10T12:00 to 15:00 on the same day reads
        // 1/10, Saturday, 12:00~14:59. With other display types the list stays empty, and the
        // banner shows no time.
        const std::tm start = calcWeek(stringToTime(banner.startAt));
        addDate(glyphs, start);
        addHour(glyphs, start);
        glyphs.push_back(kUntil);
        addHour(glyphs, end);
    }
    return glyphs;
}

} // namespace

Ref<ColorBlendSpriteKemo> BannerTime::createBanner(const BannerInfo& banner, int index)
{
    Ref<ColorBlendSpriteKemo> picture = ColorBlendSpriteKemo::create(banner.filePath);
    picture->setTag(index);
    const std::vector<int> glyphs = glyphsOf(banner);
    if (glyphs.empty()) return picture;

    const bool isLively = isInsident(banner);
    // The glyphs hang on one node, so that the pulse scales the whole line and not each digit
    // about itself.
    Ref<Sprite> time = Sprite::create();
    Point position = kTimeInitPosition;
    for (const int glyph : glyphs)
        time->addChild(createTimeImage(glyph, position, isLively));
    if (isLively) time->run(forever(sequence({scaleTo(kPulseSeconds, 1.1f), scaleTo(kPulseSeconds, 1)})));
    picture->addChild(time);
    return picture;
}

Ref<Node> BannerTime::createEndTime(const std::string& end)
{
    // The end is shown as it is given, without the minute that glyphsOf takes off.
    const std::tm time = calcWeek(stringToTime(end));
    std::vector<int> glyphs;
    addDate(glyphs, time);
    addHour(glyphs, time);
    glyphs.push_back(kClosing);

    Ref<Node> line = Node::create();
    Point position;
    for (const int glyph : glyphs)
        line->addChild(createTimeImageCp(glyph, position));
    return line;
}

Ref<Sprite> BannerTime::createTimeImage(int glyph, Point& position, bool blinks)
{
    glyph = knownGlyph(glyph);
    // The shift stays in the position, so what follows the colon moves closer too: 3.5 - 0.5 = 3
    // in all.
    if (glyph == kMinuteMark) position.x -= 0.5f;
    Ref<Sprite> digit = cell(kTimeImage, glyph, position);
    // From the start at (5, 8), a 1 moves the next glyph to (11, 8.7).
    position += kTimeOffsets[static_cast<size_t>(glyph)];
    // Each fade lasts as long as each half of the line's pulse, which keeps the two in step.
    if (blinks) digit->run(forever(sequence({fadeTo(kPulseSeconds, 255), fadeTo(kPulseSeconds, 200)})));
    return digit;
}

Ref<Sprite> BannerTime::createTimeImageCp(int glyph, Point& position)
{
    glyph = knownGlyph(glyph);
    Ref<Sprite> digit = cell(kTimeImageCp, glyph, position);
    position.x += kTimeOffsetsCp[static_cast<size_t>(glyph)];
    return digit;
}

// The calendar
// ----------------------------------------------------------------------------------------------------

std::tm BannerTime::stringToTime(const std::string& text)
{
    std::tm time = {};
    // -1 leaves it to the conversion to find out whether summer time applies.
    time.tm_isdst = -1;
    // Reading stops at the first part that doesn't match, and the fields after it stay 0. Seconds
    // aren't read.
    std::sscanf(text.c_str(), "%4d-%2d-%2dT%2d:%2d", &time.tm_year, &time.tm_mon, &time.tm_mday,
                &time.tm_hour, &time.tm_min);
    return time;
}

std::tm BannerTime::calcBackTime(const std::tm& time, int seconds)
{
    using namespace gorvanBase::util;
    std::tm local = time;
    local.tm_year -= 1900;
    local.tm_mon -= 1;
    // Going through a count of seconds carries over days, months and years, and fills in the
    // weekday: 2026-01-01 00:00 less 60 seconds becomes 2025-12-31 23:59.
    local = GXTimeHelper::localTime(GXTimeHelper::mktime(local) - seconds);
    local.tm_year += 1900;
    local.tm_mon += 1;
    return local;
}

std::tm BannerTime::calcWeek(const std::tm& time)
{
    return calcBackTime(time, 0);
}

int BannerTime::getWeekID(int weekday)
{
    // std::tm counts from Sunday as 0, while the strip begins with Monday, so Sunday comes from
    // its end. Saturday, 6, gives 17.
    constexpr int kWeekID[] = {kSunday, 12, 13, 14, 15, 16, 17};
    return kWeekID[std::clamp(weekday, 0, 6)];
}

bool BannerTime::isInsident(const BannerInfo& banner)
{
    return banner.targetPage == kGashaPage && FooterData::getData().isGashaLastDay();
}
