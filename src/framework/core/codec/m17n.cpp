#include "framework/core/codec/m17n.h"

#include "framework/core/codec/CharacterSets.h"
#include "framework/core/codec/Utf8.h"

#include <algorithm>
#include <map>
#include <utility>

namespace gorvanBase::m17n {

namespace {

using Characters = std::set<char32_t>;

/// Follows a digit or "#" and draws a key around it: the two are one character.
constexpr char32_t kKeycap = 0x20e3;

constexpr char32_t keycapOf(char32_t base)
{
    return base << 16 | kKeycap;
}

Characters fromRanges(const std::vector<CharacterRange>& ranges)
{
    Characters characters;
    for (const auto& [first, last] : ranges) {
        for (char32_t c = first; c <= last; ++c)
            characters.insert(characters.end(), c);
    }
    return characters;
}

Characters makeEmoji()
{
    Characters emoji = fromRanges(kEmoji);
    for (const char32_t base : std::u32string_view(U"#0123456789"))
        emoji.insert(keycapOf(base));
    return emoji;
}

Characters makeKana()
{
    Characters characters(kJisSymbols.begin(), kJisSymbols.end());
    characters.insert(kJisLevel1Kanji.begin(), kJisLevel1Kanji.end());
    return characters;
}

std::map<int, Characters>& tables()
{
    static std::map<int, Characters> tables = {
        {kRoman, fromRanges({{0x20, 0x5b}, {0x5d, 0x7d}, {0xa5, 0xa5}, {0x203e, 0x203e}})},
        {kHalfWidthKatakana, fromRanges({{0xff61, 0xff9f}})},
        {kKana, makeKana()},
        {kRareKanji, Characters(kJisLevel2Kanji.begin(), kJisLevel2Kanji.end())},
        {kEmojiTable, makeEmoji()},
        {kEmojiTable2, makeEmoji()},
    };
    return tables;
}

/// Joins each base and its keycap.
std::u32string joinKeycaps(const std::u32string& text)
{
    std::u32string joined;
    for (const char32_t c : text) {
        if (c == kKeycap && !joined.empty())
            joined.back() = keycapOf(joined.back());
        else
            joined += c;
    }
    return joined;
}

} // namespace

void setUserCharaDataTable(std::set<char32_t> characters)
{
    tables()[kUserTable] = std::move(characters);
}

bool isRangeInCharTables(std::string_view text, std::initializer_list<int> numbers)
{
    const auto characters = decodeUtf8(text);
    const auto exists = [](int number) { return tables().contains(number); };
    if (!characters || characters->empty() || !std::ranges::all_of(numbers, exists)) return false;
    return std::ranges::all_of(joinKeycaps(*characters), [&](char32_t c) {
        return std::ranges::any_of(numbers, [c](int number) { return tables().at(number).contains(c); });
    });
}

} // namespace gorvanBase::m17n
