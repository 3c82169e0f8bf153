#include "battle/field/Targets.h"

#include "battle/Battle.h"
#include "battle/field/Field.h"
#include "battle/field/FieldQueries.h"
#include "battle/field/Gadgets.h"
#include "battle/field/Geometry.h"
#include "battle/play/SkillEffectPhaseData.h"
#include "battle/play/SkillQueue.h"
#include "battle/store/BattleRandom.h"
#include "battle/unit/StateQueries.h"
#include "battle/unit/UnitDamage.h"
#include "battle/unit/UnitMotion.h"
#include "battle/unit/UnitSkills.h"

#include <algorithm>

using engine::Point;

namespace Zyn {
namespace {

/// The values of an area's `sortType`.
enum SortType { kNearestFirst = 1, kTopFirst = 2, kChosenFirst = 3 };

Units only(ZynBattleData* unit)
{
    return unit && unit->isOnField() ? Units{unit} : Units{};
}

ZynBattleData* firstOf(const Units& units)
{
    return units.empty() ? nullptr : units.front();
}

bool isLivingUnit(const ZynBattleData& unit)
{
    return !unit.isGadget() && !unit.isDead();
}

bool isShownUnit(const ZynBattleData& unit)
{
    return isLivingUnit(unit) && !isCheckNonDisplayStateField(unit);
}

int64_t hpLeft(const ZynBattleData* unit)
{
    return unit->mGetCurrentHp() - unit->mTotalDamage;
}

/// What is left of its share of hit points after the damage that is booked.
float hpRateLeft(const ZynBattleData* unit)
{
    return unit->mGetCurrentHpRate() - (1 - unit->damage.mCheckDamageInHpRate(unit->mTotalDamage));
}

/// The first found among equals.
template <class Value>
ZynBattleData* highest(const Units& units, Value value)
{
    return units.empty() ? nullptr : std::ranges::max(units, {}, value);
}

/// Among those who can still be hurt; the nearest among equals.
template <class Value>
ZynBattleData* weakest(Units units, Point point, Value value)
{
    sortNearest(units, point);
    std::erase_if(units, [](auto* unit) {
        return hpLeft(unit) <= 0 || unit->isActiveState(kBattleState::Indestructible);
    });
    return units.empty() ? nullptr : std::ranges::min(units, {}, value);
}

ZynBattleData* healthiest(Units units, Point point)
{
    sortNearest(units, point);
    return highest(units, hpLeft);
}

ZynBattleData* nearest(Units units, Point point)
{
    sortNearest(units, point);
    return firstOf(units);
}

ZynBattleData* farthest(Units units, Point point)
{
    sortFarthest(units, point);
    return firstOf(units);
}

/// Whom the area may hit, wherever they stand.
Units candidatesOf(const ZynBattleData* owner, const BattleAttackAreaData& area)
{
    if (!owner) return {};
    return mGetTargetList_SubData(
        owner->battle(), owner, area,
        {.inRange = false,
         .planning = owner->getSide() == kBattleSideId::Enemy,
         .ignoreThrough = mCheckBlockSkillStateHushfallActiveBody(owner->battle())});
}

int countCoins(ZynBattleData& unit, kTargetSide sides, kTargetCondition condition)
{
    return mGetAreaTargetNum(unit, {.targetSide = static_cast<uint8_t>(sides), .targetCondition = condition});
}

/// One search for the targets of an area.
struct Selection {
    Battle& battle;
    ZynBattleData* owner;
    const BattleAttackAreaData& area;
    Search search;

    Units select() const;

    /// Those on the field for whom `holds`, but for walls; with a `most` above 0 no more than that.
    template <class Test>
    Units all(Test holds, int most = 0) const
    {
        Units found;
        for (ZynBattleData& unit : battle.field.withoutWalls()) {
            if (holds(unit)) found.push_back(&unit);
            if (most > 0 && std::ssize(found) == most) break;
        }
        return found;
    }

    bool isFriend(const ZynBattleData& unit) const
    {
        return sideFor(area, unit) == (owner ? sideFor(area, *owner) : kBattleSideId::Own);
    }
    bool isSmallFriend(const ZynBattleData& unit) const
    {
        return isFriend(unit) && isLivingUnit(unit) && unit.mGetMaxHp() > 0 &&
               static_cast<float>(unit.mGetMaxHp()) <= area.areaTypeH;
    }

