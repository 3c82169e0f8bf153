#include "battle/view/PaintedTrail.h"

#include "battle/NotYet.h"
#include "battle/field/Geometry.h"
#include "battle/view/Pictures.h"

namespace Zyn {

engine::Node& PaintedTrail::marks(Tag tag)
{
    constexpr int kPaintZ = -4003;
    if (!layer_->child(tag)) layer_->addChild(engine::Node::create(), kPaintZ, tag);
    return *layer_->child(tag);
}

void PaintedTrail::mDrawCircle(engine::Point point, float scale)
{
    engine::Node& circles = marks(kCirclesTag);
    const engine::Ref<engine::Sprite> circle = picture("zyn_attack_black_circle.png", point);
    circle->setScale(scale);
    circles.addChild(circle, 0, static_cast<int>(circles.children().size()) + 1);
}

void PaintedTrail::mDrawSquare(engine::Point point, engine::Point previous, float scale)
{
    constexpr float kLongestBar = 60;
    const engine::Point way = point - previous;
    if (way.length() > kLongestBar) return;
    const engine::Ref<engine::Sprite> bar =
        picture("zyn_attack_black_square.png", sGetMiddlePoint(point, previous));
    const float height = bar->contentSize().height;
    bar->setScale(scale, height > 0 ? way.length() / height : 0);
    bar->setRotation(90 - std::atan2(way.y, way.x) * kDegreesPerRadian);
    marks(kBarsTag).addChild(bar);
}

void PaintedTrail::mInitBackgroundEffectLayer()
{
    notYet();
}

void PaintedTrail::mUpdateMoveBackgroundEffect()
{
    notYet();
}

void PaintedTrail::mRenderMoveBackgroundEffect()
{
    notYet();
}

void PaintedTrail::measure()
{
    notYet();
}

void PaintedTrail::mRemoveMoveBackgroundEffect()
{
    notYet();
}

float PaintedTrail::mGetMoveBackgroundEffectFillRaito()
{
    return notYet(0.0f);
}

} // namespace Zyn
