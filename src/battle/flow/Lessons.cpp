#include "battle/flow/Lessons.h"

#include "battle/Battle.h"
#include "battle/field/Field.h"
#include "battle/input/SkillButton.h"
#include "battle/menus/MenuButton.h"
#include "battle/menus/Menus.h"
#include "battle/modes/Tutorial.h"
#include "battle/store/BattleGlobals.h"
#include "battle/unit/UnitMotion.h"
#include "battle/unit/UnitSkills.h"
#include "battle/unit/ZynBattleData.h"

#include <algorithm>

namespace Zyn {
namespace {

using enum kTutorialMessageType;

constexpr int kMostActions = 19;
constexpr int kHitsBeforeSmash = 3;
constexpr float kTapReach = 100;

bool isAt(const Battle& battle, kTutorialMessageType message)
{
    return battle.tutorial.mTutorialMessageId == message;
}

bool show(Battle& battle, kTutorialMessageType message)
{
    if (message != None) battle.tutorial.mSetTutorialMessage(message);
    return message != None;
}

kTutorialMessageType openingMessage()
{
    switch (globals().sTutorialMode) {
    case kTutorialFling: return Welcome;
    case kTutorialSmash: return SmashGreeting;
    case kTutorialBoss: return BossEnters;
    case kTutorialUnitDrop: return UnitDropGreeting;
    case kTutorialItemDrop: return ItemDropGreeting;
    case kTutorialSkill: return SkillGreeting;
    case kTutorialBackAttack: return BackAttackGreeting;
    default: return None;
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
        shown = show(battle, FirstCombo);
    else if (tutorial.mTutorialMessageId == FlingNow)
        shown = show(battle, combo == 0 ? FlingMissed : FirstHit);

    if (isOneOf(tutorial.mTutorialMessageId, {FirstHit, ComboAddsDamage}) && battle.action.enemyDied)
        return show(battle, EnemyBeaten);
    return shown;
}

kTutorialMessageType messageAfterAction(const Battle& battle)
{
    const kTutorialMessageType last = battle.tutorial.mTutorialMessageId;
    const bool enemyDied = battle.action.enemyDied;
    switch (globals().sTutorialMode) {
    case kTutorialSmash: return last == HitOftenNow ? TooFewHits : last == TapToSmashNow ? SmashWorked : None;
    case kTutorialBoss:
        if (last == TouchItemNow) return battle.tutorial.contactSkillFired ? ItemTouched : ItemMissed;
        if (last == BeatTheWeakestNow && battle.turn.mActionNumber == 4)
            return enemyDied ? OneMore : OneMoreMissed;
        return last == UseOneMoreNow && enemyDied ? ItemFell : None;
    case kTutorialSkill:
        if (last == FlyWithSkillNow) return SkillMissed;
        return last == TapForSkillNow ? SkillWorked : None;
    case kTutorialSoulChip: return last == None ? TapHurtUnitNow : None;
    default: return None;
    }
}

} // namespace

bool lessonAllows(const ZynBattleData& unit)
{
    if (globals().sTutorialMode != kTutorialSkill || unit.mIsSupporter) return true;
    // When the supporter has fallen or is held down, the player learns it with the others.
    return !unit.battle().field.all().find([](const ZynBattleData& other) {
        return other.mIsSupporter && !other.isDead() && other.motion.isOperate() &&
               other.skills.mIsActionContinuity();
    });
}

bool lessonForbids(const Battle& battle, MenuButton button)
{
    switch (button) {
    case MenuButton::CancelSkill:
    case MenuButton::ShowStatus: return globals().sTutorialMode == kTutorialSkill;
    case MenuButton::AskToUseLifePoint: return isAt(battle, SoulChip);
    case MenuButton::DontHeal: return isAt(battle, ConfirmSoulChipNow);
    default: return false;
    }
}

bool lessonForbidsLaunch(ZynBattleData& unit)
{
    return globals().sTutorialMode == kTutorialSkill && unit.battle().turn.mTurnNumber == 1 &&
           !unit.skills.onStandbySkill() && mIsMovementButtonSkill(unit);
}

void explainForbiddenLaunch(Battle& battle)
{
    show(battle, SkillForgotten);
}

bool lessonForbidsSmash(const Battle& battle)
{
    return isAt(battle, HitOftenNow);
}

bool lessonForbidsSkill(const Battle& battle)
{
    return isAt(battle, FlyWithSkillNow) && battle.turn.mTurnNumber == 1;
}

bool lessonAsksForSmash(const Battle& battle)
{
    return isAt(battle, TapToSmashNow);
}

bool lessonAsksForSkill(const Battle& battle)
{
    return isAt(battle, TapForSkillNow);
}

bool lessonWaitsForTap(const Battle& battle)
{
    return !battle.move.tapUsed && (lessonAsksForSmash(battle) || lessonAsksForSkill(battle));
}

bool lessonPointsAtOrderBar(const Battle& battle)
{
    return isAt(battle, TapHurtUnitNow);
}

bool lessonPointsAtItem(const Battle& battle)
{
    return isAt(battle, TouchItemNow);
}

bool lessonPointsAtWindow(const Battle& battle)
{
    return isAt(battle, SoulChip) || isAt(battle, UseSoulChipNow);
}

bool lessonExplainsOneMore(const Battle& battle)
{
    return isAt(battle, BeatTheWeakestNow);
}

bool lessonPaysForHealing(const Battle& battle)
{
    return isAt(battle, ConfirmSoulChipNow) || globals().sTutorialMode == kTutorialSoulChipDone;
}

bool showsLessonOfRoundSkills(Battle& battle)
{
    return globals().sTutorialMode == kTutorialRoundSkill && show(battle, RoundSkills);
}

bool showsLessonAtTurnStart(Battle& battle, bool restarted)
{
    if (restarted) return battle.tutorial.mSetTutorialResetMessage();
    // While nobody can act, turns pass without an action.
    const bool isOpening = battle.turn.mActionNumber == 1 && battle.tutorial.mTutorialMessageId == None;
    return isOpening && show(battle, openingMessage());
}

void continueLessonAfterSwitchingOn(Battle& battle)
{
    if (isAt(battle, SwitchSkillOnNow) || isAt(battle, SkillForgotten)) show(battle, SkillText);
}

bool lessonHoldsMove(Battle& battle)
{
    if (!globals().isTutorial() || battle.move.tapUsed) return false;
    if (lessonWaitsForTap(battle)) return true;

    const ZynBattleData* actor = battle.actor();
    if (!actor || actor->getSide() != kBattleSideId::Own) return false;
    if (isAt(battle, HitOftenNow))
        return battle.comboCount() > kHitsBeforeSmash && enemiesInReach(*actor) >= 1 &&
               show(battle, TapToSmashNow);
    return isAt(battle, FlyWithSkillNow) && battle.comboCount() > 0 && actor->skills.onStandbySkill() &&
           reachesAGroup(*actor) && show(battle, TapForSkillNow);
}

bool showsLessonAfterMove(Battle& battle)
{
    const ZynBattleData* actor = battle.actor();
    return isAt(battle, EnemyTurnBegins) && actor && actor->getSide() == kBattleSideId::Enemy &&
           show(battle, EnemyHasStruck);
}

bool givesUpLesson(Battle& battle)
{
    if (!isOfflineTutorial(globals().sTutorialMode)) return false;
    const bool inDanger = battle.field.all().find([](const ZynBattleData& unit) {
        return unit.getSide() == kBattleSideId::Own && unit.mGetCurrentHp() < unit.mGetMaxHp() / 3;
    });
    return (battle.turn.mActionNumber > kMostActions || inDanger) && show(battle, WaveBeginsAgain);
}

bool showsLessonAfterAction(Battle& battle, int combo)
{
    if (globals().sTutorialMode == kTutorialFling) return showsFlingLesson(battle, combo);
    return show(battle, messageAfterAction(battle));
}

bool showsLessonAfterDrop(Battle& battle, engine::Point drop)
{
    const kTutorialMessageType message = isAt(battle, UseElementsNow)     ? UnitDropped
                                         : isAt(battle, ItemDropGreeting) ? ItemDropped
                                                                          : None;
    if (message != None) battle.tutorial.mSetAfterDropMessagePosition(drop);
    return show(battle, message);
}

void continueLessonInWindow(Battle& battle)
{
    const engine::Node* window = battle.menus.infoWindow;
    if (isAt(battle, TapHurtUnitNow) && window && !window->isRunning()) show(battle, SoulChip);
}

void continueLessonBeforeHealing(Battle& battle)
{
    if (isAt(battle, UseSoulChipNow)) show(battle, ConfirmSoulChipNow);
}

bool showsLessonAfterHealing(Battle& battle)
{
    return isAt(battle, ConfirmSoulChipNow) && show(battle, SoulChipWorked);
}

bool showsLessonAtWaveEnd(Battle& battle)
{
    switch (globals().sTutorialMode) {
    case kTutorialFling:
        return show(battle,
                    isAt(battle, FirstHit) || isAt(battle, ComboAddsDamage) ? EnemyBeaten : AllEnemiesBeaten);
    case kTutorialBoss: return show(battle, BossBeaten);
    default: return false;
    }
}

} // namespace Zyn
