#include "battle/flow/EnemyTargets.h"

#include "battle/Battle.h"
#include "battle/field/AttackArea.h"
#include "battle/field/Field.h"
#include "battle/field/Geometry.h"
#include "battle/field/Ranges.h"
#include "battle/field/Targets.h"
#include "battle/unit/StateQueries.h"
#include "battle/unit/UnitMotion.h"
#include "battle/unit/UnitSkills.h"
#include "battle/unit/UnitStates.h"
#include "battle/unit/ZynBattleData.h"

#include <algorithm>
#include <cmath>
#include <numbers>

using namespace engine;

namespace Zyn {
namespace {

using Action = EnemyAi_ActionData;
using Places = std::vector<b2Vec2>;

/// An enemy's own taste in targets.
enum AiType { kWeakest = 1, kStrongest = 2, kBestElement = 3 };
/// How a skill wants to be placed.
enum SkillAi { kAmongMost = 1, kBelowTwo = 2 };

/// Skills with these effects are placed among as many targets as can be.
constexpr kEffectType kEffectsForMany[] = {kEffectType::None, kEffectType::Heal, kEffectType::FixedHeal,
                                           kEffectType::GiveStates, kEffectType::Support};
/// How far one who passes through others looks along its line, in metres.
constexpr float kLineOfSight = 15.625f;

b2Vec2 placeOf(const ZynBattleData* unit)
{
    return unit->body().position();
}

bool isOpponent(const ZynBattleData& unit, const ZynBattleData& other)
{
    return other.getSide() == gGetOtherSide(unit.getSide());
}

Action towards(ZynBattleData& unit, b2Vec2 place, Units targets)
{
    return {.movePos = place, .fromPos = placeOf(&unit), .actor = &unit, .targets = std::move(targets)};
}

Action straightAt(ZynBattleData& unit, ZynBattleData* target)
{
    return target ? towards(unit, placeOf(target), {target}) : Action();
}

Action best(std::vector<Action> choices, EnemySort::Order order)
{
    EnemySort::sort(choices, order);
    return choices.empty() ? Action() : choices.front();
}

// --- A plain hit

bool isNoticed(const ZynBattleData& unit)
{
    return !unit.motion.isAiTargetThrough() && !unit.mIsHide();
}

Action mGetEnemyTargetCharacter_Near(ZynBattleData& unit)
{
    return straightAt(unit, nearestCoin(unit, [&](const ZynBattleData& other) {
                          return other.getSide() != unit.getSide() && isNoticed(other);
                      }));
}

Action mGetEnemyTargetCharacter_Decoy(ZynBattleData& unit)
{
    ZynBattleData* decoy = nearestCoin(unit, [&](const ZynBattleData& other) {
        return isOpponent(unit, other) && isNoticed(other) &&
               other.skills.mIsActiveSkillTargetControl(TargetControl::Decoy);
    });
    return decoy ? straightAt(unit, decoy) : mGetEnemyTargetCharacter_Near(unit);
}

EnemySort::Order tasteOf(const ZynBattleData& unit)
{
    switch (unit.skills.mGetEnemyAiData().aiType) {
    case kWeakest: return EnemySort::sHpLow;
    case kStrongest: return EnemySort::sAttackHigh;
    case kBestElement: return EnemySort::sElement;
    default: return EnemySort::sNear;
    }
}

Action mGetEnemyTargetCharacter_NormalAttack(ZynBattleData& unit)
{
    Units candidates =
        mGetTargetList(unit.battle(), &unit, kLivingOpponents, {.from = unit.position(), .planning = true});
    ZynAi_Func::RemoveTargetControlTarget(unit, candidates);
    if (ZynAi_Func::IsDecoy(unit)) return mGetEnemyTargetCharacter_Decoy(unit);
    if (candidates.empty()) return mGetEnemyTargetCharacter_Near(unit);

    std::vector<Action> all, unhindered;
    for (ZynBattleData* candidate : candidates) {
        all.push_back(straightAt(unit, candidate));
        if (!ZynAi_Func::CheckObstacle(placeOf(&unit), placeOf(candidate), unit, {candidate}))
            unhindered.push_back(all.back());
    }
    return best(unhindered.empty() ? all : unhindered, tasteOf(unit));
}

// --- One who passes through its targets looks for the line with the most on it

bool passesThrough(const ZynBattleData& unit, const CharacterSkillInfo* skill)
{
    const auto letsPass = [](const BattleSkillData& data) { return data.rallyThrough == 1; };
    return !isRally(unit, true, true) ||
           (skill && (letsPass(skill->data()) || std::ranges::any_of(skill->data().addSkills, letsPass)));
}

void mAi_CheckRallyThroughMove(ZynBattleData& unit, ZynBattleData& target, std::vector<Action>& lines)
{
    const b2Vec2 from = placeOf(&unit);
    const b2Vec2 way = placeOf(&target) - from;
    const float radius = unit.body().radius();
    b2Vec2 heading = way;
    heading.Normalize();

    for (const b2Vec2& aim : {way, way + radius * heading, way - radius * heading}) {
        b2Vec2 direction = aim;
        direction.Normalize();
        const Point end = physicsToView_All(from + kLineOfSight * direction);
        Action line = towards(unit, from + aim, {&target});
        for (ZynBattleData& other : unit.battle().field.ordinary()) {
            if (&other == &target || !isOpponent(unit, other) || other.mIsHide()) continue;
            if (!other.motion.isBattleTargetThrough(unit) &&
                ZynAi_Func::OnLineRange(physicsToView_All(from), end, other.body(),
                                        2 * radius * kPointsPerMetre))
                line.targets.push_back(&other);
        }
        lines.push_back(line);
    }
}

Action alongFullestLine(ZynBattleData& unit)
{
    std::vector<Action> lines;
    for (ZynBattleData& other : unit.battle().field.ordinary())
        if (isOpponent(unit, other) && !other.mIsHide()) mAi_CheckRallyThroughMove(unit, other, lines);
    return best(lines, EnemySort::sTargetNum);
}

// --- Placing a skill's area

/// A search for the place from which an area holds all of some targets.
struct Placing {
    ZynBattleData& unit;
    BattleAttackAreaData area;
    Units targets;

