#include "battle/field/Gadgets.h"

#include "battle/Battle.h"
#include "battle/damage/CalcDamage.h"
#include "battle/field/Field.h"
#include "battle/field/FieldQueries.h"
#include "battle/field/Geometry.h"
#include "battle/field/Ranges.h"
#include "battle/kinds/KnownIds.h"
#include "battle/kinds/Sets.h"
#include "battle/play/SkillEffectPhaseData.h"
#include "battle/play/SkillQueue.h"
#include "battle/unit/UnitDamage.h"
#include "battle/unit/UnitMotion.h"
#include "battle/unit/UnitStates.h"
#include "battle/unit/ZynBattleData.h"
#include "battle/view/UnitView.h"

using namespace engine;

namespace Zyn {
namespace {

template <class Test>
Units gadgetsThat(const Battle& battle, const Test& holds)
{
    Units found;
    for (ZynBattleData& gadget : battle.field.gadgets())
        if (gadget.getGadgetData() && holds(gadget)) found.push_back(&gadget);
    return found;
}

bool isOfAny(const ZynBattleData& gadget, const Categories& categories)
{
    return isOneOf(gadget.getGadgetData()->category, categories);
}

bool movesForOwner(const ZynBattleData& gadget)
{
    return gadget.getGadgetData()->moveTakeoverFlag;
}

Units livingGadgetsWith(const Battle& battle, kBattleSideId side, UnitAttribute::GadgetFlag flag)
{
    Units found = mGetFriendGadgetAll(battle, side);
    std::erase_if(found, [&](const ZynBattleData* gadget) { return !gadget->states.mGetAttribute()[flag]; });
    return found;
}

bool belongsTo(const ZynBattleData& gadget, const ZynBattleData* owner)
{
    return !owner || gadget.mGadgetOwner == owner;
}

const DungeonData::CardInfo* cardOf(const ZynBattleData* unit)
{
    return unit && unit->mUnitData ? &unit->card() : nullptr;
}

void breakAtOnce(const Units& gadgets)
{
    for (ZynBattleData* gadget : gadgets) {
        gadget->damage.dealDamage(
            {.damage = gadget->mGetCurrentHp(), .spHitType = kBattleSPHitType::GadgetBreak}, {}, false);
        gadget->damage.processDamage();
    }
}

} // namespace

// --- Sorts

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

// --- Lists and counts

int gadgetsToSpare(const Battle& battle)
{
    constexpr int kMost = 100;
    return std::max(kMost - static_cast<int>(battle.field.gadgets().list().size()), 0);
}

Units mGetGadgetAll(const Battle& battle, const Categories& excluded, bool skipUnbreakable)
{
    const bool onlyBreakable = skipUnbreakable && !excluded.empty();
    return gadgetsThat(battle, [&](const ZynBattleData& gadget) {
        return !gadget.mExclusion && isItem(gadget) && !isOfAny(gadget, excluded) &&
               !(onlyBreakable && isUnbreakable(gadget));
    });
}

Units mGetLivingGadgetAll(const Battle& battle, const Categories& excluded, bool skipUnbreakable)
{
    Units found = mGetGadgetAll(battle, excluded, skipUnbreakable);
    std::erase_if(found, std::mem_fn(&ZynBattleData::isDead));
    return found;
}

Units countedGadgets(const Battle& battle, bool onlyBreakable)
{
    return mGetLivingGadgetAll(battle, {std::begin(kUncountedGadgets), std::end(kUncountedGadgets)},
                               onlyBreakable);
}

Units mGetGadgetTotalNum_Circle(const ZynBattleData& unit, float radius, const Categories& excluded)
{
    Units found = mGetGadgetAll(unit.battle(), excluded);
    std::erase_if(found, [&](const ZynBattleData* gadget) {
        return !mOnSkillRange(unit.body(), gadget->body(), radius);
    });
    return found;
}

Units mGetFriendBattleUnitList(const ZynBattleData* unit)
{
    if (!unit) return {};
    Units friends = unit->battle().field.ordinary().list();
    std::erase_if(friends, [&](const ZynBattleData* other) {
        return other == unit || other->isNoFight() || other->getSide() != unit->getSide() ||
               other->motion.isBattleTargetThrough(*unit);
    });
    return friends;
}

Units mGetFriendGadgetAll(const Battle& battle, kBattleSideId side, const Categories& excluded)
{
    return gadgetsThat(battle, [&](const ZynBattleData& gadget) {
        return !gadget.isDead() && !gadget.mExclusion && gadget.getSide() == side &&
               !isOfAny(gadget, excluded);
    });
}

Units mGetFriendGadget_SoapBall(const Battle& battle, kBattleSideId side)
{
    return livingGadgetsWith(battle, side, UnitAttribute::SoapBall);
}

Units mGetFriendGadget_LensSoapBall(const Battle& battle, kBattleSideId side)
{
    return livingGadgetsWith(battle, side, UnitAttribute::Bubble);
}

std::vector<SkillGadgetList_Nearest> mGetGadget_Nearest(const Battle& battle, float radius,
                                                        const Categories& excluded)
{
    std::vector<SkillGadgetList_Nearest> lists;
    for (ZynBattleData* target : battle.queue.phase.mGetParentTargetList())
        lists.push_back({.target = target});

    for (ZynBattleData* gadget : mGetGadgetAll(battle, excluded)) {
        if (isUnbreakable(*gadget) || gadget->states.mGetAttribute()[UnitAttribute::Decoy] ||
            isOfAny(*gadget, {kCategory::Obstacle, kCategory::Post}))
            continue;
        const auto distance = [&](const SkillGadgetList_Nearest& list) {
            return gGetSimpleDistance(list.target->body().viewPosition(), gadget->body().viewPosition());
        };
        SkillGadgetList_Nearest* nearest = nullptr;
        for (SkillGadgetList_Nearest& list : lists)
            if (mOnSkillRange(list.target->body(), gadget->body(), radius) &&
                (!nearest || distance(list) < distance(*nearest)))
                nearest = &list;
        if (nearest) nearest->gadgets.push_back(gadget);
    }
    return lists;
}

int mGetItemCountWithoutNotBreak(const Battle& battle)
{
    return static_cast<int>(gadgetsThat(battle, isBreakableItem).size());
}

int mGetItemCountWithoutIronBallAndCloneSelf(const Battle& battle)
{
    return static_cast<int>(countedGadgets(battle).size());
}

// --- The gadget that moves for the player

ZynBattleData* getMoveGadgetBattleData(const Battle& battle)
{
    return battle.field.gadgets().find([](const ZynBattleData& gadget) {
        return gadget.getGadgetData() && gadget.mSide == kBattleSideId::Own && movesForOwner(gadget) &&
               !isOfAny(gadget, {kCategory::LaunchedCopy, kCategory::IronBall2});
    });
}

float getChangeAroundLength_MoveRate(const ZynBattleData& gadget, const BattleAttackAreaData& area)
{
    if (area.areaType != kAreaType::AroundGadgetByMove) return 0;
    const float least = area.areaTypeW, most = area.areaTypeH;
    const float left =
        gGetRateValue(true, gadget.battle().move.mMoveFrame, gadget.motion.getMovableTick_MoveGadget());
    const float reach = least + (most - least) * left / 100;
    return reach > most ? most : std::max(reach, least);
}

float getChangeAroundLength_SelectTergetPosToTargetPos(const Battle& battle, Point point,
                                                       const BattleAttackAreaData& area)
{
    const ZynBattleData* chosen = battle.action.skillTarget;
    if (area.areaType != kAreaType::AroundGadgetByDistance || !chosen) return 0;
    return std::max(area.areaTypeW,
                    area.areaTypeH - gGetSimpleDistance(chosen->body().viewPosition(), point) * area.offsetX);
}

std::optional<GadgetReach> getMoveGadgetPosAndAroundLength(const Battle& battle,
                                                           const BattleAttackAreaData& area)
{
    const ZynBattleData* gadget = getMoveGadgetBattleData(battle);
    if (!gadget) return std::nullopt;
    const Point place = gadget->position();
    switch (area.areaType) {
    case kAreaType::AroundGadgetByMove:
        return GadgetReach{place, getChangeAroundLength_MoveRate(*gadget, area)};
    case kAreaType::AroundGadgetByDistance:
        return GadgetReach{place, getChangeAroundLength_SelectTergetPosToTargetPos(battle, place, area)};
    default: return std::nullopt;
    }
}

// --- Breaking, hiding, stopping

Units gadgetsWithId(const Battle& battle, int gadgetId, const ZynBattleData* owner)
{
    return gadgetsThat(battle, [&](const ZynBattleData& gadget) {
        return gadget.getGadgetData()->gadgetId == gadgetId && belongsTo(gadget, owner);
    });
}

void mDealSkillGadget(Battle& battle, kCategory category, const ZynBattleData* owner)
{
    breakAtOnce(gadgetsThat(battle, [&](const ZynBattleData& gadget) {
        return gadget.isGadgetOf(category) && belongsTo(gadget, owner);
    }));
}

void mDealSkillGadgetId(Battle& battle, int gadgetId, const ZynBattleData* owner)
{
    breakAtOnce(gadgetsWithId(battle, gadgetId, owner));
}

void mForceBreakGadget_Backspin(Battle& battle)
{
    mDealSkillGadgetId(battle, KnownGadget::kRewindMark, nullptr);
}

void mHideSkillGadgetId(Battle& battle, int gadgetId, const ZynBattleData* owner)
{
    for (ZynBattleData* gadget : gadgetsWithId(battle, gadgetId, owner)) {
        gadget->view.removeSkillAttackAreaEffect_Sub();
        gadget->node().setVisible(false);
        gadget->view.coin().setVisible(false);
    }
}

void mMoveStopSkillGadgetId(Battle& battle, int gadgetId, const ZynBattleData* owner)
{
    for (ZynBattleData* gadget : gadgetsWithId(battle, gadgetId, owner)) {
        gadget->mVelocityFlag = true;
        gadget->body().stop();
    }
}

void mCallBackSkillDestroyObjects(Battle& battle, SkillEffectPhaseData& phase)
{
    const ZynBattleData* attacker = phase.mGetAttackData();
    if (!attacker) return;
    for (ZynBattleData& gadget : battle.field.gadgets())
        if (!gadget.mExclusion && gadget.getSide() != attacker->getSide()) gadget.mDeadFlag = true;
}

// --- Moving

void mCheckGadgetMove(ZynBattleData& mover)
{
    Battle& battle = mover.battle();
    for (ZynBattleData& gadget : battle.field.gadgets()) {
        UnitMotion& motion = gadget.motion;
        if (!motion.fliesAlong()) continue;
        const bool driven = motion.setupActiveVelocity(
            battle.move.mActionFrame, motion.getMovableTick_MoveGadget(mover), gadget.body(), false, &mover);
        if (driven && gadget.body().isMoving()) motion.mLastVelocity = gadget.body().velocity();
    }
}

bool mCheckSkillGadgetContinueMove(const ZynBattleData& gadget)
{
    return gadget.getGadgetData() && !isOneOf(gadget.getGadgetData()->gadgetId, KnownGadget::kNeverMoveOn);
}

void mCheckGadgetDeathParent(Battle& battle)
{
    for (ZynBattleData* gadget : gadgetsThat(battle, movesForOwner)) {
        const ZynBattleData* creator = gadget->mGadgetOwner;
        if (!gadget->node().isVisible() && creator && creator->isDead()) gadget->mDeadFlag = true;
    }
}

void mSetGadgetCreaterMove(ZynBattleData* unit, const ZynBattleData& gadget)
{
    if (unit && gadget.isOnField()) unit->body().moveTo(gadget.body().position(), unit->body().angle());
}

// --- The next wave

void saveFieldGadgetData(Battle& battle)
{
    const auto stays = [&](const ZynBattleData& gadget) {
        return gadget.getGadgetData()->useNextRoundKind != 0 &&
               !battle.field.unitChanges.mIsRegisterChangeBody(gadget);
    };
    DungeonData& quest = DungeonData::sharedData();
    quest.clearFieldGadgetData();
    for (const ZynBattleData* gadget : gadgetsThat(battle, stays)) {
        const ZynBattleData* owner = gadget->mGadgetOwner;
        const ZynBattleData* followed = gadget->mGadgetParent;
        const GadgetSkillInfo chain = getGadgetSkillInfo(*gadget, owner);
        quest.addFieldGadgetData({.ownerCard = cardOf(owner),
                                  .followedCard = followed ? std::optional(cardOf(followed)) : std::nullopt,
                                  .gadget = gadget->getGadgetData(),
                                  .side = gadget->mSide,
                                  .hp = gadget->mGetCurrentHp(),
                                  .attack = gadget->mGetAttack(),
                                  .position = gadget->position(),
                                  .skillType = chain.slot,
                                  .skillIndex = chain.index,
                                  .noSkill = chain.none,
                                  .uniqueNumber = gadget->mUniqueNumber});
    }
}

} // namespace Zyn
