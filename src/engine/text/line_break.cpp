#include "engine/text/line_break.h"

#include <string_view>

namespace engine {

namespace {

constexpr std::u32string_view kNeverFirst =
    U",.:;!?)]}%、。，．・：；？！゛゜ヽヾゝゞ々ー）〕］｝〉》」』】〙〗〟’”»…‥‐–〜～％℃°′″"
    U"ぁぃぅぇぉっゃゅょゎゕゖァィゥェォッャュョヮヵヶㇰㇱㇲㇳㇴㇵㇶㇷㇸㇹㇺㇻㇼㇽㇾㇿ"
    U"｡｣､･ｧｨｩｪｫｬｭｮｯｰﾞﾟ";
constexpr std::u32string_view kNeverLast = U"([{（〔［｛〈《「『【〘〖〝‘“«｢￥＄£";

bool isOneOf(std::u32string_view marks, char32_t character)
{
    return marks.find(character) != marks.npos;
}

/// Characters of scripts that are written without spaces, with their punctuation.
bool isWide(char32_t character)
{
    return (character >= 0x2E80 && character < 0xFB00) || (character >= 0xFE30 && character < 0xFFE7) ||
           (character >= 0x20000 && character < 0x40000);
}

} // namespace

bool isSpace(char32_t character)
{
    return character == U' ' || character == U'\u3000';
}

bool mayBreak(char32_t before, char32_t after)
{
    if (isSpace(after) || isOneOf(kNeverFirst, after)) return false; // spaces stay at the end of their line
    if (isSpace(before)) return true;
    if (isOneOf(kNeverLast, before)) return false;
    return isWide(before) || isWide(after);
}

} // namespace engine