    Units hitByPlainAttacks() const;
    Units smallerFriends() const;
    Units killedOpponents() const;
    Units firstKilledFriend() const;
    Units killedFriends() const;
    Units revivableFriends(bool withOwner) const;
    Units around(const ZynBattleData* centre) const;
    Units othersAround(const ZynBattleData* centre, bool withCentre) const;
    Units aroundHealthiest() const;
    Units inShape() const;
    Units narrowed(Units found) const;
    Units drawnByLot(Units found, bool markedFirst) const;
    void order(Units& found) const;
};

Units Selection::select() const
{
    ZynBattleData* actor = battle.actor();
    switch (area.areaType) {
    case kAreaType::Self: return only(owner);
    case kAreaType::HitByBlows: return hitByPlainAttacks();
    case kAreaType::Killed: return killedOpponents();
    case kAreaType::AroundNearest:
        return othersAround(mGetNearTargetAroundFromNearBody(owner, search.from), true);
    case kAreaType::FirstKilledFriend: return firstKilledFriend();
    case kAreaType::Actor: return only(actor);
    case kAreaType::Side: // its sides are meant as the player sees them, whoever uses it
        return all([&](auto& unit) {
            return isShownUnit(unit) && &unit != owner && hasSide(area.targetSide, unit.mSide);
        });
    case kAreaType::KilledFriends: return killedFriends();
    case kAreaType::RevivableFriends: return revivableFriends(false);
    case kAreaType::Leaders: return all([](auto& unit) { return isShownUnit(unit) && unit.mIsLeader; });
    case kAreaType::AroundFarthest:
        return othersAround(mGetFarTargetAroundFromNearBody(owner, search.from), true);
    case kAreaType::FrailFriends: return all([&](auto& unit) { return isSmallFriend(unit); }, search.limit);
    case kAreaType::Chain:
        if (!owner) return {};
        return mGetTargetList_ChainAroundFromNearBody(*owner, owner->body().viewPosition(), area,
                                                      {.ignoreThrough = search.ignoreThrough});
    case kAreaType::AroundChosen: return around(battle.action.skillTarget);
    case kAreaType::SmallerFriends: return smallerFriends();
    case kAreaType::AroundNearestWithoutIt:
        return othersAround(mGetNearTargetAroundFromNearBody(owner, search.from), false);
    case kAreaType::FirstFrailFriend:
        return all([&](auto& unit) { return isSmallFriend(unit) && mCheckAttackArea(owner, unit, area); }, 1);
    case kAreaType::AroundActor: return around(actor);
    case kAreaType::AroundMostHp: return aroundHealthiest();
    case kAreaType::ActorInArea:
        return only(actor && mCheckAttackArea(owner, *actor, area) ? actor : nullptr);
    case kAreaType::RevivableFriendsAndSelf: return revivableFriends(true);
    default: return inShape();
    }
}

Units Selection::hitByPlainAttacks() const
{
    Units found = all([&](auto& unit) { return isAmong(&unit, battle.action.plainHitUnits); });
    std::ranges::reverse(found); // the oldest first
    return found;
}

/// Those whose coins are no larger than the owner's, the smallest first.
Units Selection::smallerFriends() const
{
    if (!owner) return {};
    const auto radiusOf = [](const ZynBattleData* unit) { return unit->motion.mGetRadius(); };
    Units found = all([&](auto& unit) {
        return &unit != owner && isShownUnit(unit) && unit.getSide() == owner->getSide() &&
               radiusOf(&unit) <= radiusOf(owner);
    });
    std::ranges::stable_sort(found, {}, radiusOf);
    return found;
}

Units Selection::killedOpponents() const
{
    return all([&](auto& unit) {
        return unit.damage.isActionKilled() &&
               (!owner || unit.isGadget() || unit.getSide() != owner->getSide());
    });
}

Units Selection::firstKilledFriend() const
{
    const auto holds = [&](auto& unit) {
        return unit.damage.isActionKilled() &&
               (!owner || unit.isGadget() || unit.getSide() == owner->getSide());
    };
    return all(holds, 1);
}

Units Selection::killedFriends() const
{
    return all([&](auto& unit) {
        return unit.damage.isActionKilled() && &unit != owner && (unit.isGadget() || isFriend(unit));
    });
}

Units Selection::revivableFriends(bool withOwner) const
{
    const auto holds = [&](auto& unit) {
        return unit.damage.isActionKilled() && (withOwner || &unit != owner) && !unit.isGadget() &&
               isFriend(unit) && !hasNotRevivalState(unit);
    };
    return all(holds, search.limit);
}

Units Selection::around(const ZynBattleData* centre) const
{
    if (!centre) return {};
    Search there = search;
    there.from = there.to = centre->body().viewPosition();
    return mGetTargetList_SubData(battle, owner, area, there);
}

Units Selection::othersAround(const ZynBattleData* centre, bool withCentre) const
{
    Units found = around(centre);
    std::erase(found, owner);
    if (!withCentre) std::erase(found, centre);
    return found;
}

Units Selection::aroundHealthiest() const
{
    const ZynBattleData* centre = getHpHighBody(owner, search.from, area);
    BattleAttackAreaData circle = area;
    circle.areaType = kAreaType::Circle;
    return Selection{battle, owner, circle, search}.around(centre);
}

Units Selection::inShape() const
{
    Units found = mGetTargetList_SubData(battle, owner, area, search);
    if (found.empty()) return found;
    found = narrowed(std::move(found));
    order(found);
    return found;
}

Units Selection::narrowed(Units found) const
{
    const Point from = search.from;
    switch (area.areaType) {
    case kAreaType::Nearest:
    case kAreaType::NearestInCircle: return only(nearest(found, from));
    case kAreaType::NearestOther:
        std::erase_if(found, [&](auto* unit) { return unit == owner || unit->isDead(); });
        return only(nearest(found, from));
    case kAreaType::FarthestInCircle: return only(farthest(found, from));
    case kAreaType::Random: return drawnByLot(found, false);
    case kAreaType::RandomMarkedFirst: return drawnByLot(found, area.areaTypeH == 1);
    case kAreaType::MostHp: return only(healthiest(found, from));
    case kAreaType::LowestHpShare: return only(weakest(found, from, &ZynBattleData::mGetCurrentHpRate));
    case kAreaType::LowestHpShareLeft: return only(weakest(found, from, hpRateLeft));
    case kAreaType::LeastHp: return only(weakest(found, from, hpLeft));
    case kAreaType::MostAttack: return only(highest(found, &ZynBattleData::mGetAttack));
    case kAreaType::NearestToGadget: {
        const ZynBattleData* gadget = getMoveGadgetBattleData(battle);
        return only(gadget ? nearest(found, gadget->body().viewPosition()) : nullptr);
    }
    default: return found;
    }
}

/// These areas have their number of targets in the place of their width.
Units Selection::drawnByLot(Units found, bool markedFirst) const
{
    const auto wanted = toInteger<size_t>(area.areaTypeW);
    if (found.size() <= wanted) return found;
    shuffle(found);
    if (markedFirst)
        std::ranges::stable_partition(
            found, [](auto* unit) { return unit->isActiveState(kBattleState::DrawnFirst); });
    found.resize(wanted);
    return found;
}

void Selection::order(Units& found) const
{
    switch (area.sortType) {
    case kNearestFirst: sortNearest(found, search.from); break;
    case kTopFirst:
        std::ranges::stable_sort(found, std::greater(), [](auto* unit) { return unit->body().position().y; });
        break;
    case kChosenFirst:
        std::ranges::stable_partition(found, [&](auto* unit) { return unit == battle.action.skillTarget; });
        break;
    default: break;
    }
}

Units targetsOf(Battle& battle, ZynBattleData* origin, const CharacterSkillInfo& skill, Point point)
{
    const BattleSkillData& data = skill.data();
    Search search{.from = point, .limit = skill.getTargetLimit()};
    if (isOneOf(data.actionType, kTargetChoosingActions)) {
        if (data.targetSelectAttackAreas.empty()) return {};
        return mGetTargetList(battle, origin, data.targetSelectAttackAreas.front(), search);
    }
    if (isOneOf(data.actionType, {kActionType::Sacrifice, kActionType::SacrificeForVampire}))
        search.limit = 1;
    search.ignoreThrough = isOneOf(data.actionType, {kActionType::DeathRewind, kActionType::LastDeathRewind});
    return mGetTargetList(battle, origin, data.attackArea, search);
}

} // namespace

Units mGetTargetList(Battle& battle, ZynBattleData* origin, const BattleAttackAreaData& area,
                     const Search& search)
{
    Selection selection{battle, origin && origin->isOnField() ? origin : nullptr, area, search};
    selection.search.ignoreThrough |= mCheckBlockSkillStateHushfallActiveBody(battle);
    return selection.select();
}

Units mGetTargetList(Battle& battle, ZynBattleData* origin, const CharacterSkillInfo& skill, Point from)
{
    return mGetTargetList(battle, origin, skill.data().attackArea,
                          {.from = from, .limit = skill.getTargetLimit()});
}

int mGetAreaTargetNum(ZynBattleData& unit, const BattleAttackAreaData& area)
{
    if (!unit.isOnField()) return 0;
    return static_cast<int>(
        mGetTargetList(unit.battle(), &unit, area, {.from = unit.body().viewPosition()}).size());
}

ZynBattleData* mGetNearTargetAroundFromNearBody(const ZynBattleData* owner, Point point)
{
    return nearest(candidatesOf(owner, kLivingOpponents), point);
}

ZynBattleData* mGetFarTargetAroundFromNearBody(const ZynBattleData* owner, Point point)
{
    return farthest(candidatesOf(owner, kLivingOpponents), point);
}

ZynBattleData* getHpHighBody(const ZynBattleData* owner, Point point, const BattleAttackAreaData& area)
{
    return healthiest(candidatesOf(owner, area), point);
}

ZynBattleData* getHpLowBody(const ZynBattleData* owner, Point point, const BattleAttackAreaData& area)
{
    return weakest(candidatesOf(owner, area), point, hpLeft);
}

int mGetEnemyCoinFromTagetList(ZynBattleData& unit, kTargetCondition condition)
{
    return countCoins(unit, kOpponents, condition);
}

int mGetFriendCoinFromTagetList(ZynBattleData& unit)
{
    return countCoins(unit, kFriends, {});
}

int mGetFriendAndEnemyCoinFromTagetList(ZynBattleData& unit, kTargetCondition condition)
{
    return countCoins(unit, kBothSides, condition);
}

bool mCheckSkill_AreaTagetActionCount(Battle& battle, ZynBattleData* origin, Point point,
                                      const CharacterSkillInfo& skill)
{
    const BattleSkillData& data = skill.data();
    if (data.actionType != kActionType::TapLinkOnLongCount || data.noTarget) return true;
    return std::ranges::any_of(mGetTargetList(battle, origin, skill, point), [&](auto* unit) {
        return unit->skills.actionCount() >= data.actionTypeParam;
    });
}

void mSetSkillTarget(Battle& battle, ZynBattleData* origin, const CharacterSkillInfo& skill, Point point,
                     SkillEffectPhaseData& phase)
{
    for (ZynBattleData* target : targetsOf(battle, origin, skill, point))
        phase.mAddAttacked(*target);
}

void mSetSkillAddTarget(Battle& battle, ZynBattleData* origin, const CharacterSkillInfo& skill,
                        SkillEffectPhaseData& phase)
{
    for (const BattleAttackAreaData& area : skill.data().addAttackAreas) {
        for (ZynBattleData* parent : phase.mGetTargetList()) {
            const Search search{.from = parent->body().viewPosition(), .limit = skill.getTargetLimit()};
            for (ZynBattleData* child : mGetTargetList(battle, origin, area, search))
                phase.mAddChildAttacked(*child, *parent);
        }
    }
}

void mSetTargetState(const StateOrigin& origin, ZynBattleData* target)
{
    if (!origin.holder || !target) return;
    StateData* state = origin.holder->states.mGetActiveState(origin.state);
    if (!state || !state->definition().appliesAtOnce ||
        !origin.holder->states.source(origin.state, origin.serial))
        return;
    target->battle().queue.phase.mSetState(*target, *state);
    if (state->sources.size() == 1)
        origin.holder->states.mRemoveStateImmediately(origin.state);
    else
        std::erase_if(state->sources, [&](const auto& source) { return source.serial == origin.serial; });
}

void shuffle(Units& units)
{
    const int count = static_cast<int>(units.size());
    for (int i = 0; i < count - 1; ++i) {
        const int other = i + getRandom(0, count - 1 - i);
        std::swap(units[static_cast<size_t>(i)], units[static_cast<size_t>(other)]);
    }
}

} // namespace Zyn
