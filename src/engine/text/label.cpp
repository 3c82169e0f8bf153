/*
 * Lays a text out in lines, turns its glyphs into textured cells for the scale at which it
 * appears, and draws them as shadow, outline and letters. Setters only mark what is outdated: a
 * scale of 0 has the next draw() make new cells, a null flat picture has it composed again when
 * needed. draw() first fits the cells to the screen's pixels, then draws them one by one, or as a
 * single picture when a text with outline or shadow is half-transparent.
 */
#include "engine/text/label.h"

#include "engine/files/decoders.h"
#include "engine/render/renderer.h"
#include "engine/text/flat_picture.h"
#include "engine/text/glyph_cache.h"
#include "engine/text/text_lines.h"

#include <cmath>

namespace engine {

namespace {

constexpr float kLargestGlyph = 160; // pixels; larger letters are drawn scaled up

// In drawing order, the lowest first; kLayers is their number.
enum Layer { kShadow, kOutline, kLetters, kLayers };

/// A glyph's picture in the label's space.
struct Cell {
    // Holding the texture here raises its count, which keeps GlyphCache from dropping it while the
    // label shows it.
    Ref<Texture> texture;
    Rect place;
};

Colour times(Colour a, Colour b)
{
    return {a.r * b.r / 255, a.g * b.g / 255, a.b * b.b / 255};
}

/// A distance across the space, after its turns and scales.
float lengthOf(float x, float y)
{
    return std::sqrt(x * x + y * y);
}

} // namespace

struct Label::Content {
    std::string text;
    std::string font;
    float fontSize = 0;
    Size box;
    Align align = Align::Centre;
    VerticalAlign vertical = VerticalAlign::Top;

    Colour fill;
    Colour outlineColour = kBlack;
    float outline = 0;
    Colour shadowColour = kBlack;
    Point shadowOffset;
    float shadowOpacity = 0;
    float blur = 0;
    // In points from the left edge of the content; infinite means that nothing is cut.
    float cut = INFINITY;

    TextLines lines;

    // The whole text as one picture, while it's half-transparent
    Ref<Texture> flat;
    // In points, and of use only while `flat` is set.
    Rect flatPlace;

    // What is drawn, for a certain number of pixels per point
    std::array<std::vector<Cell>, kLayers> cells;
    float scale = 0;     // 0: not made yet
    float lastScale = 0; // at which it was wanted last

    /// From the lower left of the content box up to the top of the first line.
    float top() const
    {
        // In a box 100 high, lines of 60 leave room for 40: the first line's top is at 100, 80 or
        // 60. Lines of 120 make the room negative, and in the middle they stand out by 10 above
        // and below.
        const float room = lines.size.height - lines.height();
        return lines.size.height - (vertical == VerticalAlign::Top      ? 0
                                    : vertical == VerticalAlign::Middle ? room / 2
                                                                        : room);
    }
    float left(const TextLines::Line& line) const
    {
        const float room = lines.size.width - line.width;
        return align == Align::Left ? 0 : align == Align::Centre ? room / 2 : room;
    }

