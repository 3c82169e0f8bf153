#pragma once

#include "engine/sprite/sprite.h"

#include <string>

/// Where a node stands in its parent.
struct Placing {
    engine::Point at{};
    engine::Point anchor{0.5f, 0.5f};
    int z = 0;
    int tag = engine::kNoTag;
};

/// Adds the node there, and gives it back:
///
///     put(row, KemoLabelTTF::create(title, kTitle), {.at = {60, 24}, .anchor = {0,
///     0.5f}})->shortenWidth(216); putPicture(row, "qst_stage_btn_clear.png", {.at = {223, 66}, .z = 8});
template <class T>
T* put(engine::Node* parent, const engine::Ref<T>& node, const Placing& placing)
{
    node->setAnchor(placing.anchor);
    node->setPosition(placing.at);
    parent->addChild(node, placing.z, placing.tag);
    return node;
}

/// An empty sprite stands in for a picture that is missing.
inline engine::Sprite* putPicture(engine::Node* parent, const std::string& picture, const Placing& placing)
{
    return put(parent, engine::Sprite::createOrEmpty(picture), placing);
}

/// In the node's own space.
inline engine::Point middleOf(const engine::Node* node)
{
    return {node->contentSize().width / 2, node->contentSize().height / 2};
}
