#pragma once

#include <cstddef>
#include <optional>
#include <string>
#include <string_view>

namespace gorvanBase::m17n {

/// Takes the first character off the text; nothing, and the text stays, when it doesn't begin with a whole
/// one.
std::optional<char32_t> takeCharacter(std::string_view& text);

/// The characters of the whole text; nothing when it isn't UTF-8.
std::optional<std::u32string> decodeUtf8(std::string_view text);

/// The beginning of the text that has room in so many bytes. No character is cut in two.
std::string_view firstBytes(std::string_view text, size_t bytes);

} // namespace gorvanBase::m17n
