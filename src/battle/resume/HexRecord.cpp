#include "battle/resume/HexRecord.h"

#include <charconv>

namespace Zyn::Resume {

std::string Fields::text() const
{
    constexpr std::string_view kDigits = "0123456789abcdef";
    std::string text;
    text.reserve(2 * bytes_.size());
    for (uint8_t byte : bytes_) {
        text += kDigits[byte / 16];
        text += kDigits[byte % 16];
    }
    return text;
}

void Fields::read(std::string_view text)
{
    reads_ = true;
    for (size_t i = 0; i < bytes_.size() && 2 * i + 1 < text.size(); ++i)
        std::from_chars(text.data() + 2 * i, text.data() + 2 * i + 2, bytes_[i], 16);
}

} // namespace Zyn::Resume
