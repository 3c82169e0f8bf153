#pragma once

// What lies, stands or flies on the field beside the units.

#include "battle/field/Body.h"
#include "battle/kinds/Basics.h"
#include "battle/kinds/Category.h"

struct BattleAttackAreaData;

namespace Zyn {

class Battle;
class CharacterSkillInfo;
class SkillEffectPhaseData;

using Categories = std::vector<kCategory>;

/// The gadgets that belong to one target of the running activation.
struct SkillGadgetList_Nearest {
    ZynBattleData* target = nullptr;
    Units gadgets;
};

/// A gadget that lies on the field for itself: no aura, and no part of the field.
bool isItem(const ZynBattleData& unit);
bool isUnbreakable(const ZynBattleData& unit);
bool isBreakableItem(const ZynBattleData& unit);
/// The gadget that takes hits in a unit's place.
bool isStandIn(const ZynBattleData& unit);

/// Those that count as items, but for the excluded categories.
Units mGetGadgetAll(const Battle& battle, const Categories& excluded = {}, bool skipUnbreakable = false);
/// The same without the broken ones.
Units mGetLivingGadgetAll(const Battle& battle, const Categories& excluded = {},
                          bool skipUnbreakable = false);
Units mGetGadgetTotalNum_Circle(const ZynBattleData& unit, float radius, const Categories& excluded = {});
Units mGetFriendBattleUnitList(const ZynBattleData* unit);
Units mGetFriendGadgetAll(const Battle& battle, kBattleSideId side, const Categories& excluded = {});
Units mGetFriendGadget_SoapBall(const Battle& battle, kBattleSideId side);
Units mGetFriendGadget_LensSoapBall(const Battle& battle, kBattleSideId side);
std::vector<SkillGadgetList_Nearest> mGetGadget_Nearest(const Battle& battle, float radius,
                                                        const Categories& excluded = {});
int mGetItemCountWithoutNotBreak(const Battle& battle);
int mGetItemCountWithoutIronBallAndCloneSelf(const Battle& battle);

/// The gadget that moves for the player, or null.
ZynBattleData* getMoveGadgetBattleData(const Battle& battle);
/// How far the area around that gadget reaches: by the gadget's way, or by its distance from a point.
float getChangeAroundLength_MoveRate(const ZynBattleData& gadget, const BattleAttackAreaData& area);
float getChangeAroundLength_SelectTergetPosToTargetPos(const Battle& battle, engine::Point point,
                                                       const BattleAttackAreaData& area);

// Break, hide or stop gadgets; with an owner, only its own.
void mDealSkillGadget(Battle& battle, kCategory category, const ZynBattleData* owner);
void mDealSkillGadgetId(Battle& battle, int gadgetId, const ZynBattleData* owner);
/// Time is turned back: its marks break.
void mForceBreakGadget_Backspin(Battle& battle);
void mHideSkillGadgetId(Battle& battle, int gadgetId, const ZynBattleData* owner);
void mMoveStopSkillGadgetId(Battle& battle, int gadgetId, const ZynBattleData* owner);
/// Marks every gadget of the attacker's opponents as broken.
void mCallBackSkillDestroyObjects(Battle& battle, SkillEffectPhaseData& phase);

/// Drives the gadgets that move along with `mover`.
void mCheckGadgetMove(ZynBattleData& mover);
void mCheckGadgetDeathParent(Battle& battle);
/// Puts the unit's body onto that of `gadget`.
void mSetGadgetCreaterMove(ZynBattleData* unit, const ZynBattleData& gadget);

/// Turns the targets of the running activation into gadgets.
Units mChangeTargetGadget(Battle& battle);
Units mChangeTargetGadget(ZynBattleData* attacker, CharacterSkillInfo& skill, const Units& targets);
void mReleaseChangeTargetGadget(Battle& battle, const CharacterSkillInfo& skill);
/// Shows the gadgets that the activation has placed.
void mCallBackSkillGadgetView(Battle& battle, SkillEffectPhaseData& phase);

/// Hands those that stay for the next wave to the quest.
void saveFieldGadgetData(Battle& battle);

} // namespace Zyn
