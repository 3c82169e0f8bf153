#include "battle/unit/UnitArea.h"

#include "battle/Battle.h"
#include "battle/field/FieldQueries.h"
#include "battle/field/Geometry.h"
#include "battle/field/Ranges.h"
#include "battle/play/SkillQueue.h"
#include "battle/unit/StateQueries.h"
#include "battle/unit/UnitDamage.h"
#include "battle/unit/UnitMotion.h"
#include "battle/unit/UnitSkills.h"

#include <algorithm>

using namespace engine;

namespace Zyn {
namespace {

using Wall = BattleAreaData::AreaSkillWallData;

/// An area's `areaCreateActionType` for one that is laid as soon as its skill starts.
constexpr int kLaidAtOnce = 0;

constexpr kActionType kCounterFields[] = {kActionType::CounterField,
                                          kActionType::CounterFieldAtWall,
                                          kActionType::CounterFieldOnState,
                                          kActionType::CounterFieldForSides,
                                          kActionType::CounterFieldWithFollowUp,
                                          kActionType::CounterFieldInArea,
                                          kActionType::CounterFieldInOwnMove,
                                          kActionType::CounterFieldOnActor,
                                          kActionType::CounterFieldRepeated};

/// The border is cut into pieces that count from the top of the left edge, against the clock.
struct Edge {
    int first, count;
    bool upright;
    bool far; ///< the right one or the top
};
constexpr Edge kEdges[] = {
    {1, 8, true, false}, {9, 6, false, false}, {15, 8, true, true}, {23, 6, false, true}};
constexpr int kWallPieces = 28;

/// The files are: upright, lying, and the same for a corner.
void layOnEdge(Wall& wall, const Edge& edge, const std::vector<int32_t>& all,
               const std::vector<std::string>& files)
{
    const auto isLaid = [&](int index) {
        return std::ranges::count(all, (index + kWallPieces - 1) % kWallPieces + 1) > 0;
    };
    const int step = wall.wallIndex - edge.first;
    // At a corner, the last piece of one edge is drawn for both.
    const bool drawsCorner = step == edge.count - 1 && isLaid(wall.wallIndex + 1);
    const bool isInCorner = step == 0 && isLaid(wall.wallIndex - 1);

    const bool runsBack = edge.upright != edge.far;
    const float length = edge.upright ? kFieldSize.height : kFieldSize.width;
    const float piece = length / static_cast<float>(edge.count);
    const float from = piece * static_cast<float>(runsBack ? edge.count - 1 - step : step);
    const float along = !drawsCorner ? from + piece / 2 : runsBack ? 0 : length;
    constexpr float kUprightDepth = 18, kLyingDepth = 24;
    if (edge.upright) {
        wall.bounds = {edge.far ? kFieldSize.width - kUprightDepth : 0, from, kUprightDepth, piece};
        wall.centre = {edge.far ? kFieldSize.width : 0, along};
    } else {
        wall.bounds = {from, edge.far ? kFieldSize.height - kLyingDepth : 0, piece, kLyingDepth};
        wall.centre = {along, edge.far ? kFieldSize.height : 0};
    }
    wall.rotation = edge.far ? 180 : 0;

    const size_t file = (edge.upright ? 0 : 1) + (drawsCorner ? 2 : 0);
    if (!isInCorner && file < files.size()) wall.file = files[file];
}

} // namespace

std::vector<Wall> mSetSkillAreaWallData(const std::vector<int32_t>& indexes,
                                        const std::vector<std::string>& files)
{
    std::vector<Wall> walls;
    for (int index : indexes) {
        Wall& wall = walls.emplace_back(Wall{.wallIndex = index, .scaleX = 0.9959539f, .scaleY = 1.0026041f});
        for (const Edge& edge : kEdges)
            if (index >= edge.first && index < edge.first + edge.count) layOnEdge(wall, edge, indexes, files);
    }
    return walls;
}

// --- Its own

void UnitArea::updateTraceAreaPos()
{
    if (ownsArea() && mArea.sprite && mArea.traceParent) mArea.sprite->setPosition(unit_.position());
}

bool UnitArea::checkContactArea_Circle(const ZynBattleData& other) const
{
    return mArea.sprite &&
           mOnSkillRange(mArea.sprite->position(), other.body(), mArea.sprite->contentSize().width / 2);
}

bool UnitArea::checkContactArea_Wall(const ZynBattleData& other) const
{
    const Point place = other.position();
    return std::ranges::any_of(mArea.walls, [&](const Wall& wall) {
        const Rect& box = wall.bounds;
        const Point nearest{std::clamp(place.x, box.x, box.right()), std::clamp(place.y, box.y, box.top())};
        return gGetSimpleDistance(nearest, place) < other.motion.mGetRadius();
    });
}

void UnitArea::deleteAreaSkill()
{
    if (!ownsArea()) return;
    mAreaBroken = true;
    if (mArea.sprite) mArea.sprite->remove();
    for (const Ref<Node>& sprite : mArea.wallSprites)
        sprite->remove();
    mArea.mInit();
}

bool UnitArea::holds(const CharacterAreaSystemSkillInfo& skill) const
{
    return std::ranges::any_of(unit_.skills.areaSystemSkills(),
                               [&](const auto& own) { return &own == &skill; });
}

bool UnitArea::useAreaSkillPreProcess(CharacterAreaSystemSkillInfo& skill)
{
    if (unit_.getSide() != kBattleSideId::Enemy || !holds(skill)) return false;
    skill.mAreaSkillSetMovement();
    return skill.areaSkill && skill.areaSkill->areaCreateActionType == kLaidAtOnce;
}

void UnitArea::cancelAreaSkill(CharacterAreaSystemSkillInfo& skill)
{
    if (holds(skill)) skill.mAreaSkillMovementEnd();
}

// --- Those of others

const AreaStateData* UnitArea::mGetActiveAreaState(kAreaState state) const
{
    const auto found = std::ranges::find(mAreaStates, state, &AreaStateData::id);
    return found != mAreaStates.end() ? &*found : nullptr;
}

AreaStateData* UnitArea::find(kAreaState state)
{
    const auto found = std::ranges::find(mAreaStates, state, &AreaStateData::id);
    return found != mAreaStates.end() ? &*found : nullptr;
}

bool UnitArea::mSetAreaState(kAreaState state, const AreaStateData::Source& grant,
                             AreaStateData::kCalcType calcType, bool hidesIcon)
{
    if (grant.overwrite) {
        // A contact asks in every frame, and must act only once.
        if (const AreaStateData* old = find(state); old && old->mCheckSourceLock(grant.giver)) return false;
        mRemoveAreaState(state, grant.giver);
    }
    AreaStateData* held = find(state);
    if (!held)
        held = &mAreaStates.emplace_back(
            AreaStateData{.id = state, .calcType = calcType, .hidesIcon = hidesIcon});
    return held->mAddSource(grant) && mActiveAreaStateImmediately(state, grant.giver, toInteger(grant.power));
}

void UnitArea::mSetAreaState(const AreaStateData& saved)
{
    mRemoveAreaState(saved.id);
    mAreaStates.push_back(saved);
}

bool UnitArea::mActiveAreaStateImmediately(kAreaState state, ZynBattleData* giver, int64_t amount)
{
    if (state != kAreaState::Damage || !giver || unit_.isDead()) return false;
    unit_.damage.dealDamage({.damage = amount, .attacker = giver}, {}, true, true);
    return true;
}

void UnitArea::mUnlockAreaStateUpdate(kAreaState state, const ZynBattleData* giver)
{
    if (AreaStateData* held = find(state)) held->mUnlockSource(giver);
}

void UnitArea::mReduceAreaStateTurn(kAreaState state)
{
    AreaStateData* held = find(state);
    if (!held) return;
    held->mDecAllTurn();
    if (held->mGetMaxTurn() != 0) return;
    mRemoveAreaState(state);
    cancelAreaActiveEffect(state);
}

void UnitArea::mRemoveAreaState(kAreaState state)
{
    mAreaStates.remove_if([&](const AreaStateData& held) { return held.id == state; });
}

void UnitArea::mRemoveAreaState(kAreaState state, const ZynBattleData* giver)
{
    if (const AreaStateData* held = find(state); held && held->mExistSourse(giver)) mRemoveAreaState(state);
}

// --- Its counter fields

Skills UnitArea::getMultCounterFieldSkillId() const
{
    Skills fields;
    if (!isUseSkillCondition(unit_, false)) return fields;
    const bool ignoresSeals = mCheckBlockSkillStateHushfallActiveBody(unit_.battle());
    const auto take = [&](const Ref<CharacterSkillInfo>& skill) {
        if (!skill->mCheckSuccess() || skill->mSealCheck(ignoresSeals) || isSealedAbility(&unit_, *skill))
            return false;
        if (isOneOf(skill->data().actionType, kCounterFields)) fields.push_back(skill);
        return true;
    };
    for (const auto& skill : unit_.skills.all())
        if (take(skill)) std::ranges::for_each(skill->linked, take);
    return fields;
}

CharacterSkillInfo* UnitArea::getCounterFieldSubSkillId() const
{
    return isUseSkillCondition(unit_, false)
               ? UnitSkills::getActionTypeSkill(kActionType::CounterFieldFollowUp, unit_.skills.all())
               : nullptr;
}

void UnitArea::cancelCounterField()
{
    for (const auto& skill : unit_.skills.all()) {
        if (!skill->active || !skill->data().changeBackground) continue;
        for (const auto& linked : skill->linked)
            mRemoveCharacterState(unit_, *linked, CancelOn::kSkillEnds);
        unit_.battle().queue.mRemoveAttackStack(*skill);
        unit_.skills.clearSupoortMode(*skill);
        skill->mMovementEnd(false);
    }
    unit_.motion.mUpdateDensity();
}

} // namespace Zyn
