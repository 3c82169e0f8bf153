#include "framework/core/codec/TextCodec.h"

#include <array>
#include <cstdint>

namespace {

constexpr std::string_view kAlphabet = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789.,";
constexpr char kPadding = '_';
constexpr size_t kGroup = 4;
constexpr std::string_view kBetweenGroups("\0 \n\r_=", 6);

constexpr int8_t kNoDigit = -1;

/// The value of each character. The usual alphabet's last two are understood, too.
constexpr std::array<int8_t, 256> makeDigits()
{
    std::array<int8_t, 256> digits = {};
    digits.fill(kNoDigit);
    for (size_t i = 0; i < kAlphabet.size(); ++i)
        digits[static_cast<uint8_t>(kAlphabet[i])] = static_cast<int8_t>(i);
    digits['+'] = digits['.'];
    digits['/'] = digits[','];
    return digits;
}

constexpr auto kDigits = makeDigits();

bool isPadding(char c)
{
    return c == kPadding || c == '=';
}

/// How many characters of a group carry data.
size_t usedOf(std::string_view group)
{
    for (size_t i = 1; i < kGroup; ++i) {
        if (isPadding(group[i])) return i;
    }
    return kGroup;
}

/// Appends the bytes of a group's first `used` characters; false at a character that isn't a digit.
bool decodeGroup(std::string_view group, size_t used, std::string& out)
{
    uint32_t bits = 0;
    for (size_t i = 0; i < kGroup; ++i) {
        const int8_t digit = i < used ? kDigits[static_cast<uint8_t>(group[i])] : int8_t{0};
        if (digit == kNoDigit) return false;
        bits = bits << 6 | static_cast<uint32_t>(digit);
    }
    for (size_t i = 0; i + 1 < used; ++i)
        out += static_cast<char>(bits >> (16 - 8 * i));
    return true;
}

} // namespace

std::string GX_rb64_encode(std::string_view bytes)
{
    std::string text;
    text.reserve((bytes.size() + 2) / 3 * kGroup);
    for (size_t i = 0; i < bytes.size(); i += 3) {
        const std::string_view part = bytes.substr(i, 3);
        uint32_t bits = 0;
        for (size_t k = 0; k < 3; ++k)
            bits = bits << 8 | (k < part.size() ? static_cast<uint8_t>(part[k]) : 0u);
        for (size_t k = 0; k < kGroup; ++k)
            text += k <= part.size() ? kAlphabet[bits >> (18 - 6 * k) & 63] : kPadding;
    }
    return text;
}

std::string GX_rb64_decode(std::string_view text)
{
    std::string bytes;
    bytes.reserve(text.size() / kGroup * 3);
    while (text.size() >= kGroup) {
        if (kBetweenGroups.find(text[0]) != std::string_view::npos) {
            text.remove_prefix(1);
            continue;
        }
        const size_t used = usedOf(text);
        if (!decodeGroup(text, used, bytes)) return {};
        text.remove_prefix(used == 1 ? 2 : kGroup);
    }
    return bytes;
}

namespace gorvanBase::Data::GXURLEncode {

namespace {

bool staysAsItIs(char c)
{
    const bool isLetterOrDigit = (c >= '0' && c <= '9') || (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z');
    return isLetterOrDigit || std::string_view("~!*()'").find(c) != std::string_view::npos;
}

} // namespace

std::string char2hex(unsigned char byte)
{
    constexpr std::string_view kHex = "0123456789abcdef";
    return {kHex[byte >> 4], kHex[byte & 15]};
}

std::string encode(std::string_view text)
{
    std::string encoded;
    for (const char c : text) {
        if (staysAsItIs(c))
            encoded += c;
        else
            encoded += '%' + char2hex(static_cast<unsigned char>(c));
    }
    return encoded;
}

} // namespace gorvanBase::Data::GXURLEncode
