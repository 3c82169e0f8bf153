#pragma once

#include "engine/render/renderer.h"
#include "engine/scene/node.h"

#include <vector>

/// One polygon, filled or as an outline, in the node's colour and opacity.
class SingleDrawNode : public engine::Node {
public:
    static engine::Ref<SingleDrawNode> create() { return engine::make<SingleDrawNode>(); }

    void setBlendFunc(engine::Blend blend) { blend_ = blend; }
    /// Each from 0 to 1.
    void setColor(float red, float green, float blue, float alpha);
    /// Filled at start. A filled polygon must be convex.
    void setDrawFill(bool fills) { fills_ = fills; }
    /// Whether the outline returns to its first corner.
    void setClosePolygon(bool closes) { closes_ = closes; }

    void setVertices(std::vector<engine::Point> corners);
    /// A circle of so many segments; the scales make it an ellipse.
    void setCircle(engine::Point centre, float radius, int segments, float scaleX = 1, float scaleY = 1);
    const std::vector<engine::Point>& vertices() const { return corners_; }

    bool hasOpacity() const override { return true; }

protected:
    void draw(engine::Renderer& renderer) override;

private:
    std::vector<engine::Point> corners_;
    engine::Blend blend_;
    bool fills_ = true;
    bool closes_ = false;
};
