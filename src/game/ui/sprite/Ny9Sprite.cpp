/*
 * Both ways to a frame, from a picture file or by a stored name, end in one helper that turns the
 * percentages into the rectangle NineSlice takes.
 */
#include "game/ui/sprite/Ny9Sprite.h"

using namespace engine;

namespace {

Ref<NineSlice> slice(const Frame& frame, float horizontal, float vertical)
{
    const Size size = frame.rect.size();
    // For a width of 40, 25 percent gives x = 10 and a middle 20 wide; beyond 50 the middle's
    // width would be negative.
    const float x = size.width * horizontal / 100;
    const float y = size.height * vertical / 100;
    return NineSlice::create(frame, Rect{x, y, size.width - 2 * x, size.height - 2 * y});
}

} // namespace

Ref<NineSlice> Ny9Sprite::createWithFile(const std::string& picture, float horizontal, float vertical)
{
    return slice(Frame(Textures::load(picture)), horizontal, vertical);
}

Ref<NineSlice> Ny9Sprite::createWithSpriteFrameName(const std::string& frame, float horizontal,
                                                    float vertical)
{
    return slice(Frames::find(frame), horizontal, vertical);
}
