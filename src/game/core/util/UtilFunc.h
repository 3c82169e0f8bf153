#pragma once

#include "engine/base/geometry.h"
#include "game/core/text/fill.h"

#include <cstddef>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

struct UserCardInfo;

/// Small helpers that screens share: texts, numbers as players read them, dates, elements and rarities.
namespace UtilFunc {

// Texts, all UTF-8.

/// The number of characters. A byte-order mark in front doesn't count.
int strlen_utf8(std::string_view text);
/// The length of the first character in bytes; below 0 when the text doesn't begin with a whole one.
int getUTF8CharByte(std::string_view text);
/// Whether the first character must not stand at the beginning, or at the end, of a line.
bool checkIllegalBeginCharacter(std::string_view text);
bool checkIllegalEndCharacter(std::string_view text);

struct ResizedString {
    std::string text;
    int lines = 1;
};
/// Breaks a text into lines of so many full-width characters, by the Japanese rules for the ends of a line.
/// Nothing when it isn't UTF-8.
std::optional<ResizedString> createResizedString(std::string_view text, int width);

/// Replaces every `from`. An empty one changes nothing.
std::string strReplace(std::string text, std::string_view from, std::string_view to);
/// fill(), shortened to fewer than `size` bytes.
std::string createFormatStringWithSize(size_t size, std::string_view format,
                                       std::initializer_list<FillValue> values);
std::string numberToFormattedString(std::string_view format, int64_t number, size_t size);

/// Whether all from the first "." on is the extension: "a.tar.gz" has ".tar.gz", not ".gz".
bool isIncludedExtension(std::string_view name, std::string_view extension);
/// Letters, digits and "_".
bool checkValidFileNameCharacter(char c);
/// Whether an asset can be found by this name.
bool isFileExist(const std::string& name);

// Numbers.

/// "1億2345万6789", without the parts that are 0, or with all behind the first one: "1億0000万0000". Plain,
/// it is digits only.
std::string getPointString(int64_t number, bool plain = false, bool fillZero = false);
std::string getFillZeroPointString(int64_t number);
/// From 1000億 on only the highest unit is told: "1234億".
std::string getLongHPString(int64_t number, bool plain = false);
/// Both ends included.
int getRandamInt(int low, int high);
/// A new identifier, such as the "request_key" by which the server knows a repeated request.
std::string getGuid();

// Dates, in the calendar of the device.

inline constexpr const char* kTimeFormat = "%Y/%m/%d %H:%M:%S"; // "2026/01/10 12:00:00"

/// "1/10 12:00"
std::string timeToString(int64_t seconds);
/// "2026/01/10 12:00"
std::string convertTimeData(int64_t seconds);
/// "01/10(土)12:00まで"
std::string convertTimeWeekDay(int64_t seconds);
/// Fits month, day, hour and minute of "2026/01/10 12:00:00" into the format. Empty when that tells no day.
std::string createStringTime(const std::string& time, std::string_view format);
/// Whether "2026/01/10 12:00:00" is still to come. So it is for what isn't a time: an event without an end
/// goes on.
bool isMoreTime(const std::string& time);
/// The seconds since 1970 of a time in a format of strptime. Summer time counts as off.
std::optional<int64_t> parseTime(const std::string& time, const char* format = kTimeFormat);

// Elements: the server's number, the word in file names ("red") and the word that players read ("赤").

std::string getConvertStringColor(int element);
std::string getConvertStringColorName(int element);
std::string getConvertStringColorName(std::string_view word);
/// 0 for an unknown word.
int getConvertStringElement(std::string_view word);
/// The place in rows of elements; -1 for one that has none.
int getElementIndex(int element);
/// The elements that fit into a variable slot of this type.
std::vector<int> getVariableSupportType(int type);
bool canSupportVariableType(int type, int element);

// Units. Rarities are 100 (N) to 400 (SSR) and what lies between.

std::string createRarityString(int rarity);
/// Whether the player owns a unit, as far as the unit cache knows.
bool isContainUnitInCache(int64_t userCardId);
/// One of the things that a unit's character says; empty for a silent one.
std::string getSerif(const UserCardInfo& card);
/// The large coin behind a unit. Empty without such a rarity, as is the frame.
std::string getUnitRarityFilename(int rarity, bool ability = false);
std::string getUnitFrameFilename(int rarity, std::string_view kind);

// Screens.

/// How much wider and higher one size is than the other; 0 where the other has no extent.
engine::Size getResizedRatio(engine::Size from, engine::Size to);
/// Tablets and screens with higher borders are another platform's.
constexpr bool IsIPad()
{
    return false;
}
constexpr bool needsHigherBorder()
{
    return false;
}

} // namespace UtilFunc
