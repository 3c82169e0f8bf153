#include "framework/ui/SingleDrawNode.h"

#include <cmath>
#include <numbers>

using engine::Point;

void SingleDrawNode::setColor(float red, float green, float blue, float alpha)
{
    const auto byte = [](float part) { return static_cast<int>(std::lround(part * 255)); };
    setColour({byte(red), byte(green), byte(blue)});
    setOpacity(byte(alpha));
}

void SingleDrawNode::setVertices(std::vector<Point> corners)
{
    corners_ = std::move(corners);
}

void SingleDrawNode::setCircle(Point centre, float radius, int segments, float scaleX, float scaleY)
{
    std::vector<Point> corners;
    for (int i = 0; i <= segments; ++i) {
        const float angle =
            2 * std::numbers::pi_v<float> * static_cast<float>(i) / static_cast<float>(segments);
        corners.push_back(centre +
                          Point{radius * std::cos(angle) * scaleX, radius * std::sin(angle) * scaleY});
    }
    setVertices(std::move(corners));
}

void SingleDrawNode::draw(engine::Renderer& renderer)
{
    if (corners_.size() < 2) return;
    if (fills_) return renderer.polygon(corners_, drawnColour(), drawnOpacity(), blend_);
    const auto line = [&](Point from, Point to) {
        renderer.line(from, to, 1, drawnColour(), drawnOpacity(), blend_);
    };
    for (size_t i = 1; i < corners_.size(); ++i)
        line(corners_[i - 1], corners_[i]);
    if (closes_) line(corners_.back(), corners_.front());
}
