#pragma once

namespace engine {

/// Whether a line may end between two neighbouring characters: at spaces, and beside Japanese characters.
/// Closing marks and small kana never begin a line, opening marks never end one.
bool mayBreak(char32_t before, char32_t after);

bool isSpace(char32_t character);

} // namespace engine
