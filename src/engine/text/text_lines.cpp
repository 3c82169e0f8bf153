#include "engine/text/text_lines.h"

#include "engine/text/font_list.h"
#include "engine/text/line_break.h"
#include "engine/text/utf8.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

using Faces = std::vector<std::shared_ptr<const Face>>;

/// Glyphs of one paragraph in a row, not broken yet. Lengths are parts of the font size.
struct Row {
    std::vector<Face::Glyph> glyphs;
    std::vector<size_t> faces;   // by glyph
    std::vector<float> advances; // by character: what its glyphs take, or 0 when it's part of the one before
    std::vector<bool> begins;    // by character: glyphs begin here, so the text can be parted
};

bool isMark(char32_t c)
{
    return (c >= 0x300 && c < 0x370) || (c >= 0xFE00 && c < 0xFE10) || c == 0x200D || c == 0x3099 ||
           c == 0x309A || (c >= 0xE0100 && c < 0xE01F0);
}

/// Which face has the character; marks stay with the letter before them.
size_t faceOf(const Faces& faces, char32_t character, size_t before)
{
    if (isMark(character)) return before;
    for (size_t i = 0; i < faces.size(); ++i) {
        if (faces[i]->has(character)) return i;
    }
    return 0;
}

Row shape(const Faces& faces, const std::u32string& text)
{
    Row row;
    size_t face = 0;
    for (size_t first = 0, end = 0; first < text.size(); first = end) {
        face = faceOf(faces, text[first], face);
        end = first + 1;
        while (end < text.size() && faceOf(faces, text[end], face) == face)
            ++end;
        faces[face]->shape(text, first, end, row.glyphs);
        row.faces.resize(row.glyphs.size(), face);
    }
    row.advances.resize(text.size());
    row.begins.resize(text.size());
    for (const Face::Glyph& glyph : row.glyphs) {
        row.advances[glyph.character] += glyph.advance;
        row.begins[glyph.character] = true;
    }
    return row;
}

/// So full a line has to be to end with a phrase or before a word, lest the text gets ragged.
constexpr float kForPhrase = 0.55f, kForWord = 0.45f;

/// Where a line may end, the best place first.
struct Chances {
    size_t phrase = 0;
    size_t word = 0;
    size_t any = 0;

    /// Takes in that a line as full as this may end before character `i`.
    void add(const std::u32string& text, size_t i, float filled)
    {
        if (!mayBreak(text, i)) return;
        any = i;
        if (filled >= kForPhrase && endsPhrase(text[i - 1])) phrase = i;
        if (filled >= kForWord && startsWord(text, i)) word = i;
    }

    /// Without any, a word that fills the whole line is parted where it reaches the end.
    size_t best(size_t end) const
    {
        for (size_t chance : {phrase, word, any})
            if (chance > 0) return chance;
        return end;
    }
};

float widthOf(const Row& row, size_t first, size_t end)
{
    float width = 0;
    for (; first < end; ++first)
        width += row.advances[first];
    return width;
}

/// A last line of two or three characters takes the word before them with it, if there is one near.
void fillLastLine(const std::u32string& text, const Row& row, float room, std::vector<size_t>& ends)
{
    constexpr float kShort = 3.5f;
    if (ends.size() < 2) return;
    const size_t first = ends.size() > 2 ? ends[ends.size() - 3] : 0; // of the line before
    size_t& end = ends[ends.size() - 2];
    float last = widthOf(row, end, text.size());
    if (last >= kShort) return;
    for (size_t i = end; --i > first;) {
        last += row.advances[i];
        if (last > room || widthOf(row, first, i) < room * kForWord) return;
        if (row.begins[i] && startsWord(text, i)) {
            end = i;
            return;
        }
    }
}

/// Where the line ends that begins with the character `first`. `room` is the greatest width.
size_t endOfLine(const std::u32string& text, const Row& row, float room, size_t first)
{
    Chances chances;
    float width = 0;
    for (size_t i = first; i < text.size(); ++i) {
        const bool mayEnd = i > first && row.begins[i];
        if (mayEnd) chances.add(text, i, width / room);
        width += row.advances[i];
        if (mayEnd && width > room && !isSpace(text[i])) return chances.best(i);
    }
    return text.size();
}

