#pragma once

#include "engine/sprite/sprite.h"

#include <string>

/// The point of a node that its position names.
namespace Anchor {
inline constexpr engine::Point kUpperLeft{0, 1}, kTop{0.5f, 1}, kUpperRight{1, 1};
inline constexpr engine::Point kLeft{0, 0.5f}, kCentre{0.5f, 0.5f}, kRight{1, 0.5f};
inline constexpr engine::Point kLowerLeft{0, 0}, kFoot{0.5f, 0}, kLowerRight{1, 0};
} // namespace Anchor

/// Places a part and adds it, in one line:
///
///     put(row, "friend_bg.png", {0, 0}, Anchor::kLowerLeft);
///     put(row, KemoLabelTTF::create(name, kName), {86, 75}, Anchor::kLowerLeft)->shortenWidth(160);
///
/// Gives the part. A null part does nothing and gives null.
template <class T>
T* put(engine::Node* parent, const engine::Ref<T>& part, engine::Point place,
       engine::Point anchor = Anchor::kCentre, int z = 0, int tag = engine::kNoTag)
{
    if (!part) return nullptr;
    part->setAnchor(anchor);
    part->setPosition(place);
    parent->addChild(part, z, tag == engine::kNoTag ? part->tag() : tag);
    return part;
}
/// A picture that is missing leaves an empty sprite.
engine::Sprite* put(engine::Node* parent, const std::string& picture, engine::Point place,
                    engine::Point anchor = Anchor::kCentre, int z = 0, int tag = engine::kNoTag);

/// In the node's own space.
engine::Point middleOf(const engine::Node* node);

// Scale a node evenly until it's that large. An empty one stays as it is.
void fitWidth(engine::Node* node, float width);
void fitHeight(engine::Node* node, float height);
