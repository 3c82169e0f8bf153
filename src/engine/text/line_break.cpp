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

bool isHiragana(char32_t character)
{
    return character >= 0x3041 && character < 0x30A0;
}

bool isKanji(char32_t character)
{
    return character >= 0x4E00 && character < 0xA000;
}

bool isKatakana(char32_t character)
{
    return character >= 0x30A1 && character < 0x30FB;
}

/// お and ご belong to the word that they make polite.
bool isPrefix(char32_t character)
{
    return character == U'お' || character == U'ご';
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

bool endsPhrase(char32_t character)
{
    return isSpace(character) || character == U'。' || character == U'！' || character == U'？';
}

bool startsWord(std::u32string_view text, size_t i)
{
    if (i == 0 || i >= text.size() || !mayBreak(text[i - 1], text[i])) return false;
    if (endsPhrase(text[i - 1])) return true;
    if (isPrefix(text[i])) return i + 1 < text.size() && isKanji(text[i + 1]);
    return isHiragana(text[i - 1]) && !isPrefix(text[i - 1]) && (isKanji(text[i]) || isKatakana(text[i]));
}

} // namespace engine
