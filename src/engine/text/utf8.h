#pragma once

#include <string>
#include <string_view>

namespace engine {

/// The characters of a UTF-8 text. Each broken byte becomes U+FFFD.
std::u32string charactersOf(std::string_view utf8);

} // namespace engine
