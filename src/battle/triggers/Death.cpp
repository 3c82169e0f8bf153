// The chain that every dying unit goes through, and its end.

#include "battle/triggers/Death.h"

#include "battle/Battle.h"
#include "battle/BattleLog.h"
#include "battle/damage/CalcDamage.h"
#include "battle/field/Areas.h"
#include "battle/field/Field.h"
#include "battle/field/FieldQueries.h"
#include "battle/field/Gadgets.h"
#include "battle/field/Teleports.h"
#include "battle/flow/Order.h"
#include "battle/flow/TurnEnd.h"
#include "battle/flow/Units.h"
#include "battle/input/Aim.h"
#include "battle/input/SkillButton.h"
#include "battle/play/ContactRules.h"
#include "battle/play/PopContactEvent.h"
#include "battle/play/SharedSkills.h"
#include "battle/play/SkillEnd.h"
#include "battle/play/SkillPoints.h"
#include "battle/play/SkillQueue.h"
#include "battle/store/BattleGlobals.h"
#include "battle/triggers/Trigger.h"
#include "battle/unit/StateQueries.h"
#include "battle/unit/UnitDamage.h"
#include "battle/unit/UnitDeath.h"
#include "battle/unit/UnitSkills.h"
#include "battle/unit/UnitStates.h"
#include "battle/unit/ZynBattleData.h"
#include "battle/view/Effects.h"
#include "battle/view/Hud.h"
#include "battle/view/OrderBar.h"
#include "battle/view/UnitView.h"
#include "game/core/sound/SoundManager.h"

using namespace engine;

