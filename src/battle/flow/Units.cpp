#include "battle/flow/Units.h"

#include "battle/Battle.h"
#include "battle/damage/CalcDamage.h"
#include "battle/field/Field.h"
#include "battle/field/Geometry.h"
#include "battle/play/SkillPoints.h"
#include "battle/unit/UnitArea.h"
#include "battle/unit/UnitDamage.h"
#include "battle/unit/UnitLinks.h"
#include "battle/unit/UnitMotion.h"
#include "battle/unit/UnitSkills.h"
#include "battle/unit/UnitStates.h"
#include "battle/unit/ZynBattleData.h"
#include "battle/view/Stage.h"
#include "battle/view/UnitView.h"

#include <algorithm>

using namespace engine;

namespace Zyn {
namespace {

ZynBattleData* nearestOfSide(const ZynBattleData& seeker, kBattleSideId side, Point from, float within)
{
    ZynBattleData* nearest = nullptr;
    float least = 0;
    for (ZynBattleData& unit : seeker.battle().field.all()) {
        if (&unit == &seeker || side == kBattleSideId::None || unit.getSide() != side) continue;
        if (!isValidActiveCharacter(unit) || unit.isBeaten() || unit.motion.isBattleTargetThrough(seeker))
            continue;
        const float way = distance(unit.body().viewPosition(), from);
        if ((within != kAnyDistance && way > within) || (nearest && way >= least)) continue;
        nearest = &unit;
        least = way;
    }
    return nearest;
}

} // namespace

bool isValidActiveCharacter(const ZynBattleData& unit)
{
    return !unit.isGadget() && !unit.isNoFight() && !unit.mExclusion;
}

bool mCheckActiveUnit(const ZynBattleData* unit)
{
    return unit && unit == unit->battle().actor();
}

bool mIsLessFriendNum(kBattleSideId side, int ownCount, int enemyCount)
{
    return side == kBattleSideId::Own ? ownCount < enemyCount : enemyCount < ownCount;
}

bool isRunningActionUnit(Battle& battle)
{
    return battle.stage.mainLayer().child(Stage::kOpeningTag) ||
           battle.field.all().find([](const ZynBattleData& unit) { return unit.node().isRunning(); });
}

Units mGetOperatePlayerList(Battle& battle)
{
    Units units;
    for (ZynBattleData& unit : battle.field.all())
        if (gIsOperateBody(&unit)) units.push_back(&unit);
    return units;
}

std::vector<BattleUnitData*> listUpUnitInBattle(Battle& battle, kBattleSideId side)
{
    std::vector<BattleUnitData*> members;
    for (ZynBattleData& unit : battle.field.all())
        if (unit.mSide == side && !unit.isGadget() && !unit.isNoFight() && unit.mUnitData)
            members.push_back(unit.mUnitData);
    return members;
}

ZynBattleData* mGetUnit(Battle& battle, const QuestCardInfo* card)
{
    return battle.field.all().find(
        [&](const ZynBattleData& unit) { return unit.mUnitData && &unit.card() == card; });
}

Bosses sGetBossUnits(Battle& battle)
{
    Bosses bosses;
    for (ZynBattleData* enemy : battle.field.sEnemyUnitsOnField)
        if (enemy->mIsBoss && !bosses.second) (bosses.first ? bosses.second : bosses.first) = enemy;
    return bosses;
}

ZynBattleData* mGetNearTarget(const ZynBattleData& unit, Point from, float within)
{
    return nearestOfSide(unit, gGetOtherSide(unit.getSide()), from, within);
}

ZynBattleData* mGetNearFriendTarget(const ZynBattleData& unit, Point from, float within)
{
    return nearestOfSide(unit, unit.getSide(), from, within);
}

int mGetFieldUnitsCongenericCount(const ZynBattleData& unit)
{
    for (const auto& skill : unit.skills.all()) {
        if (!skill->active || skill->data().damageCalc != kDamageCalc::Fellows) continue;
        return static_cast<int>(
            std::ranges::count_if(unit.battle().field.sMyUnitsOnField, [&](const ZynBattleData* own) {
                return gCheckCharacterCategory(skill->data().damageCalcParam, own);
            }));
    }
    return 0;
}

int mGetEnemyUnitsActionCountTotal(Battle& battle)
{
    int total = 0;
    for (const ZynBattleData& unit : battle.field.all())
        if (unit.getSide() == kBattleSideId::Enemy && isValidActiveCharacter(unit))
            total += unit.skills.actionCount();
    return total;
}

void setActor(ZynBattleData& unit)
{
    Battle& battle = unit.battle();
    battle.action.mActiveBody = &unit;
    battle.action.mActiveStartPosition = unit.position();
    battle.action.mTrailPoints.clear();
    battle.stage.trail.points.clear();
    battle.stage.trail.radiusFactor = 0;
    unit.node().setZ(kActorZ);
}

void mUpdateStateIcon(Battle& battle)
{
    for (ZynBattleData& unit : battle.field.ordinary())
        unit.view.mUpdateStateIcon();
}

void mDecAllBodyState(Battle& battle, kCountType moment)
{
    for (ZynBattleData& unit : battle.field.ordinary())
        unit.states.mDecState(moment);
}

void mDecEnemySkillCountByFriendKill(const ZynBattleData& dead)
{
    if (dead.getSide() != kBattleSideId::Enemy) return;
    for (ZynBattleData& unit : dead.battle().field.ordinary())
        if (&unit != &dead && unit.getSide() == kBattleSideId::Enemy)
            unit.skills.mDecSkillCount(EnemyAiData::OtherAttack);
}

bool wearGadget(ZynBattleData& gadget)
{
    gadget.damage.dealDamage({.damage = 1}, {}, false);
    gadget.damage.processDamage(nullptr);
    if (gadget.isDead()) gadget.links.mDestroyChainObject();
    return gadget.isDead();
}

void saveSceneData(Battle& battle)
{
    for (ZynBattleData& unit : battle.field.all())
        unit.saveUnitDataParam();
    battle.points.atLaunch = battle.points.points();
    battle.points.overMaxAtLaunch = battle.points.overMax();
}

int sCorrectSkillGaugeByState(ZynBattleData& unit, int amount, bool ownOnly, bool withExtraStates)
{
    const bool reversed =
        unit.isActiveState(kBattleState::GaugeReversed) && unit.isActiveState(kBattleState::GaugeReversed2);
    if (unit.area.mGetActiveAreaState(kAreaState::NoGaugeGain) && !reversed) return 0;

    float rate = 1;
    for (kBattleState state :
         {kBattleState::GaugeGainDown, kBattleState::GaugeGainDown2, kBattleState::TimeStopGaugeGain})
        rate = gCalcCorrectedRateByState(unit.states.mGetActiveState(state), &unit, ownOnly, false, rate);
    if (withExtraStates)
        for (kBattleState state :
             {kBattleState::GaugeGainUp, kBattleState::GaugeGainUp2, kBattleState::GaugeGainUp3})
            rate = gCalcCorrectedRateByState(unit.states.mGetActiveState(state), &unit, ownOnly, false, rate);
    return amount <= 0 ? amount : toInteger<int>(static_cast<float>(amount) * rate);
}

} // namespace Zyn
