#pragma once

#include <string>
#include <string_view>

/// Checks what the player types before the server stores it, such as the name of a team: the server's own
/// tools know only the letters, signs, kana and kanji of Shift_JIS.
namespace CharacterCodeManager {

enum Result {
    kValid = 0,
    kInvalidCharacter = 1,
    kEmpty = 101,
    kTooLong = 102,
    kNothingLeft = 1024, ///< the text ends where it begins
};

constexpr size_t kLongest = 512; ///< bytes of UTF-8

Result validate(const std::string& text);
/// Whether Shift_JIS has all characters of the text, also those that players may not use.
bool validateConversionFromUtf8ToShiftJIS(const std::string& text);
/// The characters of a text in Shift_JIS, up to a zero byte.
int mCountCharactersAtShitJISString(std::string_view text);

} // namespace CharacterCodeManager
