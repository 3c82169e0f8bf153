/*
 * Keeps glyphs as small white textures, which labels tint when they draw. cell() looks a glyph up
 * and draws it on a miss; when the limit is reached, it first drops the textures that nobody else
 * holds. So the reference it returns may die with the next call, while a copied Ref keeps its
 * texture.
 */
#include "engine/text/glyph_cache.h"

#include "engine/base/immortal.h"

#include <algorithm>

namespace engine {

namespace {

/// White, covered as the glyph says, with an empty rim: so its edge stays soft when the text is scaled or
/// turned.
Image whitePicture(const GlyphPicture& glyph)
{
    const size_t width = static_cast<size_t>(glyph.width) + 2;
    const size_t height = static_cast<size_t>(glyph.height) + 2;
    Bytes rgba(width * height * 4, 255);
    for (size_t y = 0; y < height; ++y) {
        for (size_t x = 0; x < width; ++x) {
            const bool isRim = x == 0 || y == 0 || x == width - 1 || y == height - 1;
            rgba[(y * width + x) * 4 + 3] = isRim ? 0 : glyph.cover[(y - 1) * (width - 2) + x - 1];
        }
    }
    return Image(static_cast<int>(width), static_cast<int>(height), std::move(rgba));
}

} // namespace

GlyphCache& GlyphCache::get()
{
    static GlyphCache& cache = immortal<GlyphCache>();
    return cache;
}

const GlyphCache::Cell& GlyphCache::cell(const Face& face, uint32_t glyph, const GlyphStyle& style)
{
    const Key key{face.id(), glyph, style};
    if (auto known = cells_.find(key); known != cells_.end()) return known->second;
    if (cells_.size() >= limit_) dropUnused();

    const GlyphPicture picture = face.draw(glyph, style);
    Cell& cell = cells_[key];
    if (picture.width > 0) {
        cell.texture = Texture::create(whitePicture(picture));
        cell.place =
            Rect(static_cast<float>(picture.left - 1), static_cast<float>(picture.top - picture.height - 1),
                 static_cast<float>(picture.width + 2), static_cast<float>(picture.height + 2));
    }
    return cell;
}

void GlyphCache::dropUnused()
{
    // A count of one means that only the cache holds the texture. Empty cells go as well.
    std::erase_if(
        cells_, [](const auto& entry) { return !entry.second.texture || entry.second.texture->refs() == 1; });
    // With 1500 cells left the next sweep waits for 3000, with 800 for 2000, so that a full cache
    // isn't swept at every miss.
    limit_ = std::max(kMany, cells_.size() * 2);
}

} // namespace engine
