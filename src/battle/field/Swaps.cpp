#include "battle/field/Swaps.h"

#include "battle/Battle.h"
#include "battle/field/Field.h"
#include "battle/field/Teleports.h"
#include "battle/store/BattleRandom.h"
#include "battle/triggers/Trigger.h"
#include "battle/unit/StateQueries.h"
#include "battle/unit/UnitSkills.h"

namespace Zyn {
namespace {

Units swappable(const Battle& battle)
{
    Units units = battle.field.withoutWalls().list();
    std::erase_if(units, [](const ZynBattleData* unit) {
        return unit->isGadget() || unit->isNoFight() || isCheckNonDisplayStateField(*unit);
    });
    return units;
}

/// The gadgets that follow them come along.
void exchange(ZynBattleData& one, ZynBattleData& other, int frames)
{
    const std::vector<ChangeGadgetTraceParentData> moves = {{&one, other.body().position()},
                                                            {&other, one.body().position()}};
    mSidePositionChangeSkill(one, moves[0].position, frames, false);
    mSidePositionChangeSkill(other, moves[1].position, frames, false);
    sidePosiChangeGadgetTraceParent(one.battle(), moves, frames, false);
}

void fireAfterSwap(ZynBattleData& unit)
{
    constexpr float kShownSeconds = 1.95f;
    Trigger trigger(unit);
    for (const auto& skill : unit.skills.all())
        for (const auto& linked : skill->linked)
            if (linked->data().actionType == kActionType::AfterPlaceSwap && trigger.findsTarget(*linked))
                trigger.queue(*linked).minPhaseTime = kShownSeconds;
}

} // namespace

void swapWithAnybody(ZynBattleData& unit, int frames)
{
    Units others = swappable(unit.battle());
    std::erase(others, &unit);
    if (others.empty()) return;

    ZynBattleData& other = *others[static_cast<size_t>(getRandom(0, static_cast<int>(others.size()) - 1))];
    exchange(unit, other, frames);
    fireAfterSwap(unit);
}

bool swapSides(const ZynBattleData& user, int frames)
{
    Units friends, opponents;
    for (ZynBattleData* unit : swappable(user.battle()))
        (unit->getSide() == user.getSide() ? friends : opponents).push_back(unit);
    for (size_t i = 0; i < std::min(friends.size(), opponents.size()); ++i)
        exchange(*friends[i], *opponents[i], frames);
    return !friends.empty() && !opponents.empty();
}

void putBack(ZynBattleData& unit, int frames)
{
    mSidePositionChangeSkill(unit, unit.mSavedPosition, frames, true);
    sidePosiChangeGadgetTraceParent(unit.battle(), {{&unit, unit.mSavedPosition}}, frames, true);
}

} // namespace Zyn
