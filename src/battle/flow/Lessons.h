#pragma once

// Where the flow stops for a message of the tutorial. Those that answer say whether one is shown now.

#include "battle/store/TutorialMode.h"
#include "engine/base/geometry.h"

class ZynBattleData;

namespace Zyn {

class Battle;

/// Whether that lesson runs, and `message` was the last one shown.
bool isLessonAt(const Battle& battle, kTutorialMode lesson, int message);
/// The lesson of the command skill lets the player use only the supporter.
bool lessonAllows(const ZynBattleData& unit);

bool showsLessonAtTurnStart(Battle& battle, bool restarted);
/// The unit stands still in its flight, and the player has to tap.
bool lessonWaitsForSmash(const Battle& battle);
/// Stops the flying unit where a tap would hit, until the player has tapped.
bool lessonHoldsMove(Battle& battle);
bool showsLessonAfterMove(Battle& battle);
/// In the very first quest a wave that goes badly is begun again.
bool givesUpLesson(Battle& battle);
bool showsLessonAfterAction(Battle& battle, int combo);
/// `drop` is the place on the field where something is about to drop.
bool showsLessonAfterDrop(Battle& battle, engine::Point drop);
void continueLessonInWindow(Battle& battle);

} // namespace Zyn