    bool holdsAllAt(b2Vec2 place) const
    {
        const Point at = physicsToView_All(place);
        return std::ranges::all_of(targets, [&](const ZynBattleData* target) {
            return mCheckAttackAreaRange(at, at, &unit, *target, area);
        });
    }
    bool suits(b2Vec2 place) const
    {
        return holdsAllAt(place) && !ZynAi_Func::CheckObstacle(placeOf(&unit), place, unit);
    }

    /// `corners` span the places that would serve as well.
    Action actionAt(b2Vec2 place, const Places& corners) const
    {
        constexpr float kHalfTurn = std::numbers::pi_v<float>;
        const auto angleTo = [&](b2Vec2 point) {
            const b2Vec2 way = point - placeOf(&unit);
            return std::atan2(way.y, way.x);
        };
        Action action = towards(unit, place, targets);
        action.placedByRule = true;
        const float middle = angleTo(place);
        for (const b2Vec2& corner : corners) {
            float angle = angleTo(corner);
            if (angle <= middle - kHalfTurn) angle += Action::kFullTurn;
            if (angle > middle + kHalfTurn) angle -= Action::kFullTurn;
            action.angleMin = std::min(action.angleMin, angle);
            action.angleMax = std::max(action.angleMax, angle);
        }
        return action;
    }
};

/// Where the reaches of two overlap and a third one, if any, is reached too.
void addOverlap(const ZynBattleData* a, const ZynBattleData* b, const ZynBattleData* third, float reach,
                Places& corners)
{
    Places points;
    gGetCircreOverlapPoint(a->body(), b->body(), reach, points);
    for (const b2Vec2& point : points)
        if (!third || b2Distance(point, placeOf(third)) <= reach + third->body().radius())
            corners.push_back(point);
}

std::optional<Action> mGetEnemyTargetCharacter_TargetMax(ZynBattleData& unit, BattleAttackAreaData area,
                                                         const Units& nearest)
{
    // A wide area is planned a little smaller, so that a miss still hits.
    constexpr float kWide = 96, kMargin = 8;
    if (area.areaTypeW > kWide) area.areaTypeW -= kMargin;
    const float reach = area.areaTypeW / kPointsPerMetre;
    if (nearest.size() < 2) return std::nullopt;

    ZynBattleData *first = nearest[0], *second = nearest[1];
    Places corners;
    if (nearest.size() > 2) {
        ZynBattleData* third = nearest[2];
        const Placing three{unit, area, {first, second, third}};
        const auto centre = gGetCenterCricmcircle(placeOf(first), placeOf(second), placeOf(third));
        if (centre && three.suits(*centre)) {
            addOverlap(first, second, third, reach, corners);
            addOverlap(first, third, second, reach, corners);
            addOverlap(second, third, first, reach, corners);
            return three.actionAt(*centre, corners);
        }
    }

    const Placing two{unit, area, {first, second}};
    const b2Vec2 middle = 0.5f * (placeOf(first) + placeOf(second));
    if (!two.suits(middle)) return std::nullopt;
    addOverlap(first, second, nullptr, reach, corners);
    return two.actionAt(middle, corners);
}

/// As far along `step` as the area still holds its targets.
b2Vec2 farthest(const Placing& placing, b2Vec2 start, b2Vec2 step)
{
    for (float part : {1.0f, 2.0f, 3.0f, 4.0f}) {
        const b2Vec2 place = b2Clamp(start + 1 / part * step, {0, 0}, {kWorldWidth, kWorldHeight});
        if (placing.holdsAllAt(place)) return place;
    }
    return start;
}

std::optional<Action> mGetEnemyTargetCharacter_LineAttack(ZynBattleData& unit, BattleAttackAreaData area,
                                                          const Units& nearest)
{
    if (nearest.size() < 2) return std::nullopt;
    area.areaTypeW -= 16;
    area.areaTypeH -= 16;
    area.offsetY -= 8;
    const Placing two{unit, area, {nearest[0], nearest[1]}};
    const b2Vec2 low = b2Min(placeOf(nearest[0]), placeOf(nearest[1]));
    const b2Vec2 high = b2Max(placeOf(nearest[0]), placeOf(nearest[1]));
    const b2Vec2 start{(low.x + high.x) / 2, low.y};
    if (!two.suits(start)) return std::nullopt;

    const b2Vec2 half = toMetres({area.areaTypeW / 2, area.areaTypeH / 2});
    const b2Vec2 right = farthest(two, start, {high.x - half.x - start.x, 0});
    const b2Vec2 left = farthest(two, start, {low.x + half.x - start.x, 0});
    const b2Vec2 below = half.y > 0 ? farthest(two, start, {0, -half.y}) : start;
    return two.actionAt(gGetCenterCricmcircle(right, left, below).value_or(start),
                        {start, right, left, below});
}

Action mGetEnemyTargetCharacter_SkillAttack(ZynBattleData& unit, const CharacterSkillInfo& skill)
{
    const BattleSkillData& data = skill.data();
    // Whom the area could hit from anywhere: the enemy is yet to go there.
    Units candidates = mGetTargetList(unit.battle(), &unit, data.attackArea,
                                      {.from = unit.position(), .inRange = false, .planning = true});
    if (candidates.empty()) return {};

    sortNearest(candidates, unit.position());
    std::erase(candidates, &unit);
    if (!data.addStateList.empty()) ZynAi_Func::RemoveStateTarget(skill, candidates);
    if (isOneOf(data.effectType, {kEffectType::Heal, kEffectType::FixedHeal}))
        ZynAi_Func::RemoveHpMaxTarget(candidates);
    if (!candidates.empty()) ZynAi_Func::RemoveTargetControlTarget(unit, candidates);
    if (candidates.empty()) {
        Action plain = mGetEnemyTargetCharacter_NormalAttack(unit);
        plain.fallback = true;
        return plain;
    }

    std::optional<Action> placed;
    if (data.enemyAi == kBelowTwo)
        placed = mGetEnemyTargetCharacter_LineAttack(unit, data.attackArea, candidates);
    if (!placed && (data.enemyAi == kAmongMost || isOneOf(data.effectType, kEffectsForMany)))
        placed = mGetEnemyTargetCharacter_TargetMax(unit, data.attackArea, candidates);
    return placed ? *placed : straightAt(unit, candidates.front());
}

Action atProvoker(ZynBattleData& unit, const StateData& provoked)
{
    ZynBattleData* provoker = provoked.sources.empty() ? nullptr : provoked.sources.front().giver;
    if (provoker && provoker->isOnField()) {
        if (!provoker->skills.mIsActiveSkillTargetControl(TargetControl::Hides))
            return straightAt(unit, provoker);
    } else {
        unit.states.mRemoveStateImmediately(provoked.id());
    }
    return mGetEnemyTargetCharacter_NormalAttack(unit);
}

} // namespace

EnemyAi_ActionData mGetEnemyTargetCharacter(ZynBattleData& unit, const CharacterSkillInfo* skill)
{
    if (const StateData* provoked =
            unit.states.firstOf({kBattleState::ProvokedFirst, kBattleState::Provoked}))
        return atProvoker(unit, *provoked);
    if (ZynAi_Func::IsDecoy(unit)) return mGetEnemyTargetCharacter_Decoy(unit);
    if (skill && skill->data().attackArea.areaType != kAreaType::Self &&
        !skill->data().attackArea.attackedTarget)
        return mGetEnemyTargetCharacter_SkillAttack(unit, *skill);
    return passesThrough(unit, skill) ? alongFullestLine(unit) : mGetEnemyTargetCharacter_NormalAttack(unit);
}

ZynBattleData* nearestCoin(const ZynBattleData& unit, const std::function<bool(const ZynBattleData&)>& counts)
{
    const auto way = [&](const ZynBattleData& other) { return distance(unit.position(), other.position()); };
    ZynBattleData* nearest = nullptr;
    for (ZynBattleData& other : unit.battle().field.ordinary())
        if (&other != &unit && !other.isBeaten() && counts(other) && (!nearest || way(other) < way(*nearest)))
            nearest = &other;
    return nearest;
}

} // namespace Zyn
