#pragma once

#include <cstddef>
#include <string_view>

namespace engine {

/// Whether a line may end before the character `i`, which isn't the first: at spaces, and beside Japanese
/// characters. Closing marks and small kana never begin a line, opening marks never end one, and ます stays
/// whole.
bool mayBreak(std::u32string_view text, size_t i);

bool isSpace(char32_t character);

/// After spaces and at the end of a sentence a reader takes breath.
bool endsPhrase(char32_t character);

/// Whether a word seems to begin at `i`. In Japanese a comma, a quote or a change of script tells it.
bool startsWord(std::u32string_view text, size_t i);

} // namespace engine
