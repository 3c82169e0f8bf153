#pragma once

#include <initializer_list>
#include <set>
#include <string_view>

/// Tables of the characters that a player may enter.
namespace gorvanBase::m17n {

enum Table {
    kRoman = 0, ///< JIS X 0201: letters, digits and signs, with yen and overline in the places of \ and ~
    kHalfWidthKatakana = 1,
    kKana = 2, ///< JIS X 0208: kana, full-width letters, signs and the common kanji
    kRareKanji = 3,
    kEmojiTable = 4,
    kEmojiTable2 = 5, ///< the same
    kUserTable = 6,
};

/// Fills the user table anew. It doesn't exist before.
void setUserCharaDataTable(std::set<char32_t> characters);

/// Whether each character of the text stands in one of the tables. Never so for an empty text, one that isn't
/// UTF-8, or when a table doesn't exist.
bool isRangeInCharTables(std::string_view text, std::initializer_list<int> tables);

} // namespace gorvanBase::m17n
