#pragma once

#include "battle/field/Body.h"
#include "battle/kinds/Basics.h"
#include "game/core/master/BattleAttackAreaData.h"

namespace Zyn {

class Battle;

/// How an area is searched.
struct Search {
    engine::Point from{}; ///< where the area lies
    engine::Point to{};   ///< the far end, for the areas that have one
    /// Without, the shape doesn't count: all are found whom the area may hit.
    bool inRange = true;
    /// As an enemy plans its turn: it overlooks other units than a hit passes through.
    bool planning = false;
    bool ignoreThrough = false;
    int limit = -1; ///< for the areas that count their targets; 0 or less is none
    int32_t skillId = 0;
};

/// The side that the area sees in the unit: the one it fights for, or the one it was made for.
kBattleSideId sideFor(const BattleAttackAreaData& area, const ZynBattleData& unit);
/// Whether the area may hit the candidate at all: its kind, its side and the area's condition.
bool mCheckAttackArea(const ZynBattleData* attacker, const ZynBattleData& candidate,
                      const BattleAttackAreaData& area, int32_t skillId = 0);
/// Whether the candidate lies in the area's shape.
bool mCheckAttackAreaRange(engine::Point from, engine::Point to, const ZynBattleData* attacker,
                           const ZynBattleData& candidate, const BattleAttackAreaData& area);
/// Whether an area that only takes its own user may hit it.
bool checkSelfAttackArea(const ZynBattleData& unit, const BattleAttackAreaData& area, int32_t skillId);
/// Turns a slide area the way the finger slid.
void mFixSlideAttackAreaRot(const Battle& battle, BattleAttackAreaData& area);

/// All who pass both tests, newest first. Skills ask `mGetTargetList`, which knows the special areas too.
Units mGetTargetList_SubData(const Battle& battle, const ZynBattleData* attacker,
                             const BattleAttackAreaData& area, const Search& search);

/// Who may be the first link of a chain.
struct ChainStart {
    bool ignoreThrough = false;
    bool withGadgets = false;
    bool anyGadget = false; ///< also those that can't be broken
};
/// The opponent nearest to `point`, and all whom the area reaches from there, from one to the next.
Units mGetTargetList_ChainAroundFromNearBody(const ZynBattleData& source, engine::Point point,
                                             const BattleAttackAreaData& area, ChainStart start = {});

/// By the distance of their bodies from a point of the view. Among equals the later found comes first.
void sortNearest(Units& units, engine::Point point);
/// Among equals the order stays.
void sortFarthest(Units& units, engine::Point point);

/// The element to which an area's target type limits it; none when it names no element.
kElement elementOfTargets(const BattleAttackAreaData& area);

} // namespace Zyn