    void makeCells();
    void addCells(Layer layer, const TextLines::Glyph& glyph, Point pen, GlyphStyle style, Point offset = {});
    // Letters alone can fade glyph by glyph; with a layer beneath them that would show through.
    bool isLayered() const { return outline > 0 || shadowOpacity > 0; }
    void drawAll(Renderer& renderer, Colour tint, uint8_t opacity, Point shift) const;
    void drawLayer(Layer layer, Renderer& renderer, Paint paint, Point shift) const;
    void flatten(const Rect& box);
};

Ref<Label> Label::create(const std::string& text, const std::string& font, float fontSize, Size box,
                         Align align, VerticalAlign vertical)
{
    return make<Label>(text, font, fontSize, box, align, vertical);
}

Label::Label(const std::string& text, const std::string& font, float fontSize, Size box, Align align,
             VerticalAlign vertical)
    : content_(std::make_unique<Content>())
{
    setAnchor(0.5f, 0.5f);
    content_->text = text;
    content_->font = font;
    content_->fontSize = fontSize;
    content_->box = box;
    content_->align = align;
    content_->vertical = vertical;
    layOutAgain();
}

// Stands here because the unique_ptr needs the complete Content to delete it.
Label::~Label() = default;

// --- Text and its lines

void Label::layOutAgain()
{
    Content& c = *content_;
    c.lines = layOut(c.text, c.font, c.fontSize, c.box);
    c.cut = INFINITY;
    setContentSize(c.lines.size);
    looksChanged();
}

void Label::looksChanged()
{
    // lastScale stays, so a label that isn't changing its size gets cells for its exact scale at
    // the next draw.
    content_->scale = 0;
    content_->flat = nullptr;
    drawnBoxChanged();
}

const std::string& Label::text() const
{
    return content_->text;
}

void Label::setText(const std::string& text)
{
    // The same text still has to be laid out after a cut, to bring back the full width.
    if (text == content_->text && content_->cut == INFINITY) return;
    content_->text = text;
    layOutAgain();
}

const std::string& Label::font() const
{
    return content_->font;
}

void Label::setFont(const std::string& key)
{
    content_->font = key;
    layOutAgain();
}

float Label::fontSize() const
{
    return content_->fontSize;
}

void Label::setFontSize(float points)
{
    content_->fontSize = points;
    layOutAgain();
}

Size Label::box() const
{
    return content_->box;
}

void Label::setBox(Size box)
{
    content_->box = box;
    layOutAgain();
}

void Label::setAlign(Align align, VerticalAlign vertical)
{
    content_->align = align;
    content_->vertical = vertical;
    // Lines and content size don't depend on the alignment; only the cells' places do.
    looksChanged();
}

void Label::cutWidth(float width)
{
    content_->cut = width;
    // The cells stay whole, as drawLayer() clips them at the cut. The flat picture was composed
    // with the old cut.
    content_->flat = nullptr;
    setContentSize({width, contentSize().height});
}

// --- Colours

void Label::setFillColour(Colour colour)
{
    content_->fill = colour;
    // Cells are white and take their colour when drawn, so they can stay. The flat picture has the
    // colour in it.
    content_->flat = nullptr;
}

void Label::setOutline(Colour colour, float width)
{
    content_->outlineColour = colour;
    content_->flat = nullptr;
    // The outline's width is part of the glyphs' shape, so only a new width needs new cells.
    if (width == content_->outline) return;
    content_->outline = std::max(0.0f, width);
    looksChanged();
}

void Label::setShadow(Colour colour, Point offset, float opacity, float blur)
{
    Content& c = *content_;
    c.shadowColour = colour;
    c.shadowOffset = offset;
    c.shadowOpacity = std::clamp(opacity, 0.0f, 1.0f);
    c.blur = std::max(0.0f, blur);
    // Offset and blur are both worked into the shadow's cells, and they widen the drawn box.
    looksChanged();
}

// --- Drawing

void Label::Content::makeCells()
{
    for (auto& layer : cells)
        layer.clear();
    // Sizes go in eighths of a pixel, so that nearly equal scales share glyphs in the cache: 32.09
    // becomes 32.125.
    const GlyphStyle letter{.size = std::round(fontSize * scale * 8) / 8};
    const GlyphStyle outlined{.size = letter.size, .outline = outline * scale};
    // The shadow is cast by the letter with its outline, so it has the outline's width before it
    // is blurred.
    const GlyphStyle shadow{.size = letter.size, .outline = outlined.outline, .blur = blur * scale};
    float baseline = top() - lines.ascent;
    for (const TextLines::Line& line : lines.lines) {
        for (size_t i = line.firstGlyph; i < line.endGlyph; ++i) {
            const TextLines::Glyph& glyph = lines.glyphs[i];
            // Layout counts in points, glyph pictures in pixels: from here to the end of
            // addCells() all places are in pixels.
            const Point pen = (Point(left(line), baseline) + glyph.pen) * scale;
            if (shadowOpacity > 0) addCells(kShadow, glyph, pen, shadow, shadowOffset * scale);
            if (outline > 0) addCells(kOutline, glyph, pen, outlined);
            addCells(kLetters, glyph, pen, letter);
        }
        baseline -= lines.lineHeight;
    }
}

/// The pen stands on a whole pixel row, and in a row of small letters on quarters: they keep their distances,
/// and horizontal strokes stay sharp.
void Label::Content::addCells(Layer layer, const TextLines::Glyph& glyph, Point pen, GlyphStyle style,
                              Point offset)
{
    const int steps = style.size < 40 ? 4 : 1;
    // Counts the place in quarters of a pixel. At x = 10.3 a small letter gets 41 quarters: column
    // 10 and a shift of 1. A large one gets 40: column 10, no shift.
    const int quarters =
        static_cast<int>(std::lround((pen.x + offset.x) * static_cast<float>(steps))) * (4 / steps);
    // Rounds down for places left of zero too: -1 quarter is column -1 with shift 3, where a plain
    // integer division would give a negative shift.
    const int column = static_cast<int>(std::floor(static_cast<float>(quarters) / 4));
    style.shift = quarters - column * 4;
    const GlyphCache::Cell& cell = GlyphCache::get().cell(*glyph.face, glyph.index, style);
    if (!cell.texture) return;
    const Point corner(static_cast<float>(column) + cell.place.x,
                       std::round(pen.y + offset.y) + cell.place.y);
    // Back in points, since the quads still pass through the node's transform. The texture is
    // copied at once, because the next request may drop the cache's cell.
    cells[layer].push_back({cell.texture, Rect(corner / scale, cell.place.size() / scale)});
}

void Label::Content::drawLayer(Layer layer, Renderer& renderer, Paint paint, Point shift) const
{
    for (const Cell& cell : cells[layer]) {
        Rect place = cell.place;
        Rect texels(0, 0, 1, 1);
        // A cell from 90 to 110 with the cut at 95 keeps its left quarter, in its place as in its
        // texels. One that begins beyond the cut is left out.
        if (place.right() > cut) {
            const float seen = (cut - place.x) / place.width;
            if (seen <= 0) continue;
            place.width *= seen;
            texels.width = seen;
        }
        place.x += shift.x;
        place.y += shift.y;
        paint.texture = cell.texture;
        renderer.quad(paint, cornersOf(place), texels);
    }
}

/// Letters are made for the pixels that they will cover. While the label grows or shrinks they stay as they
/// are.
void Label::fitToPixels(float wanted, float unscaled)
{
    Content& c = *content_;
    // A font of 40 points gets at most 4 pixels per point; at a scale of 6 its quads are stretched
    // by half.
    wanted = std::min(wanted, kLargestGlyph / c.fontSize);
    unscaled = std::min(unscaled, kLargestGlyph / c.fontSize);
    // Steady means that the scale is, within a thousandth, that of the draw before. At the first
    // draw lastScale is 0, so it never is.
    const bool isSteady = std::abs(wanted - c.lastScale) < 0.001f * wanted;
    c.lastScale = wanted;
    const bool isFit = c.scale > 0 && std::abs(wanted - c.scale) < 0.001f * wanted;
    // Existing cells are kept while they fit or while the scale is still moving. The first draw at
    // which it rests makes them anew, which saves new glyphs for each step of an animation.
    if (c.scale > 0 && (isFit || !isSteady)) return;
    // A label that is first seen while it grows gets cells for its unscaled size instead of a
    // passing one.
    c.scale = isSteady ? wanted : unscaled;
    c.flat = nullptr;
    c.makeCells();
}

void Label::draw(Renderer& renderer)
{
    Content& c = *content_;
    if (drawnOpacity() == 0 || c.lines.glyphs.empty()) return;
    const Transform toPixels = renderer.target().toPixels * renderer.transform();
    // The longer of the two axes decides, so that letters have enough pixels where the label is
    // stretched most.
    const float scale = std::max(lengthOf(toPixels.a, toPixels.b), lengthOf(toPixels.c, toPixels.d));
    // A label squeezed to nothing shows nothing, and the divisions by the scale below need more
    // than 0.
    if (scale <= 0) return;
    fitToPixels(scale, renderer.pixelsPerPoint());

    // A text that stands upright begins on a whole pixel.
    Point shift;
    // Cells have whole pixels between them only if they were made for the present scale. The sign
    // doesn't matter, so mirrored labels fit too.
    const auto fits = [&](float factor) { return std::abs(std::abs(factor) - c.scale) < 0.001f * c.scale; };
    if (toPixels.b == 0 && toPixels.c == 0 && fits(toPixels.a) && fits(toPixels.d)) {
        // In points: with tx = 10.3 and 2 pixels per point the shift is -0.15, which moves the
        // text by -0.3 pixels to 10.
        shift = {(std::round(toPixels.tx) - toPixels.tx) / toPixels.a,
                 (std::round(toPixels.ty) - toPixels.ty) / toPixels.d};
    }

    // At full opacity the upper layers hide what lies under them, so no flat picture is needed.
    if (drawnOpacity() == 255 || !c.isLayered()) {
        c.flat = nullptr;
        c.drawAll(renderer, drawnColour(), drawnOpacity(), shift);
        return;
    }
    if (!c.flat) c.flatten(*drawnBox());
    if (!c.flat) return c.drawAll(renderer, drawnColour(), drawnOpacity(), shift); // no picture is that large
    const Rect place(c.flatPlace.corner() + shift, c.flatPlace.size());
    // Tint and opacity come only now, so one flat picture serves for a whole fade.
    renderer.quad({.texture = c.flat, .tint = drawnColour(), .opacity = drawnOpacity()}, cornersOf(place));
}

void Label::Content::drawAll(Renderer& renderer, Colour tint, uint8_t opacity, Point shift) const
{
    const auto shadow = static_cast<uint8_t>(static_cast<float>(opacity) * shadowOpacity + 0.5f);
    drawLayer(kShadow, renderer, {.tint = times(shadowColour, tint), .opacity = shadow}, shift);
    drawLayer(kOutline, renderer, {.tint = times(outlineColour, tint), .opacity = opacity}, shift);
    drawLayer(kLetters, renderer, {.tint = times(fill, tint), .opacity = opacity}, shift);
}

/// Outlines lie under letters and over one another. So that they don't shine through when the text fades, all
/// of it becomes one picture first.
void Label::Content::flatten(const Rect& box)
{
    const auto pixel = [&](float points) { return static_cast<int>(std::lround(points * scale)); };
    // The edges are rounded, not the size, so the picture lies on the same pixel grid as the
    // cells.
    const int left = pixel(box.x);
    const int top = pixel(box.top());
    const int width = pixel(box.right()) - left;
    const int height = top - pixel(box.y);
    if (!isImageSize(width, height)) return;
    FlatPicture picture(width, height);
    // The cut as a column of the picture; nothing is drawn from there on.
    const int end = cut == INFINITY ? picture.width() : pixel(cut) - left;
    const std::pair<Colour, float> paints[kLayers] = {
        {shadowColour, shadowOpacity}, {outlineColour, 1}, {fill, 1}};
    for (int layer = 0; layer < kLayers; ++layer) {
        for (const Cell& cell : cells[layer]) {
            // Rows of the picture count downward from its top, while the label's y points up.
            picture.cover(cell.texture->image(), pixel(cell.place.x) - left, top - pixel(cell.place.top()),
                          end, paints[layer].first, paints[layer].second);
        }
    }
    flatPlace = Rect(Point(static_cast<float>(left), static_cast<float>(top - picture.height())) / scale,
                     Size(static_cast<float>(picture.width()), static_cast<float>(picture.height())) / scale);
    flat = Texture::create(picture.finish());
}

std::optional<Rect> Label::drawnBox() const
{
    const Content& c = *content_;
    // Letters may reach a little beyond their line.
    const float margin =
        c.fontSize / 2 + c.outline + c.blur + std::abs(c.shadowOffset.x) + std::abs(c.shadowOffset.y);
    float left = 0;
    float right = c.lines.size.width;
    for (const TextLines::Line& line : c.lines.lines) {
        // A line may be wider than its box: one of 140, centred in 100, reaches from -20 to 120.
        left = std::min(left, c.left(line));
        right = std::max(right, c.left(line) + line.width);
    }
    return Rect(left - margin, c.top() - c.lines.height() - margin, right - left + 2 * margin,
                c.lines.height() + 2 * margin);
}

} // namespace engine
