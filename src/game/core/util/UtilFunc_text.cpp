#include "framework/core/codec/Utf8.h"
#include "framework/core/storage/GXStorage.h"
#include "game/core/util/UtilFunc.h"

#include <algorithm>
#include <bit>

namespace m17n = gorvanBase::m17n;

namespace {

constexpr std::u32string_view kNeverFirst = U",)]｝、〕〉》」』】〟’”‐＝-～ ？！・:;。.ー";
constexpr std::u32string_view kNeverLast = U"([｛〔〈《「『【〝‘“―…‥/";

bool beginsWithOneOf(std::string_view text, std::u32string_view characters)
{
    const auto character = m17n::takeCharacter(text);
    return character && characters.find(*character) != std::u32string_view::npos;
}

/// Where the last character of a text begins.
size_t lastCharacter(std::string_view text)
{
    return text.empty() ? 0 : m17n::firstBytes(text, text.size() - 1).size();
}

} // namespace

int UtilFunc::strlen_utf8(std::string_view text)
{
    if (text.starts_with("\xEF\xBB\xBF")) text.remove_prefix(3);
    int count = 0;
    for (; !text.empty(); ++count) {
        const int length = std::countl_one(static_cast<uint8_t>(text.front() & 0xfc));
        text.remove_prefix(std::min<size_t>(std::max(length, 1), text.size()));
    }
    return count;
}

int UtilFunc::getUTF8CharByte(std::string_view text)
{
    constexpr int kBeginsInside = -2, kBroken = -3;
    if (text.empty()) return kBroken;
    const int length = std::countl_one(static_cast<uint8_t>(text.front()));
    if (length == 0 || length >= 6) return 1;
    if (length == 1) return kBeginsInside;
    const std::string_view following = text.substr(1, length - 1);
    const auto continues = [](char c) { return std::countl_one(static_cast<uint8_t>(c)) == 1; };
    return following.size() + 1 == size_t(length) && std::ranges::all_of(following, continues) ? length
                                                                                               : kBroken;
}

bool UtilFunc::checkIllegalBeginCharacter(std::string_view text)
{
    return beginsWithOneOf(text, kNeverFirst);
}

bool UtilFunc::checkIllegalEndCharacter(std::string_view text)
{
    return beginsWithOneOf(text, kNeverLast);
}

std::optional<UtilFunc::ResizedString> UtilFunc::createResizedString(std::string_view text, int width)
{
    // Widths count halves: 1 for ASCII, 2 for everything else.
    const auto widthOf = [](size_t bytes) { return bytes == 1 ? 1 : 2; };
    const int limit = 2 * width;
    ResizedString result;
    std::string& out = result.text;
    int used = 0;
    while (!text.empty()) {
        const int bytes = getUTF8CharByte(text);
        if (bytes <= 0) return std::nullopt;
        const std::string_view character = text.substr(0, bytes);
        text.remove_prefix(bytes);

        if (character == "\n") {
            out += character;
            used = 0;
            ++result.lines;
            continue;
        }
        const int wide = widthOf(character.size());
        if (used == 0 && out.size() > 1 && checkIllegalBeginCharacter(character)) {
            // The character before the line break comes along to the new line.
            out.pop_back();
            const size_t previous = lastCharacter(out);
            used = wide + widthOf(out.size() - previous);
            out.insert(previous, 1, '\n');
            out += character;
        } else if (used + wide < limit) {
            out += character;
            used += wide;
        } else if (used > 0 && checkIllegalEndCharacter(character)) {
            out.append("\n").append(character);
            used = 1;
            ++result.lines;
        } else {
            out.append(character).append("\n");
            used = 0;
            ++result.lines;
        }
    }
    return result;
}

std::string UtilFunc::strReplace(std::string text, std::string_view from, std::string_view to)
{
    if (from.empty()) return text;
    for (size_t at = 0; (at = text.find(from, at)) != std::string::npos; at += to.size())
        text.replace(at, from.size(), to);
    return text;
}

std::string UtilFunc::createFormatStringWithSize(size_t size, std::string_view format,
                                                 std::initializer_list<FillValue> values)
{
    return std::string(m17n::firstBytes(fill(format, values), size ? size - 1 : 0));
}

std::string UtilFunc::numberToFormattedString(std::string_view format, int64_t number, size_t size)
{
    return createFormatStringWithSize(size, format, {number});
}

bool UtilFunc::isIncludedExtension(std::string_view name, std::string_view extension)
{
    const size_t dot = name.find('.');
    return dot != std::string_view::npos && name.substr(dot) == extension;
}

bool UtilFunc::checkValidFileNameCharacter(char c)
{
    return (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z') || (c >= '0' && c <= '9') || c == '_';
}

bool UtilFunc::isFileExist(const std::string& name)
{
    return gorvanBase::GXStorage::exists(name);
}
