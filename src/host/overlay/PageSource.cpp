/*
 * Packs a page's source, or a list of fonts, into one string and takes it apart again. Nothing in
 * the string names its parts, so packing and unpacking must keep the same order. Sizes go as raw
 * bytes, texts behind a 64-bit length.
 */
#include "host/overlay/PageSource.h"

#include <algorithm>
#include <cstring>

namespace host {

namespace {

void putSize(std::string& packed, const engine::Size& size)
{
    packed.append(reinterpret_cast<const char*>(&size), sizeof size);
}

void putText(std::string& packed, std::string_view text)
{
    const uint64_t length = text.size();
    packed.append(reinterpret_cast<const char*>(&length), sizeof length).append(text);
}

template <class Value>
Value take(std::string_view& packed)
{
    Value value{};
    // When the input ends early, the bytes that are there are copied and the others keep their
    // initial value.
    const size_t length = std::min(packed.size(), sizeof value);
    std::memcpy(static_cast<void*>(&value), packed.data(), length);
    packed.remove_prefix(length);
    return value;
}

std::string_view takeText(std::string_view& packed)
{
    const auto length = take<uint64_t>(packed);
    const std::string_view text = packed.substr(0, length);
    // By the text's own size, not `length`: that may exceed what is left, and `substr` has cut it.
    packed.remove_prefix(text.size());
    return text;
}

} // namespace

std::string PageSource::pack() const
{
    std::string packed;
    putSize(packed, view);
    putText(packed, html);
    for (const auto& [link, file] : files) {
        putText(packed, link);
        putSize(packed, file.size);
        putText(packed, file.sheet);
    }
    return packed;
}

PageSource PageSource::unpack(std::string_view packed)
{
    PageSource source;
    source.view = take<engine::Size>(packed);
    source.html = takeText(packed);
    // Each round takes at least one byte, so this ends with damaged input too.
    while (!packed.empty()) {
        File& file = source.files[takeText(packed)];
        file.size = take<engine::Size>(packed);
        file.sheet = takeText(packed);
    }
    return source;
}

std::string packFonts(const std::vector<std::string_view>& fonts)
{
    std::string packed;
    for (const std::string_view font : fonts)
        putText(packed, font);
    return packed;
}

std::vector<std::string_view> unpackFonts(std::string_view packed)
{
    std::vector<std::string_view> fonts;
    while (!packed.empty())
        fonts.push_back(takeText(packed));
    return fonts;
}

} // namespace host
