#include "battle/field/LineGadgets.h"

#include "battle/Battle.h"
#include "battle/field/Geometry.h"
#include "battle/play/SkillEffectPhaseData.h"
#include "battle/unit/UnitLinks.h"
#include "battle/unit/UnitSetup.h"
#include "battle/unit/UnitSkills.h"
#include "battle/view/Stage.h"

#include <box2d/b2_edge_shape.h>

using engine::Point;

namespace Zyn {
namespace {

constexpr float kPictureLength = 64;
constexpr float kShortestStretch = 0.1f * kPictureLength;
constexpr float kLeastCornerDegrees = 5;
constexpr int kLineZ = -3889;

float degreesBetween(Point a, Point b)
{
    return std::abs(std::atan2(a.x * b.y - a.y * b.x, a.x * b.x + a.y * b.y)) * kDegreesPerRadian;
}

} // namespace

void layLine(const Stretch& stretch, const BattleGadgetData& data, ZynBattleData& owner)
{
    Battle& battle = owner.battle();
    const Point half = (stretch.to - stretch.from) / 2;
    GXSSPlayerKemo& line = playEndlessly(battle.stage.mainLayer(), "zyn_attack_line_0001_anime_1.ssd",
                                         {.at = stretch.from + half, .z = kLineZ});
    line.setAnchor({0, 0});
    line.setRotation(rotationAlong(half));
    line.setScale(1, distance(stretch.from, stretch.to) / kPictureLength);

    b2EdgeShape edge;
    edge.SetTwoSided(viewToPhysics_All(half), viewToPhysics_All(-half));
    owner.links.mSetChainObject(owner.skills.mGetSkill(kMovementType::Command, false),
                                initBattleGadget(battle, data, &owner, &line, edge), false);
}

Stretch stretchOfLine(Point middle, float rotation, float scaleY)
{
    const Point half = Point{std::sin(engine::radians(rotation)), std::cos(engine::radians(rotation))} *
                       (scaleY * kPictureLength / 2);
    return {middle - half, middle + half};
}

std::vector<Stretch> straightStretches(const std::vector<Point>& path)
{
    std::vector<Stretch> stretches;
    if (path.size() < 2) return stretches;
    Stretch open{path[0], path[1]};
    for (size_t i = 2; i < path.size(); ++i) {
        if (degreesBetween(open.to - open.from, path[i] - open.to) >= kLeastCornerDegrees) {
            stretches.push_back(open);
            open.from = open.to;
        }
        open.to = path[i];
    }
    stretches.push_back(open);
    std::erase_if(stretches,
                  [](const Stretch& each) { return distance(each.from, each.to) <= kShortestStretch; });
    return stretches;
}

void mCallBack_LineGadget(Battle& battle, SkillEffectPhaseData& phase)
{
    ZynBattleData* owner = phase.mGetAttackData();
    const std::vector<BattleSkillGadget>& gadgets = phase.skillData().gadgetData;
    if (!owner || gadgets.empty() || battle.action.mTrailPoints.size() < 2) return;
    owner->links.mDestroyChainObject();
    for (const Stretch& stretch : straightStretches(battle.action.mTrailPoints))
        layLine(stretch, gadgets.front().gadget, *owner);
}

} // namespace Zyn
