#include "battle/flow/Lessons.h"

#include "battle/Battle.h"
#include "battle/field/Field.h"
#include "battle/menus/Menus.h"
#include "battle/modes/Tutorial.h"
#include "battle/store/BattleGlobals.h"
#include "battle/unit/UnitMotion.h"
#include "battle/unit/UnitSkills.h"
#include "battle/unit/ZynBattleData.h"

#include <algorithm>

namespace Zyn {
namespace {

constexpr int kNoMessage = 0;
constexpr int kMostActions = 19;
constexpr float kTapReach = 100;

bool show(Battle& battle, int message)
{
    if (message != kNoMessage) battle.tutorial.mSetTutorialMessage(message);
    return message != kNoMessage;
}

int openingMessage()
{
    switch (globals().sTutorialMode) {
    case kTutorialFling: return 1;
    case kTutorialSmash: return 22;
    case kTutorialBoss: return 34;
    case kTutorialUnitDrop: return 52;
    case kTutorialItemDrop: return 63;
    case kTutorialSkill: return 68;
    case kTutorialBackAttack: return 82;
    default: return kNoMessage;
    }
}

auto enemiesInReach(const ZynBattleData& actor)
{
    return std::ranges::count_if(actor.battle().field.sEnemyUnitsOnField, [&](const ZynBattleData* enemy) {
        return distance(enemy->position(), actor.position()) <= kTapReach;
    });
}

/// Two of three. When a skill has beaten some already, the last two may stand too far apart for that.
bool reachesAGroup(const ZynBattleData& actor)
{
    const bool someFell = actor.battle().field.sEnemyUnitsOnField.size() < 3;
    return enemiesInReach(actor) >= (someFell ? 1 : 2);
}

bool showsFlingLesson(Battle& battle, int combo)
{
    Tutorial& tutorial = battle.tutorial;
    bool shown = false;
    if (combo >= 2 && !std::exchange(tutorial.comboPraised, true))
        shown = show(battle, 16);
    else if (tutorial.mTutorialMessageId == 14)
        shown = show(battle, combo == 0 ? 21 : 15);

    if (isOneOf(tutorial.mTutorialMessageId, {15, 17}) && battle.action.enemyDied) return show(battle, 18);
    return shown;
}

int messageAfterAction(const Battle& battle)
{
    const int last = battle.tutorial.mTutorialMessageId;
    const bool enemyDied = battle.action.enemyDied;
    switch (globals().sTutorialMode) {
    case kTutorialSmash: return last == 25 ? 33 : last == 26 ? 27 : kNoMessage;
    case kTutorialBoss:
        if (last == 45) return battle.tutorial.contactSkillFired ? 46 : 47;
        if (last == 42 && battle.turn.mActionNumber == 4) return enemyDied ? 49 : 48;
        return last == 50 && enemyDied ? 43 : kNoMessage;
    case kTutorialSkill:
        if (last == 76) return 77;
        return last == 78 ? 79 : kNoMessage;
    case kTutorialSoulChip: return last == kNoMessage ? 96 : kNoMessage;
    default: return kNoMessage;
    }
}

} // namespace

bool isLessonAt(const Battle& battle, kTutorialMode lesson, int message)
{
    return globals().sTutorialMode == lesson && battle.tutorial.mTutorialMessageId == message;
}

bool lessonAllows(const ZynBattleData& unit)
{
    if (globals().sTutorialMode != kTutorialSkill || unit.mIsSupporter) return true;
    // When the supporter has fallen or is held down, the player learns it with the others.
    return !unit.battle().field.all().find([](const ZynBattleData& other) {
        return other.mIsSupporter && !other.isDead() && other.motion.isOperate() &&
               other.skills.mIsActionContinuity();
    });
}

bool showsLessonAtTurnStart(Battle& battle, bool restarted)
{
    if (restarted) return battle.tutorial.mSetTutorialResetMessage();
    // While nobody can act, turns pass without an action.
    const bool isOpening = battle.turn.mActionNumber == 1 && battle.tutorial.mTutorialMessageId == kNoMessage;
    return isOpening && show(battle, openingMessage());
}

bool lessonWaitsForSmash(const Battle& battle)
{
    return !battle.move.tapUsed &&
           (isLessonAt(battle, kTutorialSmash, 26) || isLessonAt(battle, kTutorialSkill, 78));
}

bool lessonHoldsMove(Battle& battle)
{
    if (!globals().isTutorial() || battle.move.tapUsed) return false;
    if (lessonWaitsForSmash(battle)) return true;

    const ZynBattleData* actor = battle.actor();
    if (!actor || actor->getSide() != kBattleSideId::Own) return false;
    if (isLessonAt(battle, kTutorialSmash, 25))
        return battle.comboCount() > 3 && enemiesInReach(*actor) >= 1 && show(battle, 26);
    return isLessonAt(battle, kTutorialSkill, 76) && battle.comboCount() > 0 &&
           actor->skills.onStandbySkill() && reachesAGroup(*actor) && show(battle, 78);
}

bool showsLessonAfterMove(Battle& battle)
{
    const ZynBattleData* actor = battle.actor();
    return isLessonAt(battle, kTutorialBoss, 38) && actor && actor->getSide() == kBattleSideId::Enemy &&
           show(battle, 39);
}

bool givesUpLesson(Battle& battle)
{
    if (!isOfflineTutorial(globals().sTutorialMode)) return false;
    const bool inDanger = battle.field.all().find([](const ZynBattleData& unit) {
        return unit.getSide() == kBattleSideId::Own && unit.mGetCurrentHp() < unit.mGetMaxHp() / 3;
    });
    return (battle.turn.mActionNumber > kMostActions || inDanger) && show(battle, 88);
}

bool showsLessonAfterAction(Battle& battle, int combo)
{
    if (globals().sTutorialMode == kTutorialFling) return showsFlingLesson(battle, combo);
    return show(battle, messageAfterAction(battle));
}

bool showsLessonAfterDrop(Battle& battle, engine::Point drop)
{
    const int message = isLessonAt(battle, kTutorialUnitDrop, 58)   ? 59
                        : isLessonAt(battle, kTutorialItemDrop, 63) ? 64
                                                                    : kNoMessage;
    if (message != kNoMessage) battle.tutorial.mSetAfterDropMessagePosition(drop);
    return show(battle, message);
}

void continueLessonInWindow(Battle& battle)
{
    const engine::Node* window = battle.menus.infoWindow;
    if (isLessonAt(battle, kTutorialSoulChip, 96) && window && !window->isRunning()) show(battle, 97);
}

} // namespace Zyn