namespace Zyn {
namespace {

using enum kBattleSideId;

/// What the team gets for a loss of its own.
constexpr int kPointsForOwnDeath = 200;

constexpr std::initializer_list<kBattleState> kRevivalStates = {
    kBattleState::RevivesFirst, kBattleState::RevivesPossessed, kBattleState::ReviveOnce,
    kBattleState::ReviveOnce2,  kBattleState::ReviveOnce3,      kBattleState::RevivesLast};
constexpr kBattleState kDeathSkillStates[] = {kBattleState::DeathSkill, kBattleState::DeathSkill2,
                                              kBattleState::DeathSkill3, kBattleState::DeathSkill4,
                                              kBattleState::DeathSkill5};

bool isFinal(const ZynBattleData& unit)
{
    return unit.skills.deathMarks.mPendingNotRevivalSkill;
}

void makeFinal(ZynBattleData& unit)
{
    unit.skills.deathMarks.mPendingNotRevivalSkill = true;
}

bool isIndestructible(const ZynBattleData& unit)
{
    return unit.isActiveState(kBattleState::Indestructible);
}

/// Whether its uses are counted, and gone.
bool isUsedUp(const CharacterSkillInfo& skill)
{
    using namespace TimeType;
    return isOneOf<int>(skill.data().timeType, {kUses, kWhileLinked, kUsesDespiteGadgets}) &&
           skill.useCounter < 1;
}

bool canPay(const ZynBattleData& unit, const CharacterSkillInfo& skill)
{
    return unit.battle().points.points() >= costFor(unit, skill);
}

/// These bring a unit back by themselves; last words start all others.
constexpr std::initializer_list<kEffectType> kHealingRevivals = {kEffectType::SetHp, kEffectType::SetHp2};

/// Whether an own unit may start this skill with its last breath.
bool startsAtDeath(const ZynBattleData& unit, const CharacterSkillInfo& skill,
                   std::initializer_list<kActionType> kinds)
{
    const BattleSkillData& data = skill.data();
    return unit.getSide() == Own && skill.mCheckMovementCondition() &&
           data.movementType == kMovementType::OnTrigger && isOneOf(data.actionType, kinds) &&
           !isOneOf(data.effectType, kHealingRevivals) && canPay(unit, skill);
}

void showAgain(ZynBattleData& unit)
{
    unit.node().setVisible(true);
    unit.mDeathEffectPlaying = false;
    unit.view.setColor(0, kWhite);
}

/// Shows the rule the unit's running skills, or the leader skills, on behalf of the unit. Nothing is rolled.
bool askActive(ZynBattleData& unit, const Skills& skills,
               const std::function<bool(CharacterSkillInfo&)>& fires)
{
    Trigger trigger(unit);
    walk(trigger, skills, [&](Trigger&, CharacterSkillInfo& skill) {
        if (!skill.active) return Then::SkipLinked;
        if (fires(skill)) trigger.queue(skill);
        return Then::Linked;
    });
    return trigger.hasQueued();
}

/// The skills of the state's sources fire where the unit has fallen.
void mSetActionEndDeathStateSkill(ZynBattleData& dying, kBattleState id, bool needsTarget)
{
    const StateData* state = dying.states.mGetActiveState(id);
    if (!state) return;
    for (const StateData::Source& source : std::vector(state->sources)) {
        if (!source.skillData) continue;
        const Ref<CharacterSkillInfo> skill = fromSource(*source.skillData);
        Trigger trigger(source.giver ? *source.giver : dying);
        trigger.position = dying.position();
        if (needsTarget && (!trigger.findsTarget(*skill) || trigger.found.empty())) continue;

        SkillRecord& record = trigger.queue(*skill);
        record.originAtTarget = true;
        if (source.giver) record.triggerData = record.triggerBody = &dying;
    }
    dying.states.mDecState(kCountType::Use, id);
    dying.states.mDecState(kCountType::UseOneByOne, id);
}

// --- Turning time back

bool mSetActionEndDeathSkill_LS_Backspin(ZynBattleData& dying)
{
    Battle& battle = dying.battle();
    const ZynBattleData* actor = battle.actor();
    if (!actor || actor->getSide() == Own || dying.getSide() != Own ||
        battle.field.sMyUnitsOnField.size() != 1)
        return false;

    Trigger trigger(dying);
    for (const auto& leaderSkill : battle.shared.leaderSkills) {
        walk(trigger, {leaderSkill}, [&](Trigger&, CharacterSkillInfo& skill) {
            if (skill.useCounter == 0) return Then::SkipLinked;
            if (skill.data().actionType != kActionType::LastDeathRewind) return Then::Linked;
            trigger.queue(skill);
            return Then::Linked;
        });
        if (trigger.hasQueued()) return true;
    }
    return false;
}

void mSetActionEndDeathSkill_Backspin(ZynBattleData& dying)
{
    if (isFinal(dying) || dying.isActiveState(kBattleState::RevivesLast)) return;
    const ZynBattleData* actor = dying.battle().actor();
    const bool byOpponent = actor && dying.getSide() != None && actor->getSide() == opposite(dying.getSide());
    const bool rewinds = askActive(dying, dying.skills.all(), [&](const CharacterSkillInfo& skill) {
        return byOpponent && skill.data().actionType == kActionType::DeathRewind;
    });
    if (!rewinds && !mSetActionEndDeathSkill_LS_Backspin(dying)) return;
    makeFinal(dying);
    mForceBreakGadget_Backspin(dying.battle());
}

// --- Last words

/// Asks all leader skills and their parts once for the unit; `asked` remembers that one has fired.
void askLeaders(ZynBattleData& dying, bool& asked, kActionType kind,
                const std::function<bool(CharacterSkillInfo&)>& fires)
{
    if (asked || isIndestructible(dying) || dying.getSide() != Own) return;
    Trigger trigger(dying);
    walk(trigger, dying.battle().shared.leaderSkills, [&](Trigger&, CharacterSkillInfo& skill) {
        if (skill.active && skill.data().actionType == kind && fires(skill)) trigger.queue(skill);
        return Then::Linked;
    });
    asked = trigger.hasQueued();
}

void mSetActionEndDeathSkill_BeforeRevival_LS(ZynBattleData& dying)
{
    if (dying.isActiveState(kBattleState::NoLeaderRescue)) return;
    askLeaders(dying, dying.skills.deathMarks.mPendingBeforeRevivalLinkSkill, kActionType::DeathBeforeRevival,
               [&](CharacterSkillInfo& skill) {
                   const BattleSkillData& data = skill.data();
                   return data.timeType == TimeType::kTurns
                              ? dying.battle().turn.mTurnNumber < data.actionTypeParam
                              : !isSpent(skill);
               });
}

/// Friends who can't bear to lose this very character.
void mSetActionEndDeathSkill_FriendCharacter(const ZynBattleData& dying)
{
    for (ZynBattleData& unit : dying.battle().field.living()) {
        if (unit.getSide() != dying.getSide()) continue;
        for (const auto& skill : Skills(unit.skills.all())) {
            const BattleSkillData& data = skill->data();
            if (data.actionType != kActionType::DeathOfCharacter ||
                data.actionTypeParam != dying.mCharacterId)
                continue;
            if (skill->mCheckMovementCondition() &&
                (skill->slot() != kSkillSlot::Support || mIsEnableSupportSkill(unit)))
                startAndQueue(unit, *skill);
        }
    }
}

bool isMarkedBy(const ZynBattleData& dying, const ZynBattleData& marker, const CharacterSkillInfo& skill)
{
    const StateData* mark =
        dying.states.mGetActiveState(static_cast<kBattleState>(skill.data().actionTypeParam));
    return mark && mark->mIsContainSourse(&marker);
}

/// Opponents who had marked it.
void mSetActionEndEnemyDeathSkill(const ZynBattleData& dying)
{
    for (ZynBattleData& unit : dying.battle().field.living()) {
        if (unit.getSide() == dying.getSide()) continue;
        askActive(unit, unit.skills.all(), [&](const CharacterSkillInfo& skill) {
            return skill.data().actionType == kActionType::DeathOfMarkedEnemy && skill.useCounter > 0 &&
                   isMarkedBy(dying, unit, skill);
        });
    }
}

void sayLastWords(ZynBattleData& dying)
{
    constexpr int kOnlyAfterPlainBlow = 1;
    static constexpr std::initializer_list<kActionType> kLastWords = {kActionType::Death,
                                                                      kActionType::DeathLeavingGadget};
    if (std::exchange(dying.skills.deathMarks.mPendingDeathSkill, true)) return;
    mSetActionEndDeathSkill_FriendCharacter(dying);
    mSetActionEndEnemyDeathSkill(dying);
    if (isFinal(dying)) return;

    mSetSkillEndStack(dying, false);
    for (const auto& skill : Skills(dying.skills.all())) {
        const BattleSkillData& data = skill->data();
        if (startsAtDeath(dying, *skill, kLastWords))
            startAndQueue(dying, *skill);
        else if (skill->active && isOneOf(data.actionType, kLastWords) && !skill->mSealCheck(false) &&
                 (data.actionTypeParam != kOnlyAfterPlainBlow || dying.mBeatenByBlow))
            Trigger(dying).queue(*skill);
    }
    for (kBattleState state : kDeathSkillStates)
        mSetActionEndDeathStateSkill(dying, state, false);
}

// --- Revival

const StateData* stateThatRevives(const ZynBattleData& dying)
{
    const UnitStates& states = dying.states;
    if (states.hasAny({kBattleState::NoRevival, kBattleState::NoRevival2, kBattleState::FallsAtActionEnd}) ||
        isActiveStateDeathNotRevivalFromOthers(dying))
        return nullptr;
    if (const StateData* state = states.firstOf(kRevivalStates)) return state;
    if (const StateData* own = states.mGetActiveState(kBattleState::RevivesByItself);
        own && own->mIsContainSourse(&dying))
        return own;
    const StateData* given = states.mGetActiveState(kBattleState::RevivesByFriend);
    return given && !given->mIsContainSourse(&dying) ? given : nullptr;
}

void reviveByState(ZynBattleData& dying, const StateData& state)
{
    showAgain(dying);
    dying.mCopyFlag = false;
    const BattleSkillData* data = state.sources.empty() ? nullptr : state.sources.front().skillData;
    const Ref<CharacterSkillInfo> skill = data ? fromSource(*data) : CharacterSkillInfo::create();
    SkillRecord& record = Trigger(dying).queue(*skill);
    if (skill->data().effectType == kEffectType::PraiseBanner) record.mAddAttackedInfo(dying);

    if (isOneOf(state.id(), kRevivalStates)) {
        dying.states.mRemoveStateImmediately(state.id());
    } else {
        dying.states.mRemoveStateImmediately(kBattleState::RevivesByItself);
        dying.states.mRemoveStateImmediately(kBattleState::RevivesByFriend);
    }
    dying.skills.deathMarks.mPendingDeathSkill = false;
    mRemoveCharacterState(dying, CancelOn::kGiverRevives);
}

/// True when a friend's skill was queued. Others keep theirs for the next who falls.
bool reviveByFriend(const ZynBattleData& dying)
{
    if (hasNotRevivalState(dying)) return false;
    for (ZynBattleData& reviver : dying.battle().field.living()) {
        if (reviver.getSide() != dying.getSide() || isFinal(reviver)) continue;
        for (const auto& skill : reviver.skills.all()) {
            const BattleSkillData& data = skill->data();
            const bool fits = data.actionType == kActionType::ReviveFriend
                                  ? reviver.damage.hpPercentLeft() >= data.actionTypeParam
                                  : data.actionType == kActionType::ReviveFriendOrFinalDeath;
            if (!skill->active || !fits || isUsedUp(*skill)) continue;
            makeFinal(reviver);
            Trigger(reviver).queue(*skill);
            return true;
        }
    }
    return false;
}

bool hasRevivalLeft(const CharacterSkillInfo& skill)
{
    const BattleSkillData& data = skill.data();
    const bool isUnused = !skill.active && skill.useCounter < 0 && isOneOf(data.effectType, kHealingRevivals);
    return data.useCount == 0 || skill.useCounter > 0 || isUnused;
}

/// Nothing starts a healing revival, so it counts by itself: each of its starts is good for all of its uses.
void countRevival(CharacterSkillInfo& skill)
{
    const BattleSkillData& data = skill.data();
    if (skill.active || !isOneOf(data.effectType, kHealingRevivals)) return;
    if (data.useCount > 0) {
        if (skill.useCounter < 0) skill.useCounter = data.useCount;
        if (--skill.useCounter > 0) return;
        if (data.movementUseMax > 0) skill.useCounter = -1;
    }
    skill.mDecMovementCount();
}

bool mCheckRevivalSkill(ZynBattleData& dying)
{
    constexpr kEffectType kRevivals[] = {kEffectType::SetHp, kEffectType::RemoveOwnState, kEffectType::SetHp2,
                                         kEffectType::ShowPieceWhenUsable, kEffectType::PraiseBanner};
    if (dying.states.hasAny({kBattleState::NoRevival, kBattleState::RevivalSpent, kBattleState::NoRevival2,
                             kBattleState::NoRevivalByOthers}))
        return false;
    CharacterSkillInfo* revival = findSkill(dying.skills.all(), [&](const CharacterSkillInfo& skill) {
        const BattleSkillData& data = skill.data();
        return (skill.active || skill.mCheckMovementCondition()) &&
               data.movementType == kMovementType::OnTrigger && data.actionType == kActionType::Death &&
               isOneOf(data.effectType, kRevivals) && canPay(dying, skill) && hasRevivalLeft(skill);
    });
    if (!revival) return false;

    showAgain(dying);
    dying.battle().points.mAddSkillPoint(-costFor(dying, *revival));
    Trigger(dying).queue(*revival);
    countRevival(*revival);
    if (dying.states.hasAny({kBattleState::NeverHealed, kBattleState::NeverHealed2}))
        dying.states.mSetState(kBattleState::RevivalSpent,
                               {.turns = 1, .cancelMask = CancelOn::kGiverLeaves});
    return true;
}

/// True when a skill plays now.
bool playsRevivals(Battle& battle)
{
    bool anyRevived = false;
    for (ZynBattleData& dying : battle.field.dying()) {
        if (dying.states.hasAny({kBattleState::FallsAtTurnStart, kBattleState::FallsWhenAlone})) continue;
        if (const StateData* state = stateThatRevives(dying)) {
            reviveByState(dying, *state);
            anyRevived = true;
            continue;
        }
        while (!anyRevived && reviveByFriend(dying))
            if (PopContactEvent(battle)) return true;
        if (dying.getSide() == Own && mCheckRevivalSkill(dying)) {
            dying.skills.deathMarks.mPendingDeathSkill = false;
            anyRevived = true;
        }
    }
    return PopContactEvent(battle);
}

// --- When there is no way back

bool mayBeHelped(const ZynBattleData& dying)
{
    return !dying.skills.deathMarks.mPendingRevivalSkill && !isFinal(dying);
}

void mSetActionEndDeathSkill_FriendSideCharacter_LS(ZynBattleData& dying)
{
    if (!mayBeHelped(dying) || isBeyondHelp(dying)) return;
    askLeaders(dying, dying.skills.deathMarks.mPendingFriendSideLinkSkill, kActionType::DeathOfOwnUnit,
               [&](const CharacterSkillInfo& skill) {
                   const int lastTurn = skill.data().actionTypeParam;
                   return lastTurn == 0 || lastTurn >= dying.battle().turn.mTurnNumber;
               });
}

/// Another takes its place.
void sacrifice(ZynBattleData& dying)
{
    if (std::exchange(dying.skills.deathMarks.mPendingSacrificeSkill, true)) return;
    if (!mayBeHelped(dying) || dying.isActiveState(kBattleState::NoSacrifice)) return;

    for (const auto& skill : Skills(dying.skills.all())) {
        if (!startsAtDeath(dying, *skill, {kActionType::Sacrifice, kActionType::SacrificeForVampire}))
            continue;
        const bool takesAnybody = skill->data().actionType == kActionType::Sacrifice;
        const bool hasVictim = dying.battle().field.living().find([&](const ZynBattleData& unit) {
            return unit.getSide() == dying.getSide() && !isIndestructible(unit) &&
                   (takesAnybody || unit.states.mGetAttribute()[CharacterGroups::Vampire]);
        });
        if (hasVictim) startAndQueue(dying, *skill);
    }
}

/// The parts of a skill that has fired come along unasked.
void riseAgain(ZynBattleData& dying, CharacterSkillInfo& skill, kActionType kind, bool mustStart)
{
    const BattleSkillData& data = skill.data();
    const bool fires = data.actionType == kind && data.movementType == kMovementType::OnTrigger &&
                       (!mustStart || skill.mCheckMovementCondition());
    if (fires) {
        showAgain(dying);
        makeFinal(dying);
        if (mustStart) mMovementSkill(dying, skill);
        Trigger(dying).queue(skill);
    }
    for (const auto& part : Skills(skill.linked))
        riseAgain(dying, *part, kind, mustStart && !fires);
}

void riseAs(ZynBattleData& dying, kActionType kind)
{
    if (isBeyondHelp(dying) || isFinal(dying)) return;
    for (const auto& skill : Skills(dying.skills.all()))
        riseAgain(dying, *skill, kind, true);
}

void mSetActionEndDeathSkill_Zombie(ZynBattleData& dying)
{
    if (!isIndestructible(dying)) riseAs(dying, kActionType::DeathAsUndead);
}

void mSetActionEndDeathSkill_Ghost(ZynBattleData& dying)
{
    riseAs(dying, kActionType::DeathAsGhost);
}

void mSetActionEndDeathSkill_NotRevival(ZynBattleData& dying)
{
    if (isIndestructible(dying)) return;
    const auto fires = [&](const CharacterSkillInfo& skill) {
        switch (skill.data().actionType) {
        case kActionType::FinalDeath: return true;
        case kActionType::FinalDeathWithTarget: return Trigger(dying).findsTarget(skill);
        case kActionType::ReviveFriendOrFinalDeath: return skill.useCounter >= 1;
        default: return false;
        }
    };
    const SkillQueue& queue = dying.battle().queue;
    const int before = queue.addedSoFar();
    if (!isFinal(dying)) askActive(dying, dying.skills.all(), fires);
    // Also for one that is final for another reason, such as a rise as an undead that came to nothing.
    if (bool& struck = dying.skills.deathMarks.finalStateSkill; !struck) {
        const int beforeState = queue.addedSoFar();
        mSetActionEndDeathStateSkill(dying, kBattleState::FinalDeathSkill, true);
        struck = queue.addedSoFar() > beforeState;
    }
    if (queue.addedSoFar() > before) makeFinal(dying);
}

void mSetActionEndDeathLS_FriendCharacter_NotRevival_DeadCount(ZynBattleData& dying)
{
    if (dying.skills.deathMarks.mPendingNotRevivalLinkSkill || isIndestructible(dying)) return;
    Battle& battle = dying.battle();
    for (const auto& skill : battle.shared.leaderSkills) {
        const BattleSkillData& data = skill->data();
        const bool fires =
            data.actionType == kActionType::FinalDeathOfEnemyCategory
                ? dying.getSide() == Enemy && gCheckCharacterCategory(data.actionTypeParam, &dying)
                : data.actionType == kActionType::FinalDeathOfFriend && dying.getSide() == Own &&
                      !checkSideAllDeath(battle, Own);
        if (!fires) continue;
        dying.skills.deathMarks.mPendingNotRevivalLinkSkill = true;
        Trigger(battle).queue(*skill);
    }
}

bool answersDeath(ZynBattleData& unit, const CharacterSkillInfo& skill, const ZynBattleData& dying)
{
    const BattleSkillData& data = skill.data();
    const bool isFriend = dying.getSide() == unit.getSide();
    switch (data.actionType) {
    case kActionType::FinalDeathOfCharacter:
        return isFriend && isOneOf(dying.mCharacterId, {data.actionTypeParam, data.actionTypeParamSub});
    case kActionType::FinalDeathOfFriend: return isFriend;
    case kActionType::FinalDeathOfEnemyCategory:
        return !isFriend && gCheckCharacterCategory(data.actionTypeParam, &dying);
    case kActionType::FinalDeathOfVictim:
        return dying.getSide() == Own && unit.getSide() == Enemy && dying.damage.mFindDamageStack(&unit) &&
               !std::exchange(unit.skills.mOneMoreUsed, true);
    case kActionType::FinalDeathOfMarkedEnemy: return !isFriend && isMarkedBy(dying, unit, skill);
    default: return false;
    }
}

void mSetActionEndDeathSkill_FriendCharacter_NotRevival_DeadCount(ZynBattleData& unit)
{
    if (unit.mGetCurrentHp() < unit.mTotalDamage || isFinal(unit)) return;
    Trigger trigger(unit);
    for (const auto& skill : unit.skills.all()) {
        if (!skill->active) continue;
        bool answered = false;
        for (const ZynBattleData& dying : unit.battle().field.dying()) {
            if (&dying == &unit || isIndestructible(dying)) continue;
            if (!answered && answersDeath(unit, *skill, dying)) {
                answered = true;
                trigger.queue(*skill);
            }
            for (const auto& part : skill->linked)
                if (part->active && part->data().actionType == kActionType::FinalDeathOfMarkedEnemy &&
                    answersDeath(unit, *part, dying))
                    trigger.queue(*part);
        }
    }
    if (trigger.hasQueued()) makeFinal(unit); // or it would answer again with every pass
}

void endChain(ZynBattleData& unit)
{
    DeathMarks& marks = unit.skills.deathMarks;
    marks = {.mPendingDeathSkill = marks.mPendingDeathSkill && unit.isDead()};
    if (!unit.isDead()) unit.mKilledByOwnSkill = false;
    if (!unit.isDead() || isIndestructible(unit)) return;

    mSetSkillEndStack(unit, true);
    for (const auto& skill : unit.skills.all())
        if (skill->active) mRemoveSkillEffect_PieceDivide(unit, *skill);
}

// --- Leaving the field

bool givesPointsAtDeath(const ZynBattleData& unit)
{
    const UnitAttribute& sort = unit.states.mGetAttribute();
    return !sort[UnitAttribute::Fixture] && !sort[UnitAttribute::Attachment] &&
           !(unit.mGadgetData && unit.mGadgetData->noDeathSkillgaugeUpFlag);
}

void reportDefeat(const ZynBattleData& enemy)
{
    DungeonData::ZYNResult* wave = DungeonData::sharedData().getLastZYNBattle();
    DungeonData::ZYNResult::EnemyResult* result =
        wave && !enemy.isGadget() ? wave->getEnemyResult(enemy.mEnemyId) : nullptr;
    if (!result) return;
    result->finishBackAttack = enemy.mBeatenFromBehind;
    result->finishNormal = enemy.mBeatenByBlow;
    result->finishSmash = enemy.mBeatenBySmash;
    result->finishSkill = enemy.damage.mKilledByPlayerSkill;
    result->finishOther = !result->finishBackAttack && !result->finishNormal && !result->finishSmash;
    result->finishTurn = enemy.battle().turn.mTurnNumber;
}

void bury(ZynBattleData& dead)
{
    Battle& battle = dead.battle();
    battle.log.note("death", dead);
    withdraw(dead);
    if (!dead.isGadget())
        for (ZynBattleData& unit : battle.field.withoutWalls())
            if (&unit != &dead && !unit.isGadget() && unit.getSide() == dead.getSide())
                unit.mMovementSkillFlag = true;

    if (dead.mSide == Own) {
        battle.orderBar.mRemovePlayerOrder(dead, false);
        if (givesPointsAtDeath(dead)) battle.points.mAddSkillPoint(kPointsForOwnDeath);
    } else if (dead.mSide == Enemy) {
        countEnemyOut(dead);
        mDecEnemySkillCountByFriendKill(dead);
    }
    forgetAsActor(dead);
    deadProcess(dead, 0, battle.wave.mDrops, battle.wave.mDropsExtra);
}

} // namespace

bool mSetActionEndDeathSkill(Battle& battle)
{
    // When a stage has started a skill, a later frame begins again at the top; the units' marks say what is
    // done.
    const auto plays = [&](void (*stage)(ZynBattleData&), UnitWalk units) {
        for (ZynBattleData& unit : units)
            stage(unit);
        return PopContactEvent(battle);
    };
    const Field& field = battle.field;
    if (plays(mSetActionEndDeathSkill_Backspin, field.dying())) return true;
    if (updateLiveCount(battle)) return true;
    if (plays(mSetActionEndDeathSkill_BeforeRevival_LS, field.dying())) return true;
    if (plays(sayLastWords, field.dying())) return true;
    if (playsRevivals(battle)) return true;
    if (plays(mSetActionEndDeathSkill_FriendSideCharacter_LS, field.dying())) return true;
    if (plays(sacrifice, field.dying())) return true;
    if (plays(mSetActionEndDeathSkill_Zombie, field.dying())) return true;
    if (plays(mSetActionEndDeathSkill_Ghost, field.dying())) return true;
    if (plays(mSetActionEndDeathSkill_NotRevival, field.dying())) return true;
    if (plays(mSetActionEndDeathLS_FriendCharacter_NotRevival_DeadCount, field.dying())) return true;
    if (plays(mSetActionEndDeathSkill_FriendCharacter_NotRevival_DeadCount, field.ordinary())) return true;
    plays(endChain, field.ordinary());
    return false;
}

void deadProcess(Battle& battle)
{
    bool anyDied = false, enemyDied = false;
    // A death can mark others, who have been passed already.
    while (ZynBattleData* dead =
               battle.field.withoutWalls().find([](const ZynBattleData& unit) { return unit.mDeadFlag; })) {
        anyDied = true;
        enemyDied |= dead->mSide == Enemy;
        bury(*dead);
    }
    if (anyDied) {
        SoundManager::getAudio()->playSE(SOUND_SE::kKnockout);
        battle.hud.mUpdateEnemyCount();
    }
    if (enemyDied) globals().sAddFrequencyRatio();
    battle.field.sDeadList.clear();
}

void withdraw(ZynBattleData& unit)
{
    Battle& battle = unit.battle();
    battle.action.mAddActionDeathCount(unit.getSide());
    battle.queue.mRemoveChaseDataAll(unit);
    mRemoveCharacterState(unit, CancelOn::kGiverLeaves);
    if (!unit.isGadget()) mRemoveCharacterAreaState(unit);
    mRemoveTrace(unit);
    battle.field.mRemoveMoveInfluence(unit);
    mRemoveRevengeTarget(unit);
    battle.field.mRemoveContactData(unit);
    unit.view.mDeleteStateIcon();
}

void countEnemyOut(ZynBattleData& enemy)
{
    Battle& battle = enemy.battle();
    battle.action.enemyDied = true;
    reportDefeat(enemy);
    std::erase(battle.order.mEnemyOrder, &enemy);
    battle.orderBar.mRemoveEnemyOrder(&enemy);
}

void forgetAsActor(const ZynBattleData& unit)
{
    ActionMoment& action = unit.battle().action;
    if (action.mActiveBody == &unit) action.mActiveBody = nullptr;
    if (action.mOperateBody != &unit) return;
    action.mOperateBody = nullptr;
    if (action.aiming) unit.battle().aim.mInitOperate(); // a finger that still pulls its coin pulls nothing
}

bool isBeyondHelp(const ZynBattleData& dying)
{
    return dying.states.hasAny({kBattleState::NoRevival, kBattleState::NoRevival2});
}

void startAndQueue(ZynBattleData& unit, CharacterSkillInfo& skill)
{
    mMovementSkill(unit, skill);
    Trigger(unit).queue(skill);
}

} // namespace Zyn
