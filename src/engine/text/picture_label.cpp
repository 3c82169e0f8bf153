/*
 * Draws texts whose letters are parts of one texture. setText() moves a pen through the characters
 * and asks letter(), kerning() and lineHeight() for measures; draw() then only puts out the placed
 * rectangles. BitmapLabel takes the measures from a font file, which is read once and shared,
 * DigitLabel from a strip of equal cells. Both set their first text in init(), once the texture
 * that it needs is there.
 */
#include "engine/text/picture_label.h"

#include "engine/base/immortal.h"
#include "engine/base/log.h"
#include "engine/render/renderer.h"
#include "engine/text/utf8.h"

#include <algorithm>
#include <sstream>

namespace engine {

// --- Both kinds

PictureLabel::PictureLabel()
{
    setAnchor(0.5f, 0.5f);
}

void PictureLabel::setText(const std::string& text)
{
    text_ = text;
    letters_.clear();
    const std::u32string characters = charactersOf(text);
    // An empty text still has the height of one line.
    const auto lines = 1 + std::ranges::count(characters, U'\n');
    Size size{0, lineHeight() * static_cast<float>(lines)};
    Point pen{0, size.height}; // at the line's top
    char32_t before = 0;
    for (const char32_t character : characters) {
        if (character == U'\n') pen = {0, pen.y - lineHeight()};
        const std::optional<Letter> found = letter(character);
        // A character without a letter takes no room, but it still becomes `before`, so no kerning
        // reaches across it.
        if (found) {
            pen.x += kerning(before, character);
            const Size picture = found->rect.size();
            // The letter's offset counts down from the line's top, while y points up: with the pen
            // at 30, an offset of 5 and a height of 10 the lower edge is at 15.
            const Point corner = pen + Point{found->offset.x, -found->offset.y - picture.height};
            // A letter without a picture, such as a space, only moves the pen.
            if (!found->rect.empty()) letters_.push_back({Rect(corner, picture), found->rect});
            pen.x += found->advance;
            size.width = std::max(size.width, pen.x);
        }
        before = character;
    }
    // Pictures may reach beyond the pen's way, to the left of 0 or under the last line. The drawn
    // box includes them; the content size doesn't.
    drawnBox_ = Rect({}, size);
    for (const Placed& placed : letters_)
        drawnBox_ = drawnBox_.joined(placed.place);
    setContentSize(size);
    drawnBoxChanged();
}

std::optional<Rect> PictureLabel::drawnBox() const
{
    return drawnBox_;
}

void PictureLabel::draw(Renderer& renderer)
{
    if (drawnOpacity() == 0) return;
    Paint paint{.texture = texture_, .tint = drawnColour(), .opacity = drawnOpacity()};
    for (const Placed& placed : letters_) {
        paint.bounds = texture_->texels(placed.rect);
        renderer.quad(paint, cornersOf(placed.place), paint.bounds);
    }
}

// --- BitmapLabel

namespace {

using Fields = std::map<std::string, std::string>;

/// `char id=48 x=2 y=2`: a word, then fields. Values may stand in quotes and then hold spaces.
Fields fieldsOf(std::istringstream& line)
{
    Fields fields;
    std::string name;
    // Reads up to the equals sign; at the end of the row nothing is left to read and the loop
    // ends. A name that comes twice keeps its last value.
    while (std::getline(line >> std::ws, name, '=')) {
        std::string value;
        if (line.peek() == '"') {
            line.get();
            std::getline(line, value, '"');
        } else {
            line >> value;
        }
        fields[name] = value;
    }
    return fields;
}

/// 0 for a field that's missing or no number.
int number(const Fields& fields, const std::string& name)
{
    const auto found = fields.find(name);
    return found == fields.end() ? 0 : std::atoi(found->second.c_str());
}

char32_t character(const Fields& fields, const std::string& name)
{
    return static_cast<char32_t>(number(fields, name));
}

/// The file counts in pixels.
float points(const Fields& fields, const std::string& name)
{
    // Two pixels make a point, so 5 pixels become 2.5 points.
    return static_cast<float>(number(fields, name)) / 2;
}

} // namespace

Ref<BitmapLabel> BitmapLabel::create(const std::string& text, const std::string& fontFile)
{
    return make<BitmapLabel>(text, fontFile);
}

std::shared_ptr<const BitmapLabel::Font> BitmapLabel::read(const std::string& name)
{
    using Known = std::map<std::string, std::shared_ptr<const Font>>;
    static Known& known = immortal<Known>();
    // Only fonts that could be read are remembered; a missing file is looked for again at the next
    // call.
    if (auto found = known.find(name); found != known.end()) return found->second;

    const auto file = Files::read(name);
    if (!file) {
        log("No such font: " + name);
        return nullptr;
    }
    auto font = std::make_shared<Font>();
    std::istringstream text(std::string(file->begin(), file->end()));
    for (std::string row; std::getline(text, row);) {
        std::istringstream line(row);
        std::string kind;
        line >> kind;
        const Fields fields = fieldsOf(line);
        if (kind == "common") font->lineHeight = points(fields, "lineHeight");
        // A font has one page here: with several such rows the last one counts.
        if (kind == "page" && fields.count("file")) font->page = fields.at("file");
        if (kind == "char" && fields.count("id")) {
            font->letters[character(fields, "id")] = {
                Rect(points(fields, "x"), points(fields, "y"), points(fields, "width"),
                     points(fields, "height")),
                Point(points(fields, "xoffset"), points(fields, "yoffset")), points(fields, "xadvance")};
        }
        if (kind == "kerning") {
            // The key is the pair in reading order, as kerning() looks it up.
            font->kernings[{character(fields, "first"), character(fields, "second")}] =
                points(fields, "amount");
        }
    }
    return known[name] = font;
}

BitmapLabel::BitmapLabel(const std::string& text, const std::string& fontFile)
    : font_(read(fontFile)), firstText_(text)
{
}

bool BitmapLabel::init()
{
    // Without a font there are no letters to ask for, so this has to be tested before setText()
    // can run.
    if (!font_ || !PictureLabel::init()) return false;
    texture_ = Textures::load(font_->page);
    if (texture_) setText(firstText_);
    return texture_ != nullptr;
}

std::optional<PictureLabel::Letter> BitmapLabel::letter(char32_t character) const
{
    const auto found = font_->letters.find(character);
    return found == font_->letters.end() ? std::nullopt : std::optional(found->second);
}

float BitmapLabel::kerning(char32_t before, char32_t after) const
{
    // Pairs that aren't listed need no correction. The first character of a text comes with 0 as
    // `before`.
    const auto found = font_->kernings.find({before, after});
    return found == font_->kernings.end() ? 0 : found->second;
}

// --- DigitLabel

Ref<DigitLabel> DigitLabel::create(const std::string& text, const std::string& strip, Size cell,
                                   char32_t first)
{
    return make<DigitLabel>(text, strip, cell, first);
}

DigitLabel::DigitLabel(const std::string& text, const std::string& strip, Size cell, char32_t first)
    : cell_(cell), first_(first), firstText_(text)
{
    // Loaded already here, since init() tests it and letter() reckons with its size.
    texture_ = Textures::load(strip);
}

bool DigitLabel::init()
{
    if (!texture_ || !PictureLabel::init()) return false;
    setText(firstText_);
    return true;
}

std::optional<PictureLabel::Letter> DigitLabel::letter(char32_t character) const
{
    // A cell without width gives 0 columns, which keeps the division and the remainder below from
    // dividing by zero.
    const int columns = cell_.width > 0 ? static_cast<int>(texture_->size().width / cell_.width) : 0;
    // Characters before the first must go before the subtraction, which would wrap to a huge
    // number.
    if (character < first_ || columns == 0) return std::nullopt;
    const int index = static_cast<int>(character - first_);
    // Cells are counted row by row from the top left. With 5 columns of 32 by 40 points and '0' as
    // the first, '7' is in column 2 of row 1, at (64, 40).
    const Point corner(static_cast<float>(index % columns) * cell_.width,
                       static_cast<float>(index / columns) * cell_.height);
    // Characters after the last whole row of the strip have no letter.
    if (corner.y + cell_.height > texture_->size().height) return std::nullopt;
    return Letter{Rect(corner, cell_), Point(), cell_.width};
}

} // namespace engine
