// Whom an area may hit. Its shapes are in AttackArea_shapes.cpp.

#include "battle/field/AttackArea.h"

#include "battle/Battle.h"
#include "battle/field/Field.h"
#include "battle/field/Gadgets.h"
#include "battle/field/Geometry.h"
#include "battle/unit/StateQueries.h"
#include "battle/unit/UnitDamage.h"
#include "battle/unit/UnitMotion.h"
#include "battle/unit/UnitSkills.h"

#include <algorithm>

using engine::Point;

namespace Zyn {
namespace {

/// The values of an area's `targetType`.
enum class TargetType {
    Unit = 0,
    UnitOrBreakable = 1,
    BreakableItem = 2,
    Wall = 3,
    VampireOrObelith = 4,
    Vampire = 5,
    WithWeakPoint = 6,
    Red = 7,
    Blue = 8,
    Green = 9,
    White = 10,
    Black = 11,
    BreakableItemButStandIn = 12,
    MortalVampire = 13,
    Mortal = 14,
    Item = 15,
    Gold = 16,
    Silver = 17,
    Gang = 18,
    HushwingTeam = 19,
    DunmoorTeam = 20,
};

bool isPlainUnit(const ZynBattleData& unit)
{
    return !unit.isWall() && !unit.isGadget();
}

bool isIn(CharacterGroups::Group group, const ZynBattleData& unit)
{
    return unit.states.mGetAttribute()[group];
}

bool isOfType(TargetType type, const ZynBattleData& unit)
{
    using enum TargetType;
    const bool plain = isPlainUnit(unit);
    const bool mortal = plain && !unit.isActiveState(kBattleState::Indestructible);
    const auto is = [&](kElement element) { return plain && getElement(unit) == element; };
    switch (type) {
    case Unit: return plain;
    case UnitOrBreakable: return !unit.isWall() && !isUnbreakable(unit);
    case BreakableItem: return isBreakableItem(unit);
    case Wall: return unit.isWall();
    case VampireOrObelith:
        return plain && (isIn(CharacterGroups::Vampire, unit) || isIn(CharacterGroups::ObelithMen, unit));
    case Vampire: return plain && isIn(CharacterGroups::Vampire, unit);
    case WithWeakPoint: return plain && !mGetDisableBackAttack(unit);
    case Red: return is(kElement::Red);
    case Blue: return is(kElement::Blue);
    case Green: return is(kElement::Green);
    case White: return is(kElement::White);
    case Black: return is(kElement::Black);
    case BreakableItemButStandIn: return isBreakableItem(unit) && !isStandIn(unit);
    case MortalVampire: return mortal && isIn(CharacterGroups::Vampire, unit);
    case Mortal: return mortal;
    case Item: return isItem(unit);
    case Gold: return is(kElement::Gold);
    case Silver: return is(kElement::Silver);
    case Gang: return plain && isIn(CharacterGroups::Gang, unit);
    case HushwingTeam: return plain && isIn(CharacterGroups::HushwingTeam, unit);
    case DunmoorTeam: return plain && isIn(CharacterGroups::DunmoorTeam, unit);
    default: return true;
    }
}

/// Without an attacker the area is the player's. To a neutral attacker everybody is an opponent.
bool isOnTargetSide(const ZynBattleData* attacker, const ZynBattleData& unit,
                    const BattleAttackAreaData& area)
{
    const kBattleSideId side = sideFor(area, unit);
    const kBattleSideId friends = attacker ? attacker->getSide() : kBattleSideId::Own;
    const kBattleSideId opponents = friends == kBattleSideId::None ? side : opposite(friends);
    return ((area.targetSide & kFriends) && side == friends) ||
           ((area.targetSide & kNeutrals) && side == kBattleSideId::None) ||
           ((area.targetSide & kOpponents) && side == opponents);
}

bool meetsCondition(const ZynBattleData* attacker, const ZynBattleData& unit,
                    const BattleAttackAreaData& area, int32_t skillId)
{
    const int param = area.targetConditionParam;
    const auto namedState = static_cast<kBattleState>(param);
    const bool alive = unit.mGetCurrentHp() > unit.mTotalDamage;
    const bool isOwned = unit.mGadgetOwner == attacker;
    const auto isLiving = [&](kCategory category) { return alive && unit.isGadgetOf(category); };
    const auto isMarkedBy = [&](const ZynBattleData* giver) {
        const StateData* state = unit.states.mGetActiveState(namedState);
        return state && state->mIsContainSourse(giver);
    };
    const auto hasHpLeft = [&] { return unit.damage.mGetDamageInCurrentHp() > 0; };
    const auto percentLeft = [&] { return unit.damage.hpPercentLeft(); };

    switch (area.targetCondition) {
    case kTargetCondition::Alive: return !unit.isBeaten();
    case kTargetCondition::NotSelf: return &unit != attacker;
    case kTargetCondition::SoapBall: return isLiving(kCategory::SoapBall);
    case kTargetCondition::Dying: return !alive;
    case kTargetCondition::Lens: return isLiving(kCategory::Lens);
    case kTargetCondition::RippleUser: return alive && isIn(CharacterGroups::Ripple, unit);
    case kTargetCondition::Knife: return isLiving(kCategory::Knife);
    case kTargetCondition::InOwnState: return isMarkedBy(attacker);
    case kTargetCondition::Trap: return isLiving(kCategory::Trap);
    case kTargetCondition::IronBall: return isLiving(kCategory::IronBall) || isLiving(kCategory::IronBall2);
    case kTargetCondition::InOwnOrOwnersState:
        return isMarkedBy(attacker) ||
               (attacker && attacker->isGadget() && isMarkedBy(attacker->mGadgetOwner));
    case kTargetCondition::Visible: return !unit.mIsHide() || !unit.motion.isAiTargetThrough();
    case kTargetCondition::NoLens: return alive && !unit.isGadgetOf(kCategory::Lens);
    case kTargetCondition::LivingOther: return alive && &unit != attacker;
    case kTargetCondition::NotYetHit:
        return !std::ranges::count(unit.battle().action.skillHits, SkillHit{skillId, &unit});
    case kTargetCondition::LivingInOwnState: return alive && isMarkedBy(attacker);
    case kTargetCondition::InState: return unit.isActiveState(namedState);
    case kTargetCondition::LivingInState: return alive && unit.isActiveState(namedState);
    case kTargetCondition::NotInState: return !unit.isActiveState(namedState);
    case kTargetCondition::FriendOrItem:
        return (isPlainUnit(unit) && unit.mSide != kBattleSideId::Enemy) || isBreakableItem(unit);
    case kTargetCondition::CountAtLeast: return unit.skills.mGetEnemyAiData().skillCountdown >= param;
    case kTargetCondition::CountAtMost: return unit.skills.mGetEnemyAiData().skillCountdown <= param;
    case kTargetCondition::LumenUser: return alive && isIn(CharacterGroups::LumenUser, unit);
    case kTargetCondition::OtherLumenUser:
        return alive && isIn(CharacterGroups::LumenUser, unit) && &unit != attacker;
    case kTargetCondition::DyingInOwnState: return !alive && isMarkedBy(attacker);
    case kTargetCondition::Token: return isLiving(kCategory::Token);
    case kTargetCondition::Pod: return isLiving(kCategory::Pod) && (param <= 0 || isOwned);
    case kTargetCondition::Bubble: return isLiving(kCategory::Bubble);
    case kTargetCondition::OwnSpark: return isLiving(kCategory::Spark) && isOwned;
    case kTargetCondition::Charm: return isLiving(kCategory::Charm);
    case kTargetCondition::HpAtLeast: return hasHpLeft() && percentLeft() >= param;
    case kTargetCondition::HpAtMost: return hasHpLeft() && percentLeft() <= param;
    case kTargetCondition::OwnEmber: return isLiving(kCategory::Ember) && isOwned;
    case kTargetCondition::Bound: return isActiveStateBind(unit);
    default: return true;
    }
}

bool isPassedOver(const ZynBattleData* attacker, const ZynBattleData& unit, const Search& search)
{
    if (search.ignoreThrough || !attacker || attacker->motion.isNotBattleThroughSkillCheck()) return false;
    return search.planning ? unit.motion.isAiTargetThrough() : unit.motion.isBattleTargetThrough(*attacker);
}

bool canStartChain(const ZynBattleData& unit, const ZynBattleData& source, ChainStart start)
{
    if (&unit == &source || unit.isNoFight() || unit.isBeaten()) return false;
    if (!start.ignoreThrough && unit.motion.isBattleTargetThrough(source)) return false;
    if (unit.isGadget()) return start.withGadgets && (start.anyGadget || isBreakableItem(unit));
    return unit.getSide() != kBattleSideId::None && unit.getSide() != source.getSide();
}

ZynBattleData* firstLink(const ZynBattleData& source, Point point, ChainStart start)
{
    ZynBattleData* nearest = nullptr;
    float least = 0;
    for (ZynBattleData& unit : source.battle().field.present()) {
        if (!canStartChain(unit, source, start)) continue;
        const float distance = gGetSimpleDistance(unit.body().viewPosition(), point);
        if (nearest && distance >= least) continue;
        nearest = &unit;
        least = distance;
    }
    return nearest;
}

auto squaredDistanceFrom(Point point)
{
    return [from = viewToPhysics_All(point)](const ZynBattleData* unit) {
        return b2DistanceSquared(unit->body().position(), from);
    };
}

} // namespace

kElement elementOfTargets(const BattleAttackAreaData& area)
{
    switch (static_cast<TargetType>(area.targetType)) {
    case TargetType::Red: return kElement::Red;
    case TargetType::Blue: return kElement::Blue;
    case TargetType::Green: return kElement::Green;
    case TargetType::White: return kElement::White;
    case TargetType::Black: return kElement::Black;
    case TargetType::Gold: return kElement::Gold;
    case TargetType::Silver: return kElement::Silver;
    default: return {};
    }
}

kBattleSideId sideFor(const BattleAttackAreaData& area, const ZynBattleData& unit)
{
    return area.targetBaseSideFlag ? unit.mSide : unit.getSide();
}

bool mCheckAttackArea(const ZynBattleData* attacker, const ZynBattleData& candidate,
                      const BattleAttackAreaData& area, int32_t skillId)
{
    return isOfType(static_cast<TargetType>(area.targetType), candidate) &&
           isOnTargetSide(attacker, candidate, area) &&
           (!area.attackedTarget || candidate.damage.mFindDamageStack(attacker)) &&
           meetsCondition(attacker, candidate, area, skillId);
}

bool checkSelfAttackArea(const ZynBattleData& unit, const BattleAttackAreaData& area, int32_t skillId)
{
    return area.areaType == kAreaType::Self && skillId != 0 && mCheckAttackArea(&unit, unit, area, skillId);
}

Units mGetTargetList_SubData(const Battle& battle, const ZynBattleData* attacker,
                             const BattleAttackAreaData& area, const Search& search)
{
    BattleAttackAreaData shape = area;
    mFixSlideAttackAreaRot(battle, shape);
    Units found;
    for (ZynBattleData& unit : battle.field.all()) {
        if (isPassedOver(attacker, unit, search) || !mCheckAttackArea(attacker, unit, area, search.skillId))
            continue;
        if (!search.inRange || mCheckAttackAreaRange(search.from, search.to, attacker, unit, shape))
            found.push_back(&unit);
    }
    return found;
}

Units mGetTargetList_ChainAroundFromNearBody(const ZynBattleData& source, Point point,
                                             const BattleAttackAreaData& area, ChainStart start)
{
    ZynBattleData* first = firstLink(source, point, start);
    if (!first || first->isActiveState(kBattleState::StopsChains)) return {};

    BattleAttackAreaData circle = area;
    circle.areaType = kAreaType::Circle;
    Units chain{first};
    for (size_t i = 0; i < chain.size(); ++i) {
        const Search around{.from = chain[i]->body().viewPosition(), .ignoreThrough = start.ignoreThrough};
        for (ZynBattleData* next : mGetTargetList_SubData(source.battle(), chain[i], circle, around))
            if (!isAmong(next, chain)) chain.push_back(next);
    }
    return chain;
}

void sortNearest(Units& units, Point point)
{
    std::ranges::reverse(units);
    std::ranges::stable_sort(units, std::less(), squaredDistanceFrom(point));
}

void sortFarthest(Units& units, Point point)
{
    std::ranges::stable_sort(units, std::greater(), squaredDistanceFrom(point));
}

} // namespace Zyn
