#pragma once

// What a lesson says when, and what it allows meanwhile. Only this file and `modes/Tutorial` know its
// messages; all other rules ask here. Whatever "shows" answers whether a message is shown now.

#include "engine/base/geometry.h"

class ZynBattleData;

namespace Zyn {

class Battle;
enum class MenuButton;

// --- What the player may do

/// The lesson of the command skill lets the player use only the supporter.
bool lessonAllows(const ZynBattleData& unit);
/// Only the button works that the lesson points at.
bool lessonForbids(const Battle& battle, MenuButton button);
/// In the lesson of the command skill nobody flies without it.
bool lessonForbidsLaunch(ZynBattleData& unit);
void explainForbiddenLaunch(Battle& battle);
/// A tap in flight does nothing until the lesson asks for it.
bool lessonForbidsSmash(const Battle& battle);
bool lessonForbidsSkill(const Battle& battle);
bool lessonAsksForSmash(const Battle& battle);
bool lessonAsksForSkill(const Battle& battle);
/// The unit stands still in its flight, and the player has to tap.
bool lessonWaitsForTap(const Battle& battle);

// --- What it points at

/// The player is to touch the hurt unit's face in the order bar.
bool lessonPointsAtOrderBar(const Battle& battle);
bool lessonPointsAtItem(const Battle& battle);
/// It speaks of the unit's window, which stays open meanwhile.
bool lessonPointsAtWindow(const Battle& battle);
/// The next enemy that falls earns one more action, which the lesson explains.
bool lessonExplainsOneMore(const Battle& battle);
/// The lesson's soul chips are free: the server hears nothing of them.
bool lessonPaysForHealing(const Battle& battle);

// --- What it says

bool showsLessonOfRoundSkills(Battle& battle);
bool showsLessonAtTurnStart(Battle& battle, bool restarted);
void continueLessonAfterSwitchingOn(Battle& battle);
/// Stops the flying unit where a tap would hit, until the player has tapped.
bool lessonHoldsMove(Battle& battle);
bool showsLessonAfterMove(Battle& battle);
/// In the very first quest a wave that goes badly is begun again.
bool givesUpLesson(Battle& battle);
bool showsLessonAfterAction(Battle& battle, int combo);
/// `drop` is the place on the field where something is about to drop.
bool showsLessonAfterDrop(Battle& battle, engine::Point drop);
void continueLessonInWindow(Battle& battle);
void continueLessonBeforeHealing(Battle& battle);
bool showsLessonAfterHealing(Battle& battle);
/// The last word of a won wave, whose tap leads on.
bool showsLessonAtWaveEnd(Battle& battle);

} // namespace Zyn
