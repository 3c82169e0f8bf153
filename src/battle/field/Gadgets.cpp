#include "battle/field/Gadgets.h"

#include "battle/NotYet.h"
#include "battle/kinds/KnownIds.h"
#include "battle/unit/ZynBattleData.h"

namespace Zyn {

bool isItem(const ZynBattleData& unit)
{
    constexpr kCategory kFixtures[] = {kCategory::Fixture,   kCategory::Fixture2,    kCategory::Attachment,
                                       kCategory::Deflector, kCategory::Attachment2, kCategory::Vanguard};
    return unit.getGadgetData() && !isOneOf(unit.getGadgetData()->category, kFixtures);
}

bool isUnbreakable(const ZynBattleData& unit)
{
    return unit.getGadgetData() && unit.getGadgetData()->notBreakFlag;
}

bool isBreakableItem(const ZynBattleData& unit)
{
    return isItem(unit) && !isUnbreakable(unit);
}

bool isStandIn(const ZynBattleData& unit)
{
    return unit.getGadgetData() && unit.getGadgetData()->gadgetId == KnownGadget::kNoTargetOfItemSkills;
}

Units mGetGadgetAll(const Battle& battle, const Categories& excluded, bool skipUnbreakable)
{
    return notYet<Units>({});
}

Units mGetLivingGadgetAll(const Battle& battle, const Categories& excluded, bool skipUnbreakable)
{
    return notYet<Units>({});
}

Units mGetGadgetTotalNum_Circle(const ZynBattleData& unit, float radius, const Categories& excluded)
{
    return notYet<Units>({});
}

Units mGetFriendBattleUnitList(const ZynBattleData* unit)
{
    return notYet<Units>({});
}

Units mGetFriendGadgetAll(const Battle& battle, kBattleSideId side, const Categories& excluded)
{
    return notYet<Units>({});
}

Units mGetFriendGadget_SoapBall(const Battle& battle, kBattleSideId side)
{
    return notYet<Units>({});
}

Units mGetFriendGadget_LensSoapBall(const Battle& battle, kBattleSideId side)
{
    return notYet<Units>({});
}

std::vector<SkillGadgetList_Nearest> mGetGadget_Nearest(const Battle& battle, float radius,
                                                        const Categories& excluded)
{
    return notYet<std::vector<SkillGadgetList_Nearest>>({});
}

int mGetItemCountWithoutNotBreak(const Battle& battle)
{
    return notYet<int>({});
}

int mGetItemCountWithoutIronBallAndCloneSelf(const Battle& battle)
{
    return notYet<int>({});
}

ZynBattleData* getMoveGadgetBattleData(const Battle& battle)
{
    return notYet<ZynBattleData*>({});
}

float getChangeAroundLength_MoveRate(const ZynBattleData& gadget, const BattleAttackAreaData& area)
{
    return notYet<float>({});
}

float getChangeAroundLength_SelectTergetPosToTargetPos(const Battle& battle, engine::Point point,
                                                       const BattleAttackAreaData& area)
{
    return notYet<float>({});
}

void mDealSkillGadget(Battle& battle, kCategory category, const ZynBattleData* owner)
{
    notYet();
}

void mDealSkillGadgetId(Battle& battle, int gadgetId, const ZynBattleData* owner)
{
    notYet();
}

void mHideSkillGadgetId(Battle& battle, int gadgetId, const ZynBattleData* owner)
{
    notYet();
}

void mMoveStopSkillGadgetId(Battle& battle, int gadgetId, const ZynBattleData* owner)
{
    notYet();
}

void mCallBackSkillDestroyObjects(Battle& battle, SkillEffectPhaseData& phase)
{
    notYet();
}

void mCheckGadgetMove(ZynBattleData& mover)
{
    notYet();
}

void mCheckGadgetDeathParent(Battle& battle)
{
    notYet();
}

void mSetGadgetCreaterMove(ZynBattleData* unit, const ZynBattleData& gadget)
{
    notYet();
}

Units mChangeTargetGadget(Battle& battle)
{
    return notYet<Units>({});
}

Units mChangeTargetGadget(ZynBattleData* attacker, CharacterSkillInfo& skill, const Units& targets)
{
    return notYet<Units>({});
}

void mReleaseChangeTargetGadget(Battle& battle, const CharacterSkillInfo& skill)
{
    notYet();
}

void mCallBackSkillGadgetView(Battle& battle, SkillEffectPhaseData& phase)
{
    notYet();
}

void saveFieldGadgetData(Battle& battle)
{
    notYet();
}

void mForceBreakGadget_Backspin(Battle& battle)
{
    mDealSkillGadgetId(battle, KnownGadget::kRewindMark, nullptr);
}

} // namespace Zyn
