/*
 * Leaves paint on the floor where the actor moves and keeps the share of the floor it covers. Each
 * new point goes through mDrawMoveBackgroundEffect, which adds a circle and a bar back to the
 * previous circle. Both also set bits in covered_, and the fill rate is counted from those bits,
 * so baking the sprites into one picture loses nothing of the measurement. The layer must have
 * been set up before anything is painted.
 */
#include "battle/view/PaintedTrail.h"

#include "battle/Battle.h"
#include "battle/field/Geometry.h"
#include "battle/resume/BattleResumeDatabase.h"
#include "battle/store/BattleGlobals.h"
#include "battle/unit/UnitMotion.h"
#include "battle/unit/ZynBattleData.h"
#include "battle/view/Stage.h"
#include "battle/view/UnitView.h"
#include "engine/render/render_texture.h"

#include <cmath>

using namespace engine;

namespace Zyn {
namespace {

// One below the old background that Scenery fades out over the main layer at -4002.
constexpr int kPaintZ = -4003;
/// Of a mark at scale 1; a bar is as wide.
constexpr float kMarkRadius = 37.5f;

} // namespace

void PaintedTrail::mInitBackgroundEffectLayer()
{
    layer_->remove();
    layer_ = ColorLayer::create();
    battle_.stage.mainLayer().addChild(layer_, kPaintZ);
    covered_.reset();
    fillRate = 0;

    BattleResumeDatabase& saved = *BattleResumeDatabase::getInstance();
    // A battle that isn't resumed starts without paint, so what an earlier one saved is dropped.
    if (!globals().sResumed) return saved.clearBackgroundEffect();
    const BattleResumeDatabase::Paint& paint = saved.backgroundEffect();
    for (const auto& mark : paint.marks)
        mDrawMoveBackgroundEffect(mark.point, mark.radiusFactor);
    // Replaying the marks has set covered_ but not fillRate, which comes back as it was saved.
    if (!paint.marks.empty()) fillRate = paint.fillRate;
}

void PaintedTrail::mRemoveMoveBackgroundEffect()
{
    layer_->removeAllChildren();
    layer_->setOpacity(0);
    covered_.reset();
    points.clear();
    fillRate = radiusFactor = 0;
    BattleResumeDatabase::getInstance()->clearBackgroundEffect();
}

// --- Painting

bool PaintedTrail::hasPainter() const
{
    // A dead actor still counts until mDeathEffectPlaying is set.
    const ZynBattleData* actor = battle_.actor();
    return actor && actor->isOnField() && !(actor->isDead() && actor->mDeathEffectPlaying);
}

void PaintedTrail::mUpdateMoveBackgroundEffect()
{
    if (!hasPainter()) return;
    const ZynBattleData& actor = *battle_.actor();
    points.push_back(actor.body().viewPosition());
    radiusFactor = UnitView::coinScale(actor.motion.mGetRadius());
    mDrawMoveBackgroundEffect(points.back(), radiusFactor);
}

void PaintedTrail::mDrawMoveBackgroundEffect(Point point, float scale)
{
    // The circles are numbered from 1, so their count is the tag of the newest. It must be looked
    // up before mDrawCircle adds the next one.
    const Node& circles = marks(kCirclesTag);
    const Node* last = circles.child(static_cast<int>(circles.children().size()));
    mDrawCircle(point, scale);
    // Two marks on the same point need no bar, and mDrawSquare divides by their distance.
    if (last && last->position() != point) mDrawSquare(point, last->position(), scale);
    // Comes after the bar, because baking removes the circles and `last` with them.
    if (!globals().sResumed) mRenderMoveBackgroundEffect();
    isDrawn = true;
}

Node& PaintedTrail::marks(Tag tag)
{
    // Created on demand, since baking and mRemoveMoveBackgroundEffect both remove the groups.
    if (!layer_->child(tag)) layer_->addChild(Node::create(), kPaintZ, tag);
    return *layer_->child(tag);
}

template <class Test>
void PaintedTrail::noteCovered(const Test& covers)
{
    // The grid's steps are whole pixels, and a point has two.
    const auto stepOver = [](float length) { return std::floor(2 * length / (kGrid + 1)) / 2; };
    // With a width of 640, 1280 / 11 is floored to 116, which makes a step of 58 and columns from
    // 58 to 580.
    const Point step{stepOver(layer_->contentSize().width), stepOver(layer_->contentSize().height)};
    for (size_t index = 0; index < covered_.size(); ++index) {
        // Row by row, counted from 1 so that no sample lies on the edge at 0: index 37 is column
        // 8, row 4.
        const size_t column = index % kGrid + 1, row = index / kGrid + 1;
        if (covers(Point{static_cast<float>(column) * step.x, static_cast<float>(row) * step.y}))
            covered_.set(index);
    }
}

void PaintedTrail::mDrawCircle(Point point, float scale)
{
    Node& circles = marks(kCirclesTag);
    const Ref<Sprite> circle = picture("zyn_attack_black_circle.png", point);
    circle->setScale(scale);
    circles.addChild(circle, 0, static_cast<int>(circles.children().size()) + 1);
    noteCovered([&](Point sample) { return distance(sample, point) <= kMarkRadius * scale; });
}

void PaintedTrail::mDrawSquare(Point point, Point previous, float scale)
{
    constexpr float kLongestBar = 60;
    const Point way = point - previous, middle = sGetMiddlePoint(point, previous);
    const float length = way.length();
    if (length > kLongestBar) return;
    const Ref<Sprite> bar = picture("zyn_attack_black_square.png", middle);
    const float height = bar->contentSize().height;
    // The picture's height is stretched to the distance between the marks. A missing picture has
    // no height, hence the guard against dividing by zero.
    bar->setScale(scale, height > 0 ? length / height : 0);
    // The bar stands upright at 0 degrees: a way straight up gives 0, one to the right 90.
    bar->setRotation(90 - std::atan2(way.y, way.x) * kDegreesPerRadian);
    marks(kBarsTag).addChild(bar);

    noteCovered([&](Point sample) {
        // `along` has length 1, so the first test measures the distance from the middle along the
        // bar and the second the distance across it.
        const Point off = sample - middle, along = way / length;
        return std::abs(off.x * along.x + off.y * along.y) <= length / 2 &&
               std::abs(off.x * along.y - off.y * along.x) <= kMarkRadius * scale;
    });
}

// --- Baking

void PaintedTrail::mRenderMoveBackgroundEffect()
{
    constexpr size_t kMostCircles = 100;
    const Node* circles = layer_->child(kCirclesTag);
    if (circles && circles->children().size() > kMostCircles) mSaveMoveBackgroundEffect();
}

void PaintedTrail::mSaveMoveBackgroundEffect()
{
    const Ref<RenderTexture> canvas = RenderTexture::create(layer_->contentSize());
    // A picture baked earlier is still a child here, so it is drawn into the new one together with
    // the later marks.
    canvas->draw(layer_);
    // Unlike the canvas, a texture made of an image outlives the GL context.
    const Ref<Sprite> baked = Sprite::create(Texture::create(canvas->image()));
    baked->setAnchor(0, 0);
    layer_->removeAllChildren();
    layer_->addChild(baked, kPaintZ, kBakedTag);
}

// --- Measuring

float PaintedTrail::mCalcSpriteFillRate()
{
    // Bakes only if there are circles since the last bake. The result is the share of set bits: 37
    // of 100 give 0.37.
    if (layer_->child(kCirclesTag)) mSaveMoveBackgroundEffect();
    return static_cast<float>(covered_.count()) / static_cast<float>(covered_.size());
}

float PaintedTrail::mGetMoveBackgroundEffectFillRaito()
{
    if (!hasPainter()) return 0;
    return !isDrawn || fillRate > 0 ? fillRate : mCalcSpriteFillRate();
}

} // namespace Zyn
