#include "engine/text/utf8.h"

#include <cstdint>

namespace engine {

namespace {

constexpr char32_t kBroken = 0xFFFD;

struct Decoded {
    char32_t character;
    size_t length;
};

Decoded decodeFirst(std::string_view text)
{
    const auto byte = [&](size_t i) { return static_cast<uint8_t>(text[i]); };
    const uint8_t first = byte(0);
    if (first < 0x80) return {first, 1};
    const size_t length = first >= 0xF0 ? 4 : first >= 0xE0 ? 3 : 2;
    if (first < 0xC2 || first > 0xF4 || text.size() < length) return {kBroken, 1};

    char32_t character = first & (0x7F >> length);
    for (size_t i = 1; i < length; ++i) {
        if ((byte(i) & 0xC0) != 0x80) return {kBroken, 1};
        character = character << 6 | (byte(i) & 0x3F);
    }
    constexpr char32_t kSmallest[] = {0, 0, 0x80, 0x800, 0x10000};
    const bool isSurrogate = character >= 0xD800 && character < 0xE000;
    if (character < kSmallest[length] || character > 0x10FFFF || isSurrogate) return {kBroken, 1};
    return {character, length};
}

} // namespace

std::u32string charactersOf(std::string_view utf8)
{
    std::u32string characters;
    characters.reserve(utf8.size());
    while (!utf8.empty()) {
        const auto [character, length] = decodeFirst(utf8);
        characters += character;
        utf8.remove_prefix(length);
    }
    return characters;
}

} // namespace engine
