#pragma once

#include "engine/scene/layer.h"

namespace engine {

/// Shows a part of a larger container, which a finger moves. What lies outside the view is cut off, and takes
/// no taps.
///
/// The offset is the container's position: from (view - content), where its top and right end are seen, to 0.
/// A vertical list thus shows its top at -(content height - view height).
class ScrollView : public Layer {
public:
    enum class Direction { None, Horizontal, Vertical, Both };

    static Ref<ScrollView> create(Size viewSize, const Ref<Node>& container = nullptr);
    ScrollView();

    /// What is scrolled; the game fills it and sets its content size. It may run actions. In place of null
    /// comes an empty one.
    Node* container() const { return container_; }
    void setContainer(const Ref<Node>& container);

    void setDirection(Direction direction) { direction_ = direction; }
    /// Whether the content can be pulled beyond its ends, from where it springs back. On at start.
    void setBounces(bool bounces) { bounces_ = bounces; }

    Point offset() const { return container_->position(); }
    /// At once, or as a move of that length.
    void setOffset(Point offset, float seconds = 0);
    /// The offset that shows the lower left end is (0, 0), this one the upper right end.
    Point farthestOffset() const;

    bool isDragging() const { return touch_ != nullptr; }

    bool touchBegan(Touch* touch) override;
    void touchMoved(Touch* touch) override;
    void touchEnded(Touch* touch) override;
    void touchCancelled(Touch* touch) override;
    bool followsPull(Touch* touch, Point way) override;

    void update(float seconds) override;

private:
    Point along(Point delta) const;
    Point inside(Point offset) const;
    void moveTo(Point offset);
    void glide(Point speed);

    Ref<Node> container_;
    Direction direction_ = Direction::Both;
    bool bounces_ = true;
    Ref<Touch> touch_;
    Point speed_; ///< points a frame
    uint64_t movedFrame_ = 0;
};

} // namespace engine
