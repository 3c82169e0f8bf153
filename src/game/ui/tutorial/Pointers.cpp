/*
 * Builds the animated marks that frame or point at something on the screen. Both are plain nodes
 * whose origin is the middle of the thing pointed at, with the animations as children around it.
 */
#include "framework/animation/GXSSPlayerKemo.h"
#include "game/ui/tutorial/PointerSquare.h"
#include "game/ui/tutorial/PointerTriangle.h"

using namespace engine;

Ref<PointerSquare> PointerSquare::create(float scaleX, float scaleY)
{
    Ref<PointerSquare> pointer = make<PointerSquare>();
    Ref<GXSSPlayerKemo> frame =
        GXSSPlayerKemo::create("tutorial_attention_pointer_square_white_anime_1.ssd", 0);
    // Only the frame is stretched, not the pointer node, which keeps its own scale for the caller.
    frame->setScale(scaleX, scaleY);
    pointer->addChild(frame);
    return pointer;
}

Ref<PointerTriangle> PointerTriangle::create(int type, Size size)
{
    struct Side {
        kType alone, pair;
        Point place; // in halves of the size
        float rotation;
    };
    // Each row names the two types that show its side, and kAllSides matches every row. For
    // kTopAndBottom and a size of 100 by 40, triangles stand at {0, 20} unturned and at {0, -20}
    // turned by 180. A type outside the enum matches none and leaves an empty node.
    static constexpr Side kSides[] = {
        {kTop, kTopAndBottom, {0, 1}, 0},
        {kBottom, kTopAndBottom, {0, -1}, 180},
        {kLeft, kLeftAndRight, {-1, 0}, 270},
        {kRight, kLeftAndRight, {1, 0}, 90},
    };
    Ref<PointerTriangle> pointer = make<PointerTriangle>();
    for (const Side& side : kSides)
        if (type == side.alone || type == side.pair || type == kAllSides)
            pointer->addPointer({side.place.x * size.width / 2, side.place.y * size.height / 2},
                                side.rotation);
    return pointer;
}

void PointerTriangle::addPointer(Point place, float rotation)
{
    Ref<GXSSPlayerKemo> triangle =
        GXSSPlayerKemo::create("tutorial_attention_pointer_triangle_0000_anime_1.ssd", 0);
    triangle->setPosition(place);
    triangle->setRotation(rotation);
    addChild(triangle);
}
