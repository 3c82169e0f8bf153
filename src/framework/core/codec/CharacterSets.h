#pragma once

#include <string_view>
#include <vector>

/// The published character sets that player-entered text is checked against.
namespace gorvanBase::m17n {

struct CharacterRange {
    char32_t first, last;
};

/// JIS X 0208 in its own order: rows 1 to 15, 16 to 47 and 48 to 84.
extern const std::u32string_view kJisSymbols;
extern const std::u32string_view kJisLevel1Kanji;
extern const std::u32string_view kJisLevel2Kanji;

/// The single characters of the emoji that Japanese carriers brought into Unicode, flags by their two
/// letters.
extern const std::vector<CharacterRange> kEmoji;

} // namespace gorvanBase::m17n
