#pragma once

#include "engine/render/texture.h"
#include "engine/text/face.h"

#include <map>

namespace engine {

/// All glyphs that were drawn lately, each once for its font, size, outline and blur. As small white pictures
/// they lie on the sheets that all textures share. When they become many, those that no label shows make
/// room.
class GlyphCache {
public:
    struct Cell {
        Ref<Texture> texture; // null: nothing to see, as a space
        Rect place;           // in pixels from the pen, y up
    };

    static GlyphCache& get();

    const Cell& cell(const Face& face, uint32_t glyph, const GlyphStyle& style);

private:
    struct Key {
        int face;
        uint32_t glyph;
        GlyphStyle style;

        auto operator<=>(const Key&) const = default;
    };
    void dropUnused();

    static constexpr size_t kMany = 2000;
    std::map<Key, Cell> cells_;
    size_t limit_ = kMany;
};

} // namespace engine
