// What a record with a skill does. The steps stand in their order at the end; what it does to each target is
// in PlaySkill_targets.cpp.

#include "battle/play/PlaySkill.h"

#include "battle/Battle.h"
#include "battle/field/Areas.h"
#include "battle/field/Field.h"
#include "battle/field/FieldQueries.h"
#include "battle/field/Gadgets.h"
#include "battle/field/LineGadgets.h"
#include "battle/field/Placing.h"
#include "battle/field/SkillGadgets.h"
#include "battle/field/Swaps.h"
#include "battle/field/Targets.h"
#include "battle/field/Teleports.h"
#include "battle/kinds/KnownIds.h"
#include "battle/play/ContinuedMove.h"
#include "battle/play/HitEffect.h"
#include "battle/play/HitReactions.h"
#include "battle/play/SharedSkills.h"
#include "battle/play/SkillEffectPhaseData.h"
#include "battle/play/SkillQueue.h"
#include "battle/play/Smash.h"
#include "battle/triggers/Death.h"
#include "battle/unit/UnitArea.h"
#include "battle/unit/UnitMotion.h"
#include "battle/unit/UnitSkills.h"
#include "battle/unit/UnitStates.h"
#include "battle/unit/ZynBattleData.h"
#include "battle/view/Messages.h"
#include "battle/view/SkillOverlays.h"
#include "battle/view/Stage.h"
#include "battle/view/UnitView.h"
#include "engine/action/actions.h"

#include <algorithm>

using namespace engine;

