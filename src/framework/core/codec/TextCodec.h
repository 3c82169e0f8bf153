#pragma once

#include <string>
#include <string_view>

/// Base64 that can stand in file names and URLs: "." "," "_" in the places of "+" "/" "=".
std::string GX_rb64_encode(std::string_view bytes);
/// Spaces and line ends between groups of four are skipped, an incomplete last group is ignored. Empty when
/// there is any character that the encoder doesn't write.
std::string GX_rb64_decode(std::string_view text);

namespace gorvanBase::Data::GXURLEncode {

/// Letters, digits and ~!*()' stay, every other byte becomes "%2d" and so on.
std::string encode(std::string_view text);
/// The two lower-case hexadecimal digits.
std::string char2hex(unsigned char byte);

} // namespace gorvanBase::Data::GXURLEncode