/// The ends of a paragraph's lines, in characters.
std::vector<size_t> breakLines(const std::u32string& text, const Row& row, float room)
{
    std::vector<size_t> ends = {endOfLine(text, row, room, 0)};
    while (ends.back() < text.size())
        ends.push_back(endOfLine(text, row, room, ends.back()));
    fillLastLine(text, row, room, ends);
    return ends;
}

class Composer {
public:
    Composer(const Faces& faces, float size, Size box) : faces_(faces), size_(size), box_(box) {}

    void addParagraph(const std::u32string& text)
    {
        const Row row = shape(faces_, text);
        // The tolerance lets a text fit into the width that it was measured to have.
        const float room = box_.width > 0 ? box_.width / size_ + 0.001f : INFINITY;
        size_t first = 0;
        size_t glyph = 0;
        for (size_t end : breakLines(text, row, room)) {
            size_t seenEnd = end; // spaces at the end of a wrapped line take no room
            while (box_.width > 0 && seenEnd > first && isSpace(text[seenEnd - 1]))
                --seenEnd;
            addLine(row, glyph, end, seenEnd);
            first = end;
        }
    }

    TextLines finish()
    {
        lines_.lineHeight = faces_.front()->lineHeight() * size_;
        lines_.ascent = faces_.front()->ascent() * size_;
        float width = box_.width;
        if (width <= 0) {
            for (const TextLines::Line& line : lines_.lines)
                width = std::max(width, line.width);
        }
        const float height = box_.width > 0 && box_.height > 0 ? box_.height : lines_.height();
        lines_.size = {roundedUp(width), roundedUp(height)};
        return std::move(lines_);
    }

private:
    static float roundedUp(float length) { return std::ceil(length * 2 - 0.001f) / 2; }

    /// Takes the glyphs of characters up to `end`, from `glyph` on.
    void addLine(const Row& row, size_t& glyph, size_t end, size_t seenEnd)
    {
        TextLines::Line line{lines_.glyphs.size(), 0, 0};
        float pen = 0;
        for (; glyph < row.glyphs.size() && row.glyphs[glyph].character < end; ++glyph) {
            const Face::Glyph& g = row.glyphs[glyph];
            lines_.glyphs.push_back({faces_[row.faces[glyph]], g.index, Point(pen + g.x, g.y) * size_});
            pen += g.advance;
            if (g.character < seenEnd) line.width = pen * size_;
        }
        line.endGlyph = lines_.glyphs.size();
        lines_.lines.push_back(line);
    }

    const Faces& faces_;
    const float size_;
    const Size box_;
    TextLines lines_;
};

bool isControl(char32_t character)
{
    return character < 0x20 || (character >= 0x7F && character < 0xA0);
}

/// A letter laid out takes far more memory than its bytes, and nobody reads a longer text in one label.
constexpr size_t kLongestText = 100'000; // bytes

std::string_view beginningOf(std::string_view utf8)
{
    if (utf8.size() <= kLongestText) return utf8;
    size_t end = kLongestText;
    while (end > 0 && (utf8[end] & 0xC0) == 0x80) // within a character
        --end;
    return utf8.substr(0, end);
}

} // namespace

TextLines layOut(std::string_view utf8, const std::string& font, float size, Size box)
{
    const Faces faces = facesFor(font);
    if (faces.empty() || size <= 0) return {};
    Composer composer(faces, size, box);
    std::u32string paragraph;
    for (char32_t character : charactersOf(beginningOf(utf8))) {
        if (character == U'\n') {
            composer.addParagraph(paragraph);
            paragraph.clear();
        } else if (!isControl(character)) {
            paragraph += character;
        }
    }
    composer.addParagraph(paragraph);
    return composer.finish();
}

} // namespace engine