namespace Zyn {
namespace {

// --- Counting

void countUse(const SkillRecord& record)
{
    // Use counts live in the attacker's UnitSkills, so a record without an attacker has nothing to
    // count on.
    if (!record.attackData) return;
    UnitSkills& skills = record.attackData->skills;
    skills.mIncrementRoundUsedSkillCount(*record.skillInfo);
    if (isOneOf(record.skillData().actionType,
                {kActionType::FieldGaugeAtMostLive, kActionType::FieldGaugeAtLeastLive,
                 kActionType::FieldGaugeAtMostLasting}))
        skills.DecMovementCountStartSkill(*record.skillInfo);
}

// Works on the targets the record arrived with. Those that findTargets looks up later go to the
// queue's phase and aren't noted here.
void noteHits(Battle& battle, const SkillRecord& record)
{
    std::vector<SkillHit>& known = battle.action.skillHits;
    for (const auto& target : record.targetInfoList) {
        const SkillHit hit{record.skillData().battleSkillId, target.data};
        // Walls and gadgets are left out, and an equal pair is entered once. If two records of
        // skill 7 hit the same unit, one entry remains; skill 8 hitting that unit adds a second.
        if (!target.data->isWall() && !target.data->isGadget() && !std::ranges::count(known, hit))
            known.push_back(hit);
    }
}

// --- A skill that makes others smash

/// Whether the last of them did.
bool letOthersSmash(Battle& battle, const SkillRecord& record)
{
    const BattleSkillData& data = record.skillData();
    Units smashers = mGetTargetList(battle, record.attackBody, data.attackArea, {.from = record.attackPos});
    // A contact skill between friends may find nobody when its area is searched from attackPos.
    // The unit last listed in the record, the one it touched, then stands in.
    if (smashers.empty() && !record.targetInfoList.empty() &&
        data.attackArea.areaType == kAreaType::Contact && data.actionType == kActionType::FriendContact)
        smashers.push_back(record.targetInfoList.back().data);

    bool smashed = false;
    for (ZynBattleData* unit : smashers) {
        // The user never smashes through its own skill, and a NoSmash area state exempts a unit.
        // Skipped units leave the result of the unit before them untouched.
        if (unit == record.attackData || unit->area.mGetActiveAreaState(kAreaState::NoSmash)) continue;
        unit->motion.mUpdateRadius();
        smashed = mSetSmash(*unit, false, false);
        if (smashed && unit->mAutoOperateDone) unit->mSmashedInLastAction = true;
    }
    return smashed;
}

void playAreaSmash(Battle& battle, const SkillRecord& record)
{
    using namespace TimeType;
    // The block check stands first, so a blocked user makes nobody smash and counts as not having
    // smashed.
    const bool smashed = !mCheckBlockSkillStateHushfall(record.attackData) && letOthersSmash(battle, record);
    // Only the three time types that count uses go on to settle a use; for the others the phase is
    // left alone.
    if (!isOneOf(record.skillData().timeType, {kUses, kUsesThisAction, kUsesDespiteGadgets})) return;
    if (smashed || record.skillData().noTarget)
        battle.queue.phase.mFinal(); // pays for the use before the smashes take its place
    else
        battle.queue.phase.setIsDecrementUseCount(false);
}

// --- Whom it meets

void registerHits(Playing& playing)
{
    const SkillRecord& record = playing.record;
    const BattleSkillData& data = record.skillData();
    const ZynBattleData* attacker = record.attackData;
    const bool answersWalls =
        isOneOf(data.actionType, {kActionType::WallContact, kActionType::WallContactWithUses});
    for (const auto& [target, hitter] : record.targetInfoList) {
        // A wall counts as a hit only for a skill that answers walls and an attacker in one of the
        // wall contact states. Each such wall in the list counts once, so two walls give two hits.
        if (answersWalls && target->isWall() && attacker &&
            attacker->states.hasAny({kBattleState::WallContactSkill, kBattleState::WallContactSkill2,
                                     kBattleState::WallContactSkillAlways}))
            countOneHit(playing);
        // Ordinary skills take over every target of the record. Skills that answer walls were set
        // off by the wall, so their targets must also lie within the attack area.
        if (!answersWalls || mCheckAttackArea(attacker, *target, data.attackArea, data.battleSkillId))
            playing.battle.queue.phase.mAddAttacked(*target, hitter);
    }
}

// Hands the linked skills to the battle's shared skills, which hold them without a parent skill.
// An inactive skill leaves nothing.
void leaveSkillsBehind(Battle& battle, const CharacterSkillInfo& skill)
{
    if (!skill.active || skill.data().effectType != kEffectType::LeaveSkills) return;
    for (const auto& linked : skill.linked)
        battle.shared.addNoParentSkill(linked->data());
}

void findTargets(Playing& playing)
{
    Battle& battle = playing.battle;
    const SkillRecord& record = playing.record;
    // With preset targets no search is made, and hitPosition keeps the value it came with.
    if (record.hasPresetTargets) return;
    // The attack position wins over the body's place. With neither origin, hitPosition stays as it
    // was.
    if (record.originAtTarget)
        playing.hitPosition = record.attackPos;
    else if (record.attackBody)
        playing.hitPosition = record.attackBody->body().viewPosition();

    // The field contact point replaces hitPosition for the main search only; hitPosition itself
    // isn't changed, and the search for additional targets takes no point.
    const Point point = record.useFieldContactPos ? record.fieldContactPos : playing.hitPosition;
    mSetSkillTarget(battle, record.attackBody, *record.skillInfo, point, battle.queue.phase);
    mSetSkillAddTarget(battle, record.attackBody, *record.skillInfo, battle.queue.phase);
}

// --- What is shown before it acts

void showName(Playing& playing)
{
    Battle& battle = playing.battle;
    const SkillRecord& record = playing.record;
    const BattleSkillData& data = record.skillData();
    ZynBattleData* user = record.attackData;
    // One name message for each user and skill is enough. Leaving here also skips the coin, so no
    // delay is added.
    if (battle.queue.mFindSkillNameMessage(user, data.battleSkillId)) return;
    // Without a valid attacker the name is shown at once, with a delay of 0. The lines below
    // dereference the user and therefore rely on validAttacker.
    if (!playing.validAttacker) return mSetSkillNameMessage(battle, user, *record.skillInfo, 0, false);

    // The player must always learn why an enemy acts twice.
    const bool enemyActsAgain = data.doubleAction && user->getSide() == kBattleSideId::Enemy;
    // The coin's running time becomes the new delay, so the name message below waits for it. An
    // enemy's second action turns the coin even when effects are switched off.
    if (data.rotCoinView && !user->view.showsPiece() && (playing.effectsAllowed || enemyActsAgain))
        playing.delay = user->view.runActionRotSkillCoin();
    if (!user->isGadget())
        mSetSkillNameMessage(battle, user, *record.skillInfo, playing.delay, enemyActsAgain);
}

// Needs a valid attacker, since attackData is dereferenced unchecked. It also needs findTargets to
// have run, because the popup reads the phase's target list. Cut-in and popup each take the delay
// so far and return the new one, so they play one after the other.
void showUser(Playing& playing)
{
    Battle& battle = playing.battle;
    const SkillRecord& record = playing.record;
    SkillEffectPhaseData& phase = battle.queue.phase;
    ZynBattleData& user = *record.attackData;

    battle.queue.mSetSkillEffectList(record.skillInfo, &user);
    if (playing.effectsAllowed && record.showBustup && record.skillData().bustupView)
        playing.delay = mSetSkillCommonCutin(record.skillInfo, user, playing.delay);
    if (playing.effectsAllowed && record.showPopup)
        playing.delay = mSetPopupEvent(user, phase.mGetTargetList(), playing.delay, false);
    if (record.attackUpEffect && isSmash(record))
        phase.mAddEndEffect(&playOnce(battle.stage.mainLayer(), "zyn_common_0001_up_atk_0001_root.ssd",
                                      {.at = user.position(), .z = kHitZ}));
}

void sendThrownFlying(Playing& playing)
{
    constexpr int kFlightFrames = 18;
    ZynBattleData& thrown = *playing.thrown->unit;
    const auto flyTo = [](Point goal) { return moveTo(seconds(kFlightFrames), goal); };
    // The delay is counted in frames and seconds() converts it, so the flight starts once the
    // name, cut-in and popup have had their time.
    const Ref<Action> flight = sequence({delay(seconds(playing.delay)), flyTo(playing.thrown->target)});

    if (const std::optional<Point> landing = playing.thrown->landing) {
        const Callback land = bind(&playing.battle, [&thrown] { mCallBackThrowEnd(thrown); });
        thrown.node().run(sequence({flight, flyTo(*landing), call(land)}));
        // Two legs of 18 frames make 36, so a delay of 10 becomes 46. Only a throw with a landing
        // point holds up what follows.
        playing.delay += 2 * kFlightFrames;
    } else if (thrown.isGadget()) {
        // A thrown gadget without a landing point gets its end handled now, not by a callback
        // after the flight.
        mCallBackThrowEnd_GadgetDestroy_CheckSkill(thrown);
        thrown.node().run(flight);
    }
}

// --- What it does to the field at once

void prepareTeleport(const Playing& playing)
{
    const SkillRecord& record = playing.record;
    if (!record.teleportWhenAttacked && record.skillData().effectType != kEffectType::RandomTeleport) return;
    // Being teleported when attacked takes precedence over the skill's own random teleport if both
    // apply.
    const auto teleport =
        record.teleportWhenAttacked ? callBack_RandomTeleportationWhenAttacked : callBack_RandomTeleportation;
    if (ZynBattleData* unit = record.attackBody)
        setupForTeleport(playing.battle, playing.delay, bind(&playing.battle, [=] { teleport(*unit); }));
}

/// Its body has been teleported; now it's seen there.
void arrive(ZynBattleData& unit, CharacterSkillInfo& skill)
{
    showAtBody(unit);
    if (skill.data().viewAttackArea) unit.view.mSetSkillAttackAreaEffect(skill);
    if (unit.battle().action.mActingSide == kBattleSideId::Own) mCheckAreaSkillContact(unit);
}

// The order matters for timing: teleport and swaps get the delay as it stands, and only then do
// the side swap and a Wait effect lengthen it for later steps.
void changeField(Playing& playing)
{
    constexpr int kSideSwapFrames = 20;
    const SkillRecord& record = playing.record;
    const BattleSkillData& data = record.skillData();
    const kEffectType effect = data.effectType;
    ZynBattleData* user = record.attackData;

    if (user && effect == kEffectType::Return) user->view.setSpecialRepopEffect(effect, 1, 1);
    // The trail is made fully opaque here; arrangeEnd registers the callback that removes it
    // again.
    if (user && data.actionType == kActionType::ActionEndPainted)
        playing.battle.stage.trail.layer().setOpacity(255);
    prepareTeleport(playing);
    if (record.attackBody && effect == kEffectType::SwapPlaces)
        swapWithAnybody(*record.attackBody, playing.delay);
    if (user && record.teleport) arrive(*user, *record.skillInfo);
    if (user && effect == kEffectType::SwapSides && swapSides(*user, playing.delay))
        playing.delay += kSideSwapFrames;
    if (effect == kEffectType::Wait) {
        // A skill that is used a hundred times in an action would hold it up for half an hour.
        const int longest = kLongestWait / playing.battle.queue.usesInAction(record);
        playing.delay += std::clamp(toInteger<int>(data.damageRate), 0, longest);
    }
}

// Must follow every step that lengthens the delay before the targets are dealt with, since the
// phase receives its value here. What showAttack adds later doesn't reach these two times.
void beginToWait(const Playing& playing)
{
    Battle& battle = playing.battle;
    const BattleSkillData& data = playing.record.skillData();
    battle.queue.phase.mSetWaitTime(seconds(playing.delay));
    battle.queue.phase.setEffectDelay(seconds(playing.delay));
    if (data.effectType == kEffectType::ChangeMusic) battle.stage.scenery.mSetBGMChange(data.damageCalcParam);
    if (!data.selfDestruction) return;
    battle.queue.phase.marks.selfDestruction = true;
    if (playing.record.attackData) battle.queue.mRemoveAttackStack(*playing.record.attackData);
}

// --- After the targets

void placeGadgets(Battle& battle, const BattleSkillData& data)
{
    // The mark is read in arrangeEnd, so this has to run first.
    if (KnownSkill::isOfFamily(data.battleSkillId, KnownSkill::kLineGadget))
        battle.queue.phase.marks.lineGadget = true;
    if (!data.gadgetData.empty()) {
        mSetSkillGadget(battle);
        mUpdateObjectPosAll(battle);
    }
    if (!data.changeGadgetData.empty()) {
        mChangeTargetGadget(battle);
        mUpdateObjectPosAll(battle);
    }
}

void showAttack(Playing& playing)
{
    Battle& battle = playing.battle;
    const SkillRecord& record = playing.record;
    battle.stage.mMoveMainLayer();
    playing.delay = mSetSkillAttackEffect(battle, record.contactPos, playing.delay);
    if (record.skillData().actionType != kActionType::GadgetContactOwnerActs)
        mSetOverlapEffect(battle, battle.comboCount(), playing.comboBefore, record.skillInfo, false, false);
}

void arrangeEnd(SkillEffectPhaseData& phase, const BattleSkillData& data)
{
    // These conditions are independent, so one skill can register several callbacks: one that
    // places gadgets and shuffles action counts registers two.
    if (!data.gadgetData.empty() || !data.changeGadgetData.empty())
        phase.mSetCallBackEnd(mCallBackSkillGadgetView);
    if (!data.changePiece.empty())
        phase.mSetCallBackEnd([](Battle&, auto& phase) { mChangeCharacterImageCallBack(phase); });
    if (phase.marks.lineGadget) phase.mSetCallBackEnd(mCallBack_LineGadget);
    if (data.shuffleActionCount) phase.mSetCallBackEnd(mCallBackSkillShuffleActionCount);
    if (data.actionType == kActionType::ActionEndPainted)
        phase.mSetCallBackEnd(
            [](Battle& battle, auto&) { battle.stage.trail.mRemoveMoveBackgroundEffect(); });
}

void arrangeImpact(const Playing& playing)
{
    constexpr float kPauseSeconds = 1 / 12.0f;
    SkillQueue& queue = playing.battle.queue;
    if (playing.hitMarks)
        for (const auto& target : playing.record.targetInfoList)
            showBigHitAtEnd(*target.data);
    queue.phase.mSetCallBackEnd(mCallBackCriticalEffectEnd);
    // A pause already set is kept only if it is positive and belongs to a smash prompt. Half a
    // second with a prompt stays; without one it becomes a twelfth of a second.
    if (queue.attackEnd.seconds <= 0 || !queue.attackEnd.smashPrompt) queue.attackEnd.seconds = kPauseSeconds;
}

} // namespace

// Returns Smashed when the user's own smash was popped, Done when an area smash was handled, and
// Runs when the phase has been filled. The steps share playing.delay, which each may lengthen for
// the next.
Played playSkill(Playing& playing)
{
    Battle& battle = playing.battle;
    const SkillRecord& record = playing.record;
    CharacterSkillInfo& skill = *record.skillInfo;
    const BattleSkillData& data = skill.data();

    // Uses and hits are counted before the early returns, so smashes count as well.
    countUse(record);
    noteHits(battle, record);
    // A smash with attackUpEffect isn't popped here; it runs through all the steps, and showUser
    // adds its effect.
    if (isSmash(record) && !record.attackUpEffect) {
        mPopSmash(*record.attackData, skill);
        return Played::Smashed;
    }
    if (skill.active && data.effectType == kEffectType::AreaSmash) {
        playAreaSmash(battle, record);
        return Played::Done;
    }

    registerHits(playing);
    leaveSkillsBehind(battle, skill);
    findTargets(playing);

    showName(playing);
    if (playing.validAttacker) {
        showRangeRing(battle, record);
        showUser(playing);
    }
    if (playing.thrown) sendThrownFlying(playing);
    showCharacterOverlay(battle, record);
    changeField(playing);
    beginToWait(playing);

    // Comes after the targets are registered and the wait is set, and before showAttack compares
    // the combo count with comboBefore.
    bookSkill(playing);
    placeGadgets(battle, data);
    showAttack(playing);
    arrangeEnd(battle.queue.phase, data);

    mSetStopMoveSkill(battle.queue.phase);
    continueMove(battle, record);
    if (data.tapLockOff) battle.move.tapUsed = false;
    arrangeImpact(playing);
    return Played::Runs;
}

} // namespace Zyn
