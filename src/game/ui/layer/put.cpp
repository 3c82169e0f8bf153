/*
 * Places sprites by picture name through the template in the header, and measures and scales
 * nodes.
 */
#include "game/ui/layer/put.h"

using namespace engine;

Sprite* put(Node* parent, const std::string& picture, Point place, Point anchor, int z, int tag)
{
    return put(parent, Sprite::createOrEmpty(picture), place, anchor, z, tag);
}

Point middleOf(const Node* node)
{
    return {node->contentSize().width / 2, node->contentSize().height / 2};
}

void fitWidth(Node* node, float width)
{
    // Avoids dividing by zero. A node 80 wide fitted to 40 gets 0.5 in both directions.
    if (node->contentSize().width > 0) node->setScale(width / node->contentSize().width);
}

void fitHeight(Node* node, float height)
{
    if (node->contentSize().height > 0) node->setScale(height / node->contentSize().height);
}
