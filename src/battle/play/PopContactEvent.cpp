// Which record may play, and those that are dealt with at once. One that does play goes on in PlayRecord.cpp.

#include "battle/play/PopContactEvent.h"

#include "battle/Battle.h"
#include "battle/BattleLog.h"
#include "battle/field/Field.h"
#include "battle/field/FieldQueries.h"
#include "battle/field/Geometry.h"
#include "battle/field/Targets.h"
#include "battle/field/Teleports.h"
#include "battle/flow/Flow.h"
#include "battle/flow/Units.h"
#include "battle/input/SkillButton.h"
#include "battle/modes/QuestMode.h"
#include "battle/play/PlaySkill.h"
#include "battle/play/SkillEffectPhaseData.h"
#include "battle/play/SkillQueue.h"
#include "battle/store/PartyChoice.h"
#include "battle/triggers/Interrupt.h"
#include "battle/unit/SkillQueries.h"
#include "battle/unit/UnitDamage.h"
#include "battle/unit/UnitDeath.h"
#include "battle/view/Stage.h"

namespace Zyn {
namespace {

/// These still act when their user is beaten.
constexpr kActionType kActionsOfTheDead[] = {
    kActionType::Death,
    kActionType::SacrificeForVampire,
    kActionType::DeathLeavingGadget,
    kActionType::FinalDeath,
    kActionType::DeathRewind,
    kActionType::DeathAsGhost,
    kActionType::DeathAsUndead,
    kActionType::Sacrifice,
    kActionType::FinalDeathWithTarget,
    kActionType::LastDeathRewind,
    kActionType::DeathOfOwnUnit,
    kActionType::DeathBeforeRevival,
    kActionType::DeathOfFriendReviveOnce,
    kActionType::ReviveFriendOrFinalDeath,
};

// --- Gates

/// Time doesn't stand still for these.
bool isBeyondTime(const Battle& battle, const SkillRecord& record)
{
    if (!hasValidAttacker(battle, record)) return false;
    const BattleSkillData& data = record.skillData();
    return record.attackData->isGadgetOf(kCategory::Lens) ||
           (data.actionType == kActionType::SmashChain && data.actionTypeParamSub == 1 && isHealing(data));
}

bool isShieldedFromTime(const Battle& battle, const SkillRecord& record)
{
    return (hasValidAttacker(battle, record) &&
            record.attackData->isActiveState(kBattleState::ResistsTimeStop)) ||
           record.skillData().actionType == kActionType::TimeStopBegins;
}

bool passesStoppedTime(Battle& battle, const SkillRecord& record)
{
    const ZynBattleData* actor = battle.actor();
    if (!actor || isBeyondTime(battle, record)) return true;
    const bool byActor = record.attackBody == actor;
    const bool stands = mCheckBlockSkillStateHushfall(actor) && !isShieldedFromTime(battle, record);
    if ((stands || actor->isActiveState(kBattleState::TimeStopEndsAtDeath)) && byActor && record.attackData &&
        record.attackData->isDead())
        mRemoveWorldVornEffect(*record.attackData);
    if (!stands) return true;

    for (const auto& target : record.targetInfoList)
        if (!target.data->isDead()) battle.action.mDeathCandidates.push_back(target.data);
    const auto movesInIt = [](const ZynBattleData& unit) {
        return unit.isActiveState(kBattleState::ActsInTimeStop);
    };
    return byActor || !record.attackData || movesInIt(*record.attackData) || record.anyTarget(movesInIt);
}

/// Why nothing at all may come of the record, or null.
const char* barOf(Battle& battle, const SkillRecord& record)
{
    if (!record.isSkillEnd && !mCheckEnableSkill(battle, record)) return "barred";
    if (!passesStoppedTime(battle, record)) return "time-stands";
    if (record.skillInfo && isSealedAbility(record.attackData, *record.skillInfo)) return "sealed";
    if (battle.isAiming() && !mCheckOperateSkill(battle, record)) return "aiming";
    return nullptr;
}

/// False when an opponent stops the smash.
bool beginSmash(Battle& battle, const SkillRecord& record)
{
    ZynBattleData& smasher = *record.attackData;
    if (mCheckSmashInterrupt(smasher)) return false;
    if (!hasValidAttacker(battle, record)) return true;
    smasher.mSmashSkillMark = true;
    if (record.attackBody == battle.actor()) smasher.setSmashActionFlag_ThisAction(true);
    return true;
}

/// Why its user can't carry the record out, or null.
const char* hindranceOf(Battle& battle, const SkillRecord& record)
{
    if (hasValidAttacker(battle, record) && record.attackData->isDead() &&
        !isOneOf(record.skillData().actionType, kActionsOfTheDead))
        return "beaten";
    if (!record.skillInfo || !record.attackData || !record.attackBody) return nullptr;
    if (isSmash(record) && !record.attackUpEffect && !beginSmash(battle, record)) return "interrupted";
    if (!mCheckSkill_AreaTagetActionCount(battle, record.attackBody, record.attackData->body().viewPosition(),
                                          *record.skillInfo))
        return "no-target";
    return nullptr;
}

// --- Records that are dealt with at once

void showSkillEnd(Battle& battle, const SkillRecord& record)
{
    SkillEffectPhaseData& phase = battle.queue.phase;
    battle.stage.mMoveMainLayer({kFieldCenter.x, kFieldBottom});
    phase.mInit({.chosenPoint = battle.action.skillPoint});
    phase.marks.skillEnd = true;
    battle.field.unitChanges.mReleaseByWaitDataKey(record.skillInfo);
    for (const auto& target : record.targetInfoList)
        phase.mAddAttacked(*target.data);
    for (ZynBattleData* released : record.bodyList)
        phase.mAddCostData(*released, nullptr, false, false);
    if (record.attackData && record.skillInfo) mAddSkillEndEffect(*record.attackData, *record.skillInfo);
}

bool callsTheReserve(const SkillRecord& record)
{
    return record.attackBody && isOneOf(record.skillData().effectType,
                                        {kEffectType::SwapWithReserve, kEffectType::SwapWithChosenReserve});
}

/// The actor, or in an enemy's action the skill's user: only own units have a reserve.
ZynBattleData* whoLeaves(const Battle& battle, const SkillRecord& record)
{
    ZynBattleData* actor = battle.actor();
    if (!actor || actor->mSide == kBattleSideId::Own) return actor;
    ZynBattleData* user = record.attackData;
    const bool may = user && user->mSide == kBattleSideId::Own && user->isOnField() && isOrdinary(*user);
    return may ? user : nullptr;
}

void swapWithReserve(Battle& battle, const SkillRecord& record)
{
    ZynBattleData* leaver = whoLeaves(battle, record);
    if (!leaver ||
        !gGetFreePartyMemberData(listUpUnitInBattle(battle, kBattleSideId::Own), Reserve::Everybody))
        return;
    if (leaver->isActiveState(kBattleState::Indestructible)) return leaver->damage.setSelfDestroy();

    const BattleSkillData& data = record.skillData();
    battle.mode.doubleStandbyCardId =
        data.effectType == kEffectType::SwapWithChosenReserve ? data.damageCalcParam : -1;
    standbyProcess(battle, *leaver);
    BattleUnitData* member = record.attackData ? record.attackData->mUnitData : nullptr;
    if (member && data.actionType == kActionType::ActionEndFirstWithReserve) ++member->firstActionSwaps;
    if (member && data.actionType == kActionType::ActionEndFromPlaceWithReserve) ++member->lateActionSwaps;
}

/// The flow waits for the player's touch, and plays the skill then.
void openChoice(Battle& battle, const SkillRecord& record, const Units& candidates, kStep step)
{
    battle.action.mTargetSelect = {.user = record.attackData,
                                   .userBody = record.attackBody,
                                   .skill = record.skillInfo,
                                   .candidates = candidates};
    const EffectParam places{.attacker = record.attackData,
                             .attackPos = record.attackPos,
                             .targetPos = record.targetPos,
                             .contactPos = record.contactPos};
    for (const BattleSSData& effect : record.skillData().targetSelectSpriteStudios) {
        int frame = 0;
        battle.action.mTargetSelectEffects.emplace_back(
            &gCreateEffect(battle, effect, places, frame, battle.stage.mainLayer()));
    }
    battle.flow.changeStep(step);
}

/// False when nothing has come of it.
bool play(Battle& battle, SkillRecord record)
{
    const auto drop = [&](const char* reason) {
        battle.log.note("drop", record.attackData, record.skillData().battleSkillId, reason);
        return false;
    };
    if (const char* bar = barOf(battle, record)) return drop(bar);
    if (record.isSkillEnd) {
        showSkillEnd(battle, record);
        return true;
    }
    if (const char* hindrance = hindranceOf(battle, record)) return drop(hindrance);
    if (callsTheReserve(record)) {
        swapWithReserve(battle, record);
        return false;
    }

    const BattleSkillData& data = record.skillData();
    const bool playerChooses = record.attackData && record.attackData->getSide() == kBattleSideId::Own;
    if (isOneOf(data.actionType, kTargetChoosingActions)) {
        Units candidates =
            mGetTargetList(battle, record.attackBody, data.attackArea, {.from = record.attackPos});
        // No finger can choose a wall.
        std::erase_if(candidates, [](const ZynBattleData* target) { return target->isWall(); });
        if (candidates.empty()) return drop("no-target");
        if (playerChooses) {
            openChoice(battle, record, candidates,
                       data.actionType == kActionType::MoveStartChooseUnit ? kStepSkillTarget
                                                                           : kStepLongTouchTarget);
            return true;
        }
        sortNearest(candidates, record.attackPos);
        record.mAddAttackedInfo(*candidates.front());
        record.targetPos = candidates.front()->body().viewPosition();
    }
    if (playerChooses && data.actionType == kActionType::TapCommandChoosePlace) {
        openChoice(battle, record, {}, kStepSkillPoint);
        return true;
    }
    return playRecord(battle, std::move(record));
}

// --- Gadgets

void followItsFlight(ZynBattleData& gadget)
{
    const BattleGadgetData* data = gadget.getGadgetData();
    if (!data || !data->moveTakeoverFlag) return;
    const b2Vec2 velocity = gadget.body().velocity();
    if (!gadget.body().isMoving())
        gadget.mDeadFlag |= data->moveStopDeleteFlag;
    else if (data->moveLinkSpriteRotFlag)
        gadget.node().setRotation(90 - std::atan2(velocity.y, velocity.x) * kDegreesPerRadian);
}

} // namespace

bool PopContactEvent(Battle& battle)
{
    if (battle.field.isStepping() || battle.queue.phase.isEnding()) return false;
    while (std::optional<SkillRecord> record = battle.queue.take())
        if (play(battle, std::move(*record))) return true;
    return false;
}

bool mCheckEnableSkill(const Battle& battle, const SkillRecord& record)
{
    const ZynBattleData* soloist = battle.field.withoutWalls().find([](const ZynBattleData& unit) {
        return !unit.isGadget() && unit.isActiveState(kBattleState::HoldsTheField);
    });
    if (!soloist) return true;
    const BattleSkillData& data = record.skillData();
    return soloist == record.attackData && !(data.movementType != kMovementType{} && data.doubleAction);
}

void takeGadgetAway(ZynBattleData& gadget)
{
    Battle& battle = gadget.battle();
    battle.queue.mRemoveAttackStack(gadget);
    mRemoveTrace(gadget);
    battle.field.mRemoveMoveInfluence(gadget);
    battle.field.mRemoveContactData(gadget);
    deadProcess(gadget, 0, battle.wave.mDrops, battle.wave.mDropsExtra);
    battle.field.unitChanges.mEraseChangeListWithTargetBody(gadget);
}

void gadgetDeadProcess(Battle& battle)
{
    for (ZynBattleData& gadget : battle.field.gadgets()) {
        gadget.damage.processDamage();
        followItsFlight(gadget);
        if (gadget.mDeadFlag) takeGadgetAway(gadget);
    }
}

} // namespace Zyn
