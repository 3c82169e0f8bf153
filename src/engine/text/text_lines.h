#pragma once

#include "engine/base/geometry.h"
#include "engine/text/face.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

/// A text that is broken into lines, with a place for each glyph. In points, and the same at every window
/// size.
struct TextLines {
    struct Glyph {
        std::shared_ptr<const Face> face;
        uint32_t index;
        Point pen; // from the line's left end, on its baseline
    };
    struct Line {
        size_t firstGlyph;
        size_t endGlyph;
        float width;
    };

    std::vector<Glyph> glyphs;
    std::vector<Line> lines;
    float lineHeight = 0;
    float ascent = 0; // from a line's top to its baseline
    Size size;        // of the text in its box

    float height() const { return lineHeight * static_cast<float>(lines.size()); }
};

/// `box` as in Label. Only the first 100,000 bytes are laid out.
TextLines layOut(std::string_view text, const std::string& font, float size, Size box);

} // namespace engine
