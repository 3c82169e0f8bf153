/*
 * Keeps frames by name in one store for the whole program, where adding a name again replaces its
 * frame, and cuts sheets into equal cells that share one texture.
 */
#include "engine/sprite/frame.h"

#include "engine/base/immortal.h"

#include <map>

namespace engine {

namespace {

using Store = std::map<std::string, Frame>;

Store& store()
{
    static Store& store = immortal<Store>();
    return store;
}

} // namespace

void Frames::add(const std::string& name, const Frame& frame)
{
    store()[name] = frame;
}

Frame Frames::find(const std::string& name)
{
    auto found = store().find(name);
    return found == store().end() ? Frame() : found->second;
}

std::vector<Frame> cells(const std::string& picture, Size cell, int columns, int count)
{
    std::vector<Frame> frames;
    Ref<Texture> sheet = Textures::load(picture);
    if (!sheet || columns <= 0) return frames;
    for (int i = 0; i < count; ++i) {
        // The remainder gives the column and the quotient the row: with 4 columns of 32 by 32
        // cells, cell 5 begins at (32, 32).
        const Point corner(static_cast<float>(i % columns) * cell.width,
                           static_cast<float>(i / columns) * cell.height);
        frames.emplace_back(sheet, Rect(corner, cell));
    }
    return frames;
}

} // namespace engine
