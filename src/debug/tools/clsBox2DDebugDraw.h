#pragma once

#include "engine/render/renderer.h"
#include "engine/scene/node.h"

#include <array>
#include <box2d/b2_draw.h>
#include <span>

namespace Zyn {
class Battle;
}

namespace Debug {

/// Draws the bodies of a battle's physics over the coins that stand for them. It's added to the battle's
/// screen.
class clsBox2DDebugDraw : public engine::Node, public b2Draw {
public:
    static engine::Ref<clsBox2DDebugDraw> create(const Zyn::Battle& battle)
    {
        return engine::make<clsBox2DDebugDraw>(battle);
    }
    explicit clsBox2DDebugDraw(const Zyn::Battle& battle) : battle_(battle) { SetFlags(e_shapeBit); }

    /// Where a place of the physics lies on the screen.
    static engine::Point toScreen(b2Vec2 place);
    static std::array<engine::Point, 16> outline(b2Vec2 centre, float radius);

    bool hasOpacity() const override { return true; }

    void DrawSolidPolygon(const b2Vec2* vertices, int32 count, const b2Color& colour) override;
    void DrawSolidCircle(const b2Vec2& centre, float radius, const b2Vec2& axis,
                         const b2Color& colour) override;
    void DrawSegment(const b2Vec2& from, const b2Vec2& to, const b2Color& colour) override;
    // Bodies are made of none of these.
    void DrawPolygon(const b2Vec2*, int32, const b2Color&) override {}
    void DrawCircle(const b2Vec2&, float, const b2Color&) override {}
    void DrawTransform(const b2Transform&) override {}
    void DrawPoint(const b2Vec2&, float, const b2Color&) override {}

protected:
    void draw(engine::Renderer& renderer) override;

private:
    void drawFan(std::span<const engine::Point> corners, const b2Color& colour);

    const Zyn::Battle& battle_;
};

} // namespace Debug
