#pragma once

// The gadgets that skills place and send off.

#include "battle/field/Body.h"

namespace Zyn {

class Battle;
class CharacterSkillInfo;
struct SkillEffectPhaseStackData;

/// Places those of the running activation.
Units mSetSkillGadget(Battle& battle);
Units mSetSkillGadget(ZynBattleData& user, CharacterSkillInfo& skill, engine::Point point);
/// The same where the user stands.
void mCallBack_SetSkillGadget(ZynBattleData& user, CharacterSkillInfo& skill);
/// Sends off the gadgets of an id that can move, or only the unit's own. A skill may turn their course;
/// without a unit they stop.
void mMoveSkillGadgetId(Battle& battle, int gadgetId, const ZynBattleData* unit,
                        const CharacterSkillInfo* skill, bool onlyOwn);
/// Sends off again the gadgets that keep moving.
void mSetSkillGadgetContinueMove(Battle& battle);
/// What a played record does to gadgets.
void mCheckInterfereSkillGadget(Battle& battle, const SkillEffectPhaseStackData& record);
/// The unit's body goes to a place drawn by lot, and the skills fire that follow a teleport.
void callBack_RandomTeleportation(ZynBattleData& unit);
void callBack_RandomTeleportationWhenAttacked(ZynBattleData& unit);
/// The player has skipped a cut-in: a teleport that waits for its end happens now.
void callbackFunctionImmediately(Battle& battle);
void mRemoveCloneUnitMedal(ZynBattleData& unit, int clones);

} // namespace Zyn
