#include "battle/unit/UnitDeath.h"

#include "battle/Battle.h"
#include "battle/field/Field.h"
#include "battle/field/Geometry.h"
#include "battle/kinds/KnownIds.h"
#include "battle/modes/Tutorial.h"
#include "battle/store/BattleGlobals.h"
#include "battle/store/MasterTables.h"
#include "battle/unit/UnitArea.h"
#include "battle/unit/UnitDamage.h"
#include "battle/unit/UnitLinks.h"
#include "battle/unit/UnitSetup.h"
#include "battle/unit/UnitSkills.h"
#include "battle/unit/UnitStates.h"
#include "battle/view/DropEffects.h"
#include "battle/view/Stage.h"
#include "battle/view/UnitView.h"

namespace Zyn {

namespace {

/// Some states on others last only while their source lives. Their power names the state that hangs on them.
void endDependentStates(UnitStates& states)
{
    const auto child = [&](kBattleState parent) {
        return kBattleState{toInteger<int32_t>(states.power(parent))};
    };

    for (kBattleState parent : {kBattleState::ShellBond, kBattleState::Bond, kBattleState::Bond2})
        if (states.isActiveState(parent)) states.mCheckParentDeleteState(parent, child(parent));
    if (states.mDamageReleaseFlag) states.mSetTanvelDamageReleaseState(false);
    for (kBattleState parent : states.ids())
        if (gGetBattleStateData(parent).actionKind == kActionKind::Death)
            states.mCheckParentAllDeleteState(parent, child(parent));
}

void letGo(ZynBattleData& unit)
{
    unit.skills.withdrawRunningSkills();
    unit.links.mDestroyChainObject();
    if (auto* bustup = unit.node().child<GXSSPlayerKemo>(UnitTag::kBustup)) bustup->mSetPosTraceNode(nullptr);
}

void showBreak(ZynBattleData& gadget, int delay)
{
    const BattleGadgetData* data = gadget.getGadgetData();
    if (data && !data->deathEffectName.empty())
        playOnce(gadget.battle().stage.mainLayer(), data->deathEffectName,
                 {.at = gadget.position(), .z = Stage::kEffectZ, .delay = delay});
}

void handOutDrops(ZynBattleData& unit, int delay, Drops& cards, Drops& items)
{
    for (const auto& drop : std::exchange(unit.damage.mDropList, {})) {
        delay = showDrop(unit.battle(), drop, unit.position(), delay);
        if (globals().isDeckBattle()) (drop.contentType == "Card" ? cards : items).push_back(drop);
    }
}

void leaveItem(const ZynBattleData& unit, int gadgetId, kBattleSideId side)
{
    if (const BattleGadgetData* data = gAddGadgetData(gadgetId))
        initGadget(unit.battle(), viewToPhysics(unit.position()), *data, side);
}

void leaveItems(ZynBattleData& unit)
{
    for (const auto& item : std::exchange(unit.damage.mDropItemList, {}))
        leaveItem(unit, item.itemId, kBattleSideId{item.sideId});

    Battle& battle = unit.battle();
    if (globals().sTutorialMode == kTutorialBoss && !unit.isGadget() &&
        battle.field.sEnemyUnitsOnField.size() == 2) {
        leaveItem(unit, KnownGadget::kFirstItem, kBattleSideId::Own);
        battle.tutorial.mSetBattleItemMessagePosition(unit.position());
    }
}

} // namespace

void leaveField(ZynBattleData& unit)
{
    Field& field = unit.battle().field;
    std::erase(field.sMyUnitsOnField, &unit);
    std::erase(field.sEnemyUnitsOnField, &unit);
    for (ZynBattleData& gadget : field.gadgets())
        if (gadget.mGadgetOwner == &unit) gadget.mGadgetOwner = nullptr;
    unit.view.leave();
    field.removeBody(unit);
}

void deadProcess(ZynBattleData& unit, int delay, Drops& cards, Drops& items)
{
    endDependentStates(unit.states);
    letGo(unit);
    if (unit.isGadget())
        showBreak(unit, delay);
    else
        handOutDrops(unit, unit.view.mSetDeathEffect(delay), cards, items);
    leaveItems(unit);

    Field& field = unit.battle().field;
    unit.area.deleteAreaSkill();
    for (ZynBattleData& other : field.all())
        other.states.forgetGiver(unit);
    leaveField(unit);
    field.sDeadList.push_back(&unit);
}

void standbyProcess(ZynBattleData& unit)
{
    letGo(unit);
    if (unit.mSide == kBattleSideId::Own) {
        Field& field = unit.battle().field;
        field.sMyUnitOnStandByOut = std::exchange(field.sMyUnitOnStandBy, &unit);
        unit.skills.resetStandBySkillUsed();
    }
    leaveField(unit);
}

} // namespace Zyn
