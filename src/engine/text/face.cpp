/*
 * Lays out and draws the glyphs of one font file with two libraries: HarfBuzz tells which glyphs a
 * text needs and where, FreeType turns a glyph's outline into coverage. Opening sets both up over
 * the same bytes, which the face keeps as long as it lives. Shaping gives lengths as parts of the
 * font size, while drawing works in pixels and goes from the outline through shift and stroke to
 * picture and blur. The FreeType library and the shaping buffer are shared by the faces without a
 * lock, so calls must come one at a time.
 */
#include "engine/text/face.h"

#include <algorithm>
#include <cmath>

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_OUTLINE_H
#include FT_STROKER_H
#include <hb.h>

namespace engine {

namespace {

FT_Library library()
{
    static FT_Library library = [] {
        FT_Library made = nullptr;
        FT_Init_FreeType(&made);
        return made;
    }();
    return library;
}

/// FreeType counts in 64ths of a pixel.
FT_Pos units(float pixels)
{
    return static_cast<FT_Pos>(std::lround(pixels * 64));
}

struct GlyphDeleter {
    void operator()(FT_Glyph glyph) const { FT_Done_Glyph(glyph); }
};
using GlyphHandle = std::unique_ptr<FT_GlyphRec, GlyphDeleter>;

/// Grows the letter to all sides.
void addOutline(GlyphHandle& glyph, float width)
{
    FT_Stroker stroker = nullptr;
    if (FT_Stroker_New(library(), &stroker)) return;
    FT_Stroker_Set(stroker, units(width), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
    FT_Glyph grown = glyph.get();
    // With false as its last argument the call leaves the old glyph alone and makes a new one, so
    // reset frees the old one exactly once. On failure the letter stays as it was.
    if (!FT_Glyph_StrokeBorder(&grown, stroker, false, false)) glyph.reset(grown);
    FT_Stroker_Done(stroker);
}

GlyphPicture render(GlyphHandle& glyph)
{
    GlyphPicture picture;
    FT_Glyph drawn = glyph.get();
    if (FT_Glyph_To_Bitmap(&drawn, FT_RENDER_MODE_NORMAL, nullptr, false)) return picture;
    // The bitmap is a new glyph of its own; it must live until its rows are copied below.
    const GlyphHandle holder(drawn);
    const auto* bitmap = reinterpret_cast<FT_BitmapGlyph>(drawn);
    const FT_Bitmap& pixels = bitmap->bitmap;
    picture.width = static_cast<int>(pixels.width);
    picture.height = static_cast<int>(pixels.rows);
    picture.left = bitmap->left;
    picture.top = bitmap->top;
    picture.cover.reserve(static_cast<size_t>(picture.width) * picture.height);
    for (int y = 0; y < picture.height; ++y) {
        const uint8_t* row = pixels.buffer + static_cast<ptrdiff_t>(y) * pixels.pitch;
        picture.cover.insert(picture.cover.end(), row, row + picture.width);
    }
    return picture;
}

/// Replaces each pixel of a row or column by the mean of those up to `reach` away.
void blurLine(const uint8_t* from, uint8_t* to, int count, int stride, int reach)
{
    const int window = 2 * reach + 1;
    int sum = 0;
    // The sum slides along: one pixel enters, one leaves. It starts early to be filled before the
    // first output, and pixels past the ends count as 0: with reach 1, 0 90 0 becomes 30 30 30.
    // Source and target must differ, since a leaving pixel is read after its place was written.
    for (int i = -reach; i < count; ++i) {
        if (i + reach < count) sum += from[(i + reach) * stride];
        if (i - reach > 0) sum -= from[(i - reach - 1) * stride];
        if (i >= 0) to[i * stride] = static_cast<uint8_t>((sum + window / 2) / window);
    }
}

/// Two passes of means come close to the soft edge of a real shadow.
GlyphPicture blurred(const GlyphPicture& sharp, float blur)
{
    const int reach = std::max(1, static_cast<int>(std::lround(blur / 2)));
    // Each pass spreads by reach, so two need twice that on each side: a blur of 4 gives reach 2
    // and border 4.
    const int border = 2 * reach;
    GlyphPicture soft;
    soft.width = sharp.width + 2 * border;
    soft.height = sharp.height + 2 * border;
    soft.left = sharp.left - border;
    soft.top = sharp.top + border;
    soft.cover.resize(static_cast<size_t>(soft.width) * soft.height);
    for (int y = 0; y < sharp.height; ++y) {
        std::copy_n(sharp.cover.begin() + static_cast<ptrdiff_t>(y) * sharp.width, sharp.width,
                    soft.cover.begin() + static_cast<ptrdiff_t>(y + border) * soft.width + border);
    }
    Bytes other(soft.cover.size());
    for (int pass = 0; pass < 2; ++pass) {
        for (int y = 0; y < soft.height; ++y) {
            const size_t row = static_cast<size_t>(y) * soft.width;
            blurLine(&soft.cover[row], &other[row], soft.width, 1, reach);
        }
        for (int x = 0; x < soft.width; ++x)
            blurLine(&other[x], &soft.cover[x], soft.height, soft.width, reach);
    }
    return soft;
}

int nextId()
{
    static int last = 0;
    return ++last;
}

} // namespace

Face::Face() : id_(nextId()) {}

Face::~Face()
{
    if (font_) hb_font_destroy(font_);
    if (face_) FT_Done_Face(face_);
}

std::shared_ptr<Face> Face::open(Bytes file)
{
    const auto face = std::make_shared<Face>();
    // Neither library copies the bytes, so they have to be in their final place before pointers to
    // them are handed out.
    face->file_ = std::move(file);
    const Bytes& bytes = face->file_;
    if (FT_New_Memory_Face(library(), bytes.data(), static_cast<FT_Long>(bytes.size()), 0, &face->face_))
        return nullptr;
    if (!FT_IS_SCALABLE(face->face_)) return nullptr;

    hb_blob_t* blob =
        hb_blob_create(reinterpret_cast<const char*>(bytes.data()), static_cast<unsigned>(bytes.size()),
                       HB_MEMORY_MODE_READONLY, nullptr, nullptr);
    hb_face_t* shapes = hb_face_create(blob, 0);
    face->font_ = hb_font_create(shapes);
    face->unit_ = 1.0f / static_cast<float>(hb_face_get_upem(shapes));
    // The font holds on to the face and the face to the blob; only the references taken here are
    // given up.
    hb_face_destroy(shapes);
    hb_blob_destroy(blob);

    hb_font_extents_t extents{};
    hb_font_get_h_extents(face->font_, &extents);
    face->ascent_ = static_cast<float>(extents.ascender) * face->unit_;
    // The descender is usually negative: 880, -120 and no gap make 1000 units.
    face->lineHeight_ =
        static_cast<float>(extents.ascender - extents.descender + extents.line_gap) * face->unit_;
    return face;
}

bool Face::isNamed(const std::string& name) const
{
    const char* postscript = FT_Get_Postscript_Name(face_);
    return (postscript && name == postscript) || (face_->family_name && name == face_->family_name);
}

bool Face::has(char32_t character) const
{
    hb_codepoint_t glyph = 0;
    return hb_font_get_nominal_glyph(font_, character, &glyph);
}

void Face::shape(const std::u32string& text, size_t first, size_t end, std::vector<Glyph>& glyphs) const
{
    // One buffer for all texts: it keeps its memory.
    static hb_buffer_t* buffer = hb_buffer_create();
    hb_buffer_clear_contents(buffer);
    // The whole text is handed over with the range to shape, so neighbours count as context and
    // clusters are indexes into the whole text.
    hb_buffer_add_utf32(buffer, reinterpret_cast<const uint32_t*>(text.data()), static_cast<int>(text.size()),
                        static_cast<unsigned>(first), static_cast<int>(end - first));
    hb_buffer_set_direction(buffer, HB_DIRECTION_LTR);
    hb_buffer_set_language(buffer, hb_language_from_string("ja", -1));
    // Fills in just what isn't set yet, here the script.
    hb_buffer_guess_segment_properties(buffer);
    hb_shape(font_, buffer, nullptr, 0);

    unsigned count = 0;
    const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer, &count);
    const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer, &count);
    for (unsigned i = 0; i < count; ++i) {
        glyphs.push_back({infos[i].codepoint, infos[i].cluster,
                          static_cast<float>(places[i].x_offset) * unit_,
                          static_cast<float>(places[i].y_offset) * unit_,
                          static_cast<float>(places[i].x_advance) * unit_});
    }
}

GlyphPicture Face::draw(uint32_t index, const GlyphStyle& style) const
{
    // The face keeps its last size, so it's set for each glyph; at 72 dots an inch a point is a
    // pixel.
    FT_Set_Char_Size(face_, 0, units(style.size), 72, 72);
    if (FT_Load_Glyph(face_, index, FT_LOAD_NO_BITMAP | FT_LOAD_TARGET_LIGHT)) return {};
    FT_Glyph loaded = nullptr;
    if (FT_Get_Glyph(face_->glyph, &loaded)) return {};
    GlyphHandle glyph(loaded);
    if (glyph->format != FT_GLYPH_FORMAT_OUTLINE) return {};
    // A quarter of a pixel is 16 of FreeType's 64ths: a shift of 3 moves the outline by 48, or
    // 0.75 pixels.
    FT_Outline_Translate(&reinterpret_cast<FT_OutlineGlyph>(glyph.get())->outline, style.shift * 16, 0);
    if (style.outline > 0) addOutline(glyph, style.outline);
    GlyphPicture picture = render(glyph);
    return style.blur > 0 && picture.width > 0 ? blurred(picture, style.blur) : picture;
}

} // namespace engine
