#pragma once

#include "engine/render/texture.h"
#include "engine/text/face.h"

#include <map>
#include <vector>

namespace engine {

/// A texture full of glyphs, as cover without colour.
class GlyphPage : public Texture {
public:
    static constexpr int kSide = 2048;

    GlyphPage() : Texture(kSide, kSide, 1), pixels_(static_cast<size_t>(kSide) * kSide) {}

    /// Finds room and puts the picture there; false when the page is full.
    bool add(const GlyphPicture& picture, Rect& texels);

    uint64_t lastFrame = 0; // in which something of it was drawn

protected:
    void send() override;

private:
    /// Glyphs stand in rows of about their height.
    struct Shelf {
        int y, height, usedWidth;
    };
    Shelf* shelfFor(int width, int height);

    Bytes pixels_;
    std::vector<Shelf> shelves_;
};

/// Where all glyphs are that were drawn lately. Each is drawn once for its font, size, outline and blur.
/// Pages that nothing was drawn from for long make room for new ones.
class GlyphAtlas {
public:
    struct Cell {
        GlyphPage* page = nullptr; // null: nothing to see, as a space
        Rect texels;
        Rect place; // in pixels from the pen, y up
    };

    static GlyphAtlas& get();

    const Cell& cell(const Face& face, uint32_t glyph, const GlyphStyle& style);
    /// Changes when a page was dropped: then all cells have to be asked for again.
    uint32_t generation() const { return generation_; }
    void clear();
    int pages() const { return static_cast<int>(pages_.size()); }

private:
    struct Key {
        int face;
        uint32_t glyph;
        GlyphStyle style;

        auto operator<=>(const Key&) const = default;
    };
    GlyphPage* pageWith(const GlyphPicture& picture, Rect& texels);
    void dropOldPages();

    std::vector<Ref<GlyphPage>> pages_;
    std::map<Key, Cell> cells_;
    uint32_t generation_ = 0;
};

} // namespace engine
