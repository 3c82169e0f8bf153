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
    return (character >= 0x30A1 && character < 0x30FB) || character == U'ー';
}

bool isLetter(char32_t character)
{
    return (character >= U'A' && character <= U'Z') || (character >= U'a' && character <= U'z');
}

/// お and ご belong to the word that they make polite.
bool isPrefix(char32_t character)
{
    return character == U'お' || character == U'ご';
}

/// Whether `i` lies within one of the endings that make a sentence polite.
bool partsEnding(std::u32string_view text, size_t i)
{
    for (const std::u32string_view ending : {U"ます", U"ました", U"ません", U"です", U"でした"})
        for (size_t before = 1; before < ending.size() && before <= i; ++before)
            if (text.substr(i - before).starts_with(ending)) return true;
    return false;
}

/// Whether the hiragana at `i` stands inside of a word, as in 受け取る, 問い合わせる and 気に入る.
bool joinsKanji(std::u32string_view text, size_t i)
{
    if (i == 0 || !isKanji(text[i - 1])) return false;
    return (isOneOf(U"いえきけげしせちびみめりれ", text[i]) &&
            isOneOf(U"返換継込合取出消上替直戻", text[i + 1])) ||
           text.substr(i - 1).starts_with(U"気に入");
}

} // namespace

bool isSpace(char32_t character)
{
    return character == U' ' || character == U'\u3000';
}

bool mayBreak(std::u32string_view text, size_t i)
{
    const char32_t before = text[i - 1], after = text[i];
    if (isSpace(after) || isOneOf(kNeverFirst, after)) return false; // spaces stay at the end of their line
    if (isSpace(before)) return true;
    if (isOneOf(kNeverLast, before)) return false;
    return (isWide(before) || isWide(after)) && !partsEnding(text, i);
}

bool endsPhrase(char32_t character)
{
    return isSpace(character) || character == U'。' || character == U'！' || character == U'？';
}

bool startsWord(std::u32string_view text, size_t i)
{
    if (i == 0 || i >= text.size() || !mayBreak(text, i)) return false;
    const char32_t before = text[i - 1], first = text[i];
    if (endsPhrase(before) || isOneOf(U"、・を", before) || isOneOf(kNeverLast, first)) return true;
    if (isPrefix(first)) return i + 1 < text.size() && isKanji(text[i + 1]);
    if (text.substr(i).starts_with(U"よろしい")) return true;
    if (isHiragana(before)) return !isHiragana(first) && !isPrefix(before) && !joinsKanji(text, i - 1);
    if (isKanji(before) || isLetter(before)) return isKatakana(first) && before != U'連'; // 10連ガシャ
    return isKatakana(before) && isKanji(first);
}

} // namespace engine
