// Where nodes are and what they cover.

#include "engine/render/renderer.h"
#include "engine/scene/node.h"

#include <cmath>

namespace engine {

void Node::setPosition(Point position)
{
    if (position == position_) return;
    position_ = position;
    placeChanged();
}

void Node::setAnchor(Point anchor)
{
    if (anchor == anchor_) return;
    anchor_ = anchor;
    placeChanged();
}

void Node::setCornerPlaced(bool cornerPlaced)
{
    if (cornerPlaced == cornerPlaced_) return;
    cornerPlaced_ = cornerPlaced;
    placeChanged();
}

void Node::setContentSize(Size size)
{
    if (size == contentSize_) return;
    contentSize_ = size;
    placeChanged();
    coverChanged();
}

void Node::setScale(float x, float y)
{
    if (scale_ == Point{x, y}) return;
    scale_ = {x, y};
    placeChanged();
}

void Node::setRotation(float degrees)
{
    if (degrees == rotation_) return;
    rotation_ = degrees;
    placeChanged();
}

void Node::setDrawnOffset(Point offset)
{
    if (offset == drawnOffset_) return;
    drawnOffset_ = offset;
    placeChanged();
}

// The node's own cover is kept in its own space, so a move leaves it valid; what changes is the
// part it takes in the parent's cover.
void Node::placeChanged()
{
    markWorld();
    if (parent_) parent_->coverChanged();
}

/// Marks the subtree, but nothing below a node that is marked already.
void Node::markWorld()
{
    // `worldTransform` renews the ancestors before the node itself, so nothing below a marked node
    // can be up to date and the walk may stop here.
    if (worldIsOld_) return;
    worldIsOld_ = true;
    if (!children_) return;
    for (const Ref<Node>& child : *children_)
        child->markWorld();
}

Transform Node::localTransform() const
{
    Transform local{scale_.x, 0, 0, scale_.y, 0, 0};
    if (rotation_ != 0) {
        const float cosine = std::cos(radians(rotation_));
        const float sine = std::sin(radians(rotation_));
        local = Transform{cosine, -sine, sine, cosine, 0, 0} * local;
    }
    const Point pivot{anchor_.x * contentSize_.width, anchor_.y * contentSize_.height};
    // Puts the pivot in its place after scaling and turning. With size 100 by 40, anchor 0.5,
    // scale 2 and position (200, 100), the pivot (50, 20) becomes (100, 40), so the lower left
    // corner lands at (100, 60). Corner placement adds the unscaled pivot first and gives (150,
    // 80).
    const Point place = (cornerPlaced_ ? position_ + pivot : position_) + drawnOffset_ - local.apply(pivot);
    local.tx = place.x;
    local.ty = place.y;
    return local;
}

const Transform& Node::worldTransform() const
{
    if (worldIsOld_) {
        world_ = parent_ ? parent_->worldTransform() * localTransform() : localTransform();
        worldIsOld_ = false;
    }
    return world_;
}

Rect Node::bounds() const
{
    return localTransform().apply(Rect({}, contentSize_));
}

// --- Looks

void Node::setVisible(bool visible)
{
    if (visible == visible_) return;
    visible_ = visible;
    if (parent_) parent_->coverChanged();
}

void Node::setOpacity(int opacity)
{
    opacity_ = Colour::channel(opacity);
}

void Node::setColour(Colour colour)
{
    colour_ = colour;
}

void Node::draw(Renderer&)
{
    // Getting here means that no override draws, so later visits skip the call and the node's own
    // box no longer counts in its cover.
    drawsNothing_ = true;
    coverChanged();
}

void Node::visit(Renderer& renderer)
{
    if (!visible_ || !isSeen(renderer)) return;
    if (clips_) renderer.pushClip(worldTransform().apply(Rect({}, contentSize_)));

    const Children all = children();
    // The children come in z order, so one iterator serves both loops: the first stops at z 0 or
    // above, and the second goes on from there.
    Children::Iterator child = all.begin();
    for (; child != all.end() && (*child)->z() < 0; ++child)
        visitChild(**child, renderer);
    if (!drawsNothing_) {
        renderer.setTransform(worldTransform());
        draw(renderer);
    }
    for (; child != all.end(); ++child)
        visitChild(**child, renderer);

    if (clips_) renderer.popClip();
}

void Node::visitChild(Node& child, Renderer& renderer) const
{
    // With opacity 128 and `dim_` 1 a child gets about 0.502, so its own 200 is drawn as 100. It
    // must be set before the visit, which draws with it and hands it further down.
    child.dim_ = dimsChildren_ ? dim_ * static_cast<float>(opacity_) / 255 : dim_;
    child.visit(renderer);
}

// --- What a subtree covers

void Node::drawnBoxChanged()
{
    coverChanged();
}

void Node::coverChanged()
{
    for (Node* node = this; node && !node->coverIsOld_; node = node->parent_)
        node->coverIsOld_ = true;
}

const Node::Cover& Node::cover() const
{
    if (!coverIsOld_) return cover_;
    coverIsOld_ = false;
    cover_ = {};
    if (!drawsNothing_) {
        const std::optional<Rect> own = drawnBox();
        cover_ = {!own, own.value_or(Rect())};
    }
    if (children_) {
        // A hidden child isn't asked, so its cover may stay old below a fresh one. Changes beneath
        // it then stop there, which loses nothing, as `setVisible` marks the parent once it is
        // shown.
        for (const Ref<Node>& child : *children_)
            cover_.add(child->visible_ ? child->coverInParent() : Cover());
    }
    // Clipping bounds even an endless cover, so a clipping node outside the visible box is skipped
    // with its whole subtree.
    if (clips_)
        cover_ = {false, cover_.endless ? Rect({}, contentSize_) : cover_.box.cut({{}, contentSize_})};
    return cover_;
}

Node::Cover Node::coverInParent() const
{
    const Cover& own = cover();
    if (own.endless || own.box.empty()) return own;
    return {false, localTransform().apply(own.box)};
}

void Node::Cover::add(const Cover& other)
{
    endless |= other.endless;
    // Joining an empty box would stretch the union to wherever that box lies.
    if (other.box.empty()) return;
    box = box.empty() ? other.box : box.joined(other.box);
}

bool Node::isSeen(Renderer& renderer) const
{
    const Cover& all = cover();
    if (all.endless) return true;
    return !all.box.empty() && renderer.visibleBox().touches(worldTransform().apply(all.box));
}

} // namespace engine
