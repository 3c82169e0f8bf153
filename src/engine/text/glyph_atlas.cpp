/*
 * Draws glyphs on demand and packs their cover into large alpha textures, so that later requests
 * only look up a page and its texels. On a miss, cell() has the face draw the glyph, and
 * pageWith() seeks room page by page and shelf by shelf. When no page has room, long unused ones
 * go together with their cells, and generation_ rises so that holders of cells ask again.
 */
#include "engine/text/glyph_atlas.h"

#include "engine/base/immortal.h"
#include "engine/render/renderer.h"

#include <GLES2/gl2.h>

#include <algorithm>

namespace engine {

namespace {

constexpr int kGap = 1;              // so that no glyph shines into its neighbour
constexpr uint64_t kOldFrames = 600; // ten seconds

} // namespace

// The first shelf that is high enough, but not much too high, takes the glyph: one of 40 takes
// heights from 30 to 40. Otherwise a new shelf opens after the last. Null when no height is left
// for it.
GlyphPage::Shelf* GlyphPage::shelfFor(int width, int height)
{
    for (Shelf& shelf : shelves_) {
        const bool fits = height <= shelf.height && height * 4 >= shelf.height * 3;
        if (fits && shelf.usedWidth + width <= kSide) return &shelf;
    }
    const int y = shelves_.empty() ? kGap : shelves_.back().y + shelves_.back().height;
    if (y + height > kSide) return nullptr;
    shelves_.push_back({y, height, kGap});
    return &shelves_.back();
}

bool GlyphPage::add(const GlyphPicture& picture, Rect& texels)
{
    Shelf* shelf = shelfFor(picture.width + kGap, picture.height + kGap);
    if (!shelf) return false;
    const int x = shelf->usedWidth;
    shelf->usedWidth += picture.width + kGap;
    for (int row = 0; row < picture.height; ++row) {
        std::copy_n(picture.cover.begin() + static_cast<ptrdiff_t>(row) * picture.width, picture.width,
                    pixels_.begin() + static_cast<ptrdiff_t>(shelf->y + row) * kSide + x);
    }
    // Before the first upload pixels_ is enough, as send() passes all of it on. Afterwards only
    // the new rectangle follows.
    if (isSent()) {
        glBindTexture(GL_TEXTURE_2D, glName());
        // Rows of one-byte texels follow without padding; by default GL expects each to start at a
        // multiple of four.
        glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
        glTexSubImage2D(GL_TEXTURE_2D, 0, x, shelf->y, picture.width, picture.height, GL_ALPHA,
                        GL_UNSIGNED_BYTE, picture.cover.data());
    }
    constexpr float kTexel = 1.0f / kSide;
    texels = {static_cast<float>(x) * kTexel, static_cast<float>(shelf->y) * kTexel,
              static_cast<float>(picture.width) * kTexel, static_cast<float>(picture.height) * kTexel};
    return true;
}

void GlyphPage::send()
{
    glTexImage2D(GL_TEXTURE_2D, 0, GL_ALPHA, kSide, kSide, 0, GL_ALPHA, GL_UNSIGNED_BYTE, pixels_.data());
}

GlyphAtlas& GlyphAtlas::get()
{
    static GlyphAtlas& atlas = immortal<GlyphAtlas>();
    return atlas;
}

const GlyphAtlas::Cell& GlyphAtlas::cell(const Face& face, uint32_t glyph, const GlyphStyle& style)
{
    const Key key{face.id(), glyph, style};
    if (auto known = cells_.find(key); known != cells_.end()) {
        // In use from now on: its page may not be dropped for the sake of the next glyph.
        if (GlyphPage* page = known->second.page) page->lastFrame = Renderer::get().frame();
        return known->second;
    }

    const GlyphPicture picture = face.draw(glyph, style);
    Cell cell;
    // Empty or very large pictures get a cell without a page, and that too is remembered.
    if (picture.width > 0 && picture.width < GlyphPage::kSide / 2 && picture.height < GlyphPage::kSide / 2) {
        cell.page = pageWith(picture, cell.texels);
        cell.place = Rect(static_cast<float>(picture.left), static_cast<float>(picture.top - picture.height),
                          static_cast<float>(picture.width), static_cast<float>(picture.height));
    }
    return cells_[key] = cell;
}

GlyphPage* GlyphAtlas::pageWith(const GlyphPicture& picture, Rect& texels)
{
    for (const Ref<GlyphPage>& page : pages_) {
        if (page->add(picture, texels)) return page;
    }
    dropOldPages();
    pages_.push_back(make<GlyphPage>());
    pages_.back()->lastFrame = Renderer::get().frame();
    pages_.back()->add(picture, texels);
    return pages_.back();
}

void GlyphAtlas::dropOldPages()
{
    const uint64_t frame = Renderer::get().frame();
    // A page last used in frame 100 is old from frame 701. The sum, unlike a difference of
    // unsigned numbers, can't wrap in the first frames.
    const auto isOld = [&](GlyphPage* page) { return page->lastFrame + kOldFrames < frame; };
    // Cells go first, since the test reads their pages through plain pointers.
    std::erase_if(cells_, [&](const auto& entry) { return entry.second.page && isOld(entry.second.page); });
    if (std::erase_if(pages_, [&](const Ref<GlyphPage>& page) { return isOld(page); }) > 0) ++generation_;
}

void GlyphAtlas::clear()
{
    cells_.clear();
    pages_.clear();
    ++generation_;
}

} // namespace engine
