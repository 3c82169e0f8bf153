#pragma once

#include "engine/files/files.h"

#include <memory>
#include <string>
#include <vector>

struct FT_FaceRec_;
struct hb_font_t;

namespace engine {

/// How a glyph is drawn, in pixels.
struct GlyphStyle {
    float size = 0;    // of the font
    float outline = 0; // how far it reaches beyond the letter; 0 draws the letter itself
    float blur = 0;    // how far its edge spreads
    int shift = 0;     // to the right, in quarters of a pixel

    auto operator<=>(const GlyphStyle&) const = default;
};

/// How much each pixel is covered, rows from the top.
struct GlyphPicture {
    int width = 0;
    int height = 0;
    int left = 0; // from the pen's place to the left edge
    int top = 0;  // from the baseline up to the upper edge
    Bytes cover;
};

/// One font file: knows its characters' shapes and how wide they run. Lengths without a unit are parts of the
/// font size.
class Face {
public:
    /// Null when the file is no font.
    static std::shared_ptr<Face> open(Bytes file);
    Face(); // only for `open`
    Face(const Face&) = delete;
    ~Face();

    /// Never the same for two faces.
    int id() const { return id_; }
    /// Whether the font calls itself so.
    bool isNamed(const std::string& name) const;
    bool has(char32_t character) const;
    const Bytes& file() const { return file_; }

    float ascent() const { return ascent_; }
    float lineHeight() const { return lineHeight_; }

    struct Glyph {
        uint32_t index;
        size_t character; // which one of the text it begins with
        float x, y;       // from the pen's place
        float advance;
    };
    /// Adds the glyphs of characters [first, end) to `glyphs`.
    void shape(const std::u32string& text, size_t first, size_t end, std::vector<Glyph>& glyphs) const;

    GlyphPicture draw(uint32_t glyph, const GlyphStyle& style) const;

private:
    const int id_;
    Bytes file_; // both libraries read from it
    FT_FaceRec_* face_ = nullptr;
    hb_font_t* font_ = nullptr;
    float unit_ = 1;
    float ascent_ = 0;
    float lineHeight_ = 0;
};

} // namespace engine
