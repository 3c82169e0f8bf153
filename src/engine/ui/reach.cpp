/*
 * Two hit tests for touches: one for a node's own box, one for hidden or clipping ancestors.
 */
#include "engine/ui/reach.h"

namespace engine {

bool isUnder(const Node& node, Point finger)
{
    const Transform& place = node.worldTransform();
    // With a zero determinant the transform has no inverse, so no local point could be worked out.
    if (place.a * place.d == place.b * place.c) return false; // flattened: a popup that begins to grow
    return Rect({}, node.contentSize()).contains(node.toLocal(finger));
}

bool isReachable(const Node& node, Point finger)
{
    if (!node.isVisible()) return false;
    for (const Node* around = node.parent(); around; around = around->parent()) {
        if (!around->isVisible() || (around->clips() && !isUnder(*around, finger))) return false;
    }
    return true;
}

} // namespace engine
