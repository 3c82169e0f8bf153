#pragma once

// What lies, stands or flies on the field beside the units.

#include "battle/field/Body.h"
#include "battle/kinds/Basics.h"
#include "battle/kinds/Category.h"
#include "game/core/master/BattleSkillData.h"

#include <optional>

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
/// What skills and states grow with: the living ones, but for weights and copies.
Units countedGadgets(const Battle& battle, bool onlyBreakable = false);
/// How many more may come. Too many would leave no room to move, and the physics no time.
int gadgetsToSpare(const Battle& battle);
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
/// The same with the gadget's place; none without such a gadget, and for other areas.
struct GadgetReach {
    engine::Point centre;
    float radius = 0;
};
std::optional<GadgetReach> getMoveGadgetPosAndAroundLength(const Battle& battle,
                                                           const BattleAttackAreaData& area);

// Find, break, hide or stop gadgets; with an owner, only its own.
Units gadgetsWithId(const Battle& battle, int gadgetId, const ZynBattleData* owner);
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
/// Whether it is sent off again when its owner is.
bool mCheckSkillGadgetContinueMove(const ZynBattleData& gadget);
/// A hidden one that moved for its owner dies with it.
void mCheckGadgetDeathParent(Battle& battle);
/// Puts the unit's body onto that of `gadget`.
void mSetGadgetCreaterMove(ZynBattleData* unit, const ZynBattleData& gadget);

/// From where a listed place of a skill's gadget is measured.
enum class kPosType : int32_t {
    Point = 0, ///< the skill's own
    Absolute = 1,
    Target = 2,
    FieldCentre = 3,
    BesideWall = 4,
    Behind = 5,
    ActivationPoint = 6,
    ChosenPoint = 7,
};
/// Who places a gadget, and around what.
struct GadgetPlacing {
    ZynBattleData& user;
    CharacterSkillInfo& skill;
    const BattleGadgetData& gadget;
    int64_t attack = 0;
    engine::Point point;
};
/// `target`, which may be a wall, can be null.
engine::Point mGetSkillGadgetPosition(const GadgetPlacing& placing, kPosType type,
                                      const BattleSkillGadget::PosData& listed, const ZynBattleData* target);
/// Makes the gadget at that point of the view, as a part of the running activation.
ZynBattleData& mSetSkillGadgetPosition(const GadgetPlacing& placing, engine::Point point);
int64_t gadgetAttack(const ZynBattleData* user, const BattleSkillGadget& entry);

/// Turns the targets of the running activation into gadgets.
Units mChangeTargetGadget(Battle& battle);
Units mChangeTargetGadget(ZynBattleData* attacker, CharacterSkillInfo& skill, const Units& targets);
void mReleaseChangeTargetGadget(Battle& battle, const CharacterSkillInfo& skill);
/// A side whose last units have all become gadgets that can't be broken could neither act nor be beaten, so
/// they come back.
void releaseLastUnits(Battle& battle);

/// A placed gadget stays hidden until its skill's animations have played.
void hideCostPayers(const SkillEffectPhaseData& phase);
/// Those of one skill; with null, all.
void mCreateSkillGadgetView(const SkillEffectPhaseData& phase, const CharacterSkillInfo* skill);
void mSetSkillGadgetEffect(const ZynBattleData& gadget);
void mCallBackSkillGadgetView(Battle& battle, SkillEffectPhaseData& phase);

/// Hands those that stay for the next wave to the quest.
void saveFieldGadgetData(Battle& battle);

} // namespace Zyn
