#pragma once

// Skills that a tap on a flying unit sets off, the enemies' tap skills, and skills that ask for a further
// slide or tap.

#include "engine/base/geometry.h"

class ZynBattleData;

namespace Zyn {

class Battle;
class CharacterSkillInfo;

/// Uses the command skill; true when it was queued.
bool mSkillAction_MoveTap(ZynBattleData& unit, CharacterSkillInfo& skill);
/// The linked skills that count taps; true when one fired.
bool mSkillAction_MoveTapLinkSkill(ZynBattleData& unit, engine::Point tap);
/// The tap skills that states gave; true when one fired.
bool mSkillAction_MoveTapLinkSkill_NotCommandSkill(ZynBattleData& unit);
/// The enemies answer the player's tap during an enemy's move.
void mSetEnemyMoveTapSkill(Battle& battle);

enum class TapMoment { Moving = 0, Launch = 1, LastChance = 2 };
/// Lets the acting enemy use its tap skill, if this is the moment for it.
void mUseEnemyTapSkill(Battle& battle, TapMoment moment);

/// Whether the unit has a skill that turns its smash into a slide. With `fires` it is queued.
bool mCheckExtraOperateSlideSkill_Smash(ZynBattleData& unit, bool fires);
/// Waits for that slide, from `touch` on.
void mSetExtraOperateSkillStart(ZynBattleData& unit, engine::Point touch);
void mSetExtraOperateSkillEnd(Battle& battle);
/// Begins the next wait for a tap; true when one was due.
bool mCheckExtraOperateWaitTapSkillEvent(Battle& battle);
/// The tap came, or the time is over.
void mSetExtraOperateWaitTapSkillEnd(Battle& battle);

} // namespace Zyn
