// What a player sees of a battle at a glance.

#include "battle/BattleScene.h"

#include "battle/Battle.h"
#include "battle/field/Field.h"
#include "battle/flow/Flow.h"
#include "battle/flow/Lessons.h"
#include "battle/input/Aim.h"
#include "battle/input/SkillButton.h"
#include "battle/modes/QuestMode.h"
#include "battle/modes/Tutorial.h"
#include "battle/play/SkillEffectPhaseData.h"
#include "battle/play/SkillPoints.h"
#include "battle/play/SkillQueue.h"
#include "battle/store/BattleDeckData.h"
#include "battle/unit/UnitSkills.h"
#include "battle/unit/ZynBattleData.h"
#include "battle/view/Stage.h"
#include "game/ui/bar/HeaderData.h"

#include <cmath>

using namespace Zyn;

namespace {

using Facts = gorvanBase::Observable::Facts;

void tellPlace(Facts& facts, const std::string& name, engine::Point onScreen)
{
    facts[name + ".x"] = std::lround(onScreen.x);
    facts[name + ".y"] = std::lround(onScreen.y);
}

void tellUnit(Facts& facts, const std::string& name, ZynBattleData& unit)
{
    const Battle& battle = unit.battle();
    facts[name + ".hp"] = unit.mGetCurrentHp();
    tellPlace(facts, name, unit.position() + Stage::kRestPosition);
    if (unit.mSide == kBattleSideId::Enemy) facts[name + ".count"] = unit.skills.actionCount();
    if (unit.getSide() == kBattleSideId::Own) {
        facts[name + ".ready"] = battle.aim.mayLaunch(unit);
        facts[name + ".skill"] =
            battle.aim.mayLaunch(unit) && !unit.skills.onStandbySkill() && mIsMovementButtonSkill(unit);
    }
}

} // namespace

Facts BattleScene::facts() const
{
    Battle& battle = *battle_;
    const bool isQuiet = !battle.queue.phase.mIsActive() && !battle.stage.hasBlockingEffects();
    Facts facts = {
        {"wave", DungeonData::sharedData().getNowRoundNumber()},
        {"turn", battle.turn.mTurnNumber},
        {"action", battle.turn.mActionNumber},
        {"step", static_cast<int>(battle.flow.getStep())},
        {"at-rest", isQuiet && battle.flow.isIn({kStepWaitOperate, kStepOperate})},
        {"aims", battle.isAiming()},
        {"talks", battle.flow.isIn({kStepStartDialogue, kStepFinishDialogue, kStepTutorialMessage}) ||
                      lessonWaitsForTap(battle)},
        {"chooses", battle.flow.isIn({kStepLongTouchTarget, kStepSkillTarget, kStepSkillPoint})},
        {"lesson", numberOf(battle.tutorial.mTutorialMessageId)},
        {"combo", battle.comboCount()},
        {"skill-points", battle.points.points()},
        {"team", std::ssize(battle.field.sMyUnitsOnField)},
        {"enemies", std::ssize(battle.field.sEnemyUnitsOnField)},
        {"may-call", battle.mode.mNeedsCallButtonByQuestModeType()},
        {"won", battle.wave.mWaveWon},
        {"lost", battle.flow.loseMenuShown || battle.flow.isIn({kStepLoseMenu, kStepLoseWait})},
        {"diamonds", HeaderData::getData().getPoint()},
    };
    if (lessonPointsAtItem(battle))
        for (const ZynBattleData& item : battle.field.gadgets())
            tellPlace(facts, "goal", item.position() + Stage::kRestPosition);

    for (ZynBattleData& unit : battle.field.ordinary())
        if (unit.mUnitData) tellUnit(facts, nameOf(unit), unit);
    return facts;
}

std::string BattleScene::nameOf(const ZynBattleData& unit)
{
    if (unit.mGadgetData) return "gadget" + std::to_string(unit.mGadgetData->gadgetId);
    if (!unit.mUnitData) return "wall";
    const bool isEnemy = unit.mUnitData->enemy;
    const BattleDeckData& deck =
        isEnemy ? BattleDeckData::sharedEnemyDeck() : BattleDeckData::sharedUserDeck();
    return (isEnemy ? "enemy" : "own") + std::to_string(unit.mUnitData - deck.units.data() + 1);
}
