#include "framework/core/codec/Utf8.h"

#include <cstdint>

namespace gorvanBase::m17n {

namespace {

/// What the first byte says: how many bytes there are, its own bits, and the lowest character that needs so
/// many.
struct Lead {
    uint8_t mask, bits;
    size_t length;
    char32_t lowest;
};
constexpr Lead kLeads[] = {
    {0x80, 0x00, 1, 0},
    {0xe0, 0xc0, 2, 0x80},
    {0xf0, 0xe0, 3, 0x800},
    {0xf8, 0xf0, 4, 0x10000},
};

bool isCharacter(char32_t c)
{
    return c <= 0x10ffff && (c < 0xd800 || c > 0xdfff);
}

std::optional<char32_t> decode(std::string_view text, const Lead& lead)
{
    if (text.size() < lead.length) return std::nullopt;
    char32_t character = static_cast<uint8_t>(text[0]) & static_cast<uint8_t>(~lead.mask);
    for (size_t i = 1; i < lead.length; ++i) {
        const auto byte = static_cast<uint8_t>(text[i]);
        if ((byte & 0xc0) != 0x80) return std::nullopt;
        character = character << 6 | (byte & 0x3f);
    }
    if (character < lead.lowest || !isCharacter(character)) return std::nullopt;
    return character;
}

} // namespace

std::optional<char32_t> takeCharacter(std::string_view& text)
{
    if (text.empty()) return std::nullopt;
    for (const Lead& lead : kLeads) {
        if ((static_cast<uint8_t>(text[0]) & lead.mask) != lead.bits) continue;
        const auto character = decode(text, lead);
        if (character) text.remove_prefix(lead.length);
        return character;
    }
    return std::nullopt;
}

std::optional<std::u32string> decodeUtf8(std::string_view text)
{
    std::u32string characters;
    while (!text.empty()) {
        const auto character = takeCharacter(text);
        if (!character) return std::nullopt;
        characters += *character;
    }
    return characters;
}

std::string_view firstBytes(std::string_view text, size_t bytes)
{
    if (bytes >= text.size()) return text;
    while (bytes > 0 && (static_cast<uint8_t>(text[bytes]) & 0xc0) == 0x80)
        --bytes;
    return text.substr(0, bytes);
}

} // namespace gorvanBase::m17n
