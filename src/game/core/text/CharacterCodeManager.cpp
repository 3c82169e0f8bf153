/*
 * Checks typed text by converting it from UTF-8 to Shift_JIS and comparing each character's code
 * with the permitted ranges. validate() first looks at emptiness and length, then converts, then
 * walks the bytes, one or two to a character. The lead byte decides which, and the counting
 * function steps in the same way.
 */
#include "game/core/text/CharacterCodeManager.h"

#include <algorithm>
#include <cstdint>
#include <iconv.h>
#include <optional>

namespace {

struct Range {
    int first, last;
    bool contains(int code) const { return code >= first && code <= last; }
};

constexpr Range kLeadBytes[] = {{0x81, 0x9F}, {0xE0, 0xFC}};
constexpr Range kSingleBytes[] = {{0x00, 0x7F}, {0xA1, 0xDF}}; // ASCII and half-width katakana
constexpr Range kDoubleBytes[] = {
    {0x8140, 0x81FC}, // signs
    {0x824F, 0x829A}, // full-width digits and letters
    {0x829F, 0x82F1}, // hiragana
    {0x8340, 0x8396}, // katakana
    {0x889F, 0x9872}, // common kanji
    {0x989F, 0xEAA4}, // rare kanji
};

template <size_t count>
bool isIn(const Range (&ranges)[count], int code)
{
    return std::ranges::any_of(ranges, [&](const Range& range) { return range.contains(code); });
}

/// Nothing when a character doesn't exist there.
std::optional<std::string> toShiftJis(std::string text)
{
    const iconv_t converter = iconv_open("CP932", "UTF-8");
    // Without a converter, each text counts as one that can't be converted.
    if (converter == reinterpret_cast<iconv_t>(-1)) return std::nullopt;
    std::string converted(text.size() + 1, '\0'); // never longer than UTF-8
    char* from = text.data();
    char* to = converted.data();
    size_t fromLeft = text.size(), toLeft = converted.size();
    const size_t failed = iconv(converter, &from, &fromLeft, &to, &toLeft);
    iconv_close(converter);
    // iconv returns -1 on an error and otherwise the number of characters it could only replace by
    // similar ones. Both are refused.
    if (failed != 0) return std::nullopt;
    // Cuts off the unused room: two hiragana are 6 bytes in UTF-8, so of 7 bytes 3 are left over
    // and 4 stay.
    converted.resize(converted.size() - toLeft);
    return converted;
}

} // namespace

bool CharacterCodeManager::validateConversionFromUtf8ToShiftJIS(const std::string& text)
{
    return toShiftJis(text).has_value();
}

CharacterCodeManager::Result CharacterCodeManager::validate(const std::string& text)
{
    if (text.empty()) return kEmpty;
    if (text.size() > kLongest) return kTooLong;
    // c_str() ends the text at its first zero byte. One that begins with a zero byte isn't empty
    // by its size, but converts to nothing.
    const auto converted = toShiftJis(text.c_str());
    if (!converted) return kInvalidCharacter;
    if (converted->empty()) return kNothingLeft;

    const auto byte = [&](size_t i) {
        return i < converted->size() ? static_cast<uint8_t>((*converted)[i]) : 0;
    };
    for (size_t i = 0; i < converted->size(); ++i) {
        const bool isDouble = isIn(kLeadBytes, byte(i));
        // The hiragana "あ" is 0x82 0xA0: 0x82 is a lead byte, and the pair 0x82A0 lies in the
        // hiragana range.
        if (isDouble ? !isIn(kDoubleBytes, byte(i) << 8 | byte(i + 1)) : !isIn(kSingleBytes, byte(i)))
            return kInvalidCharacter;
        i += isDouble;
    }
    return kValid;
}

int CharacterCodeManager::mCountCharactersAtShitJISString(std::string_view text)
{
    text = text.substr(0, text.find('\0'));
    int count = 0;
    for (size_t i = 0; i < text.size(); ++i, ++count)
        i += isIn(kLeadBytes, static_cast<uint8_t>(text[i]));
    return count;
}
