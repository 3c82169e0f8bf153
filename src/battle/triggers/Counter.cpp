#include "battle/triggers/Counter.h"

#include "battle/Battle.h"
#include "battle/field/Field.h"
#include "battle/field/FieldQueries.h"
#include "battle/field/Geometry.h"
#include "battle/field/SkillGadgets.h"
#include "battle/play/Boost.h"
#include "battle/play/Combo.h"
#include "battle/play/HitReactions.h"
#include "battle/play/SharedSkills.h"
#include "battle/play/SkillEffectPhaseData.h"
#include "battle/play/SkillGains.h"
#include "battle/play/SkillQueue.h"
#include "battle/triggers/Trigger.h"
#include "battle/unit/SkillQueries.h"
#include "battle/unit/StateQueries.h"
#include "battle/unit/UnitDamage.h"
#include "battle/unit/UnitMotion.h"
#include "battle/unit/UnitSkills.h"

#include <box2d/b2_circle_shape.h>

using namespace engine;

namespace Zyn {
namespace {

// --- Chases

/// Whether the chaser touches a circle around `centre` that is as large as itself and `reach` points more.
bool isWithinReach(const ZynBattleData& chaser, float reach, const ZynBattleData& centre)
{
    const b2CircleShape circle = circleShape(chaser.body().radius() + reach / kPointsPerMetre);
    return overlap(placed(circle, centre.body().position()), chaser.body());
}

bool mayChaseFor(const ZynBattleData& chaser, const ZynBattleData& striker)
{
    return chaser.getSide() == striker.getSide() && !chaser.mExclusion;
}

/// In points; nothing for a skill that doesn't chase that hit.
std::optional<float> reachOfChase(const BattleSkillData& data, const SkillRecord& played)
{
    const bool isPlain = !played.skillInfo;
    switch (data.actionType) {
    case kActionType::ChaseFriendHit: return asFloat(data.actionTypeParam);
    case kActionType::ChaseFriendPlainHit:
        if (isPlain) return asFloat(data.actionTypeParam);
        break;
    case kActionType::ChaseCharacterPlainHit:
        if (isPlain && played.attackData->mCharacterId == data.actionTypeParam)
            return data.attackArea.areaTypeH;
        break;
    default: break;
    }
    return std::nullopt;
}

// --- Counters

/// Who answers whose hit.
struct Answer {
    ZynBattleData& attacker;
    ZynBattleData& holder; ///< from whose place the counter strikes
    int64_t damage;
    ZynBattleData* ally = nullptr; ///< whose skill it is, when it answers for the holder

    bool isForFriend(const BattleSkillData& data) const
    {
        return isOneOf(data.actionType, {kActionType::CounterForFriend, kActionType::CounterForOtherFriend});
    }
    /// Such a counter needs the holder alive after the hit.
    bool isPlayedByAlly(const BattleSkillData& data) const
    {
        return ally && isForFriend(data) && data.actionTypeParam != 0;
    }
    bool holderSurvives() const { return holder.mTotalDamage + damage < holder.mGetCurrentHp(); }
};

/// Two who do would go on without end, so they don't answer one another's counters.
bool answersAnyHit(const CharacterSkillInfo* counter)
{
    return isOneOf(definitionOf(counter).actionType,
                   {kActionType::CounterOpponent, kActionType::CounterAlways});
}

void bookOverlapCounter(const Answer& answer, CharacterSkillInfo& counter)
{
    ZynBattleData& holder = answer.holder;
    const BattleSkillData& data = counter.data();
    CalcDamageOption option{.givenDamage = answer.damage,
                            .comboCount = countsComboDown(&answer.attacker) ? kMostCounted : 1,
                            .hitPosition = answer.attacker.body().viewPosition()};
    if (addSkillPointIfPossible(data.effectType, holder, data, {.combo = option.comboCount})) return;

    mSetDamageBoostAction(&counter, &holder, &answer.attacker, 0, option);
    mSetDamageBoostSubDamage(&counter, &holder, option, answer.damage, true);
    mSetDamageBoostSubDamage(&counter, &holder, option, answer.damage, false);
    const SkillEffectPhaseData::SubDamageData blow{
        .giver = &holder,
        .skill = &counter,
        .damage = holder.damage.calcDamage(&counter, &answer.attacker, option)};

    SkillEffectPhaseData& phase = holder.battle().queue.phase;
    if (data.attackArea.areaType == kAreaType::Self) return phase.mSetSubDamage_Target(holder, blow);
    phase.mSetSubDamage_Attack(blow);
    if (blow.damage > 0) mSetDamageCutAction(&counter, &holder, answer.attacker, option);
}

/// It becomes part of the hit that it answers.
void playOverlapCounter(const Answer& answer, CharacterSkillInfo& counter)
{
    const bool byAlly = answer.isPlayedByAlly(counter.data());
    if (byAlly && !answer.holderSurvives()) return;
    bookOverlapCounter(answer, counter);
    answer.holder.battle().queue.phase.mAddOverlapSkill(
        byAlly ? *answer.ally : answer.holder, &answer.attacker, counter, {mCallBack_SetSkillGadget});
}

void queueCounter(const Answer& answer, CharacterSkillInfo& counter)
{
    constexpr int kAtFriend = 2;
    const BattleSkillData& data = counter.data();
    // Those that wait to be played haven't paid for their use yet.
    if (countsItsUses(data) && counter.useCounter > 0 &&
        answer.holder.battle().queue.mGetAttackStackNum(counter) >= counter.useCounter)
        return;
    Trigger trigger(answer.holder);
    if (answer.isPlayedByAlly(data)) {
        if (!answer.holderSurvives() && !answer.holder.isActiveState(kBattleState::Indestructible)) return;
        trigger.unit = answer.ally;
    }

    SkillRecord& record = trigger.queue(counter);
    record.presetDamage = answer.damage;
    record.teleportWhenAttacked = data.actionType == kActionType::CounterAndTeleport;
    if (data.attackArea.areaType == kAreaType::Contact) {
        ZynBattleData& target =
            answer.isForFriend(data) && data.actionTypeParam == kAtFriend ? answer.holder : answer.attacker;
        record.mAddAttackedInfo(target);
        record.targetPos = target.body().viewPosition();
    }
}

void mStackCounterAction(const Answer& answer, const Skills& counters)
{
    if (answer.damage <= 0) return;
    for (const auto& counter : counters) {
        if (counter->data().overlapSkillFlag)
            playOverlapCounter(answer, *counter);
        else
            queueCounter(answer, *counter);
    }
}

/// The counters that the defender has from a state, which spends a use on them.
Skills spendCounterState(const ZynBattleData& attacker, ZynBattleData& defender)
{
    Skills counters;
    const StateData* state = defender.states.mGetActiveState(kBattleState::Counters);
    if (!state || &attacker == &defender || mGetActiveStateInvalidCounter(attacker, true)) return counters;

    for (const StateData::Source& source : state->sources)
        if (source.giver && source.skillData) counters.push_back(fromSource(*source.skillData));
    defender.states.mDecState(kCountType::Use, kBattleState::Counters);
    defender.states.mDecState(kCountType::UseOneByOne, kBattleState::Counters);
    return counters;
}

/// The counters that depend on how things stand on the field, of all who aren't on the attacker's side.
void mSetCounterFieldCondition(ZynBattleData& attacker, const ZynBattleData& defender, int64_t damage)
{
    const bool stopsTime = mCheckBlockSkillStateHushfall(&attacker);
    if (attacker.states.hasAny(
            {kBattleState::ChangedSides, kBattleState::RevivesPossessed, kBattleState::PossessionEnds}) ||
        mGetActiveStateInvalidCounterAll(attacker, true, stopsTime))
        return;

    for (ZynBattleData& unit : attacker.battle().field.living()) {
        if (unit.getSide() == attacker.getSide() || mCheckDisableSkillState(&unit) ||
            (stopsTime && !unit.isActiveState(kBattleState::ResistsTimeStop)))
            continue;
        Skills counters;
        for (const auto& skill : unit.skills.all())
            mSetCounterActionFieldCondition(unit, &defender, *skill, counters);
        mStackCounterAction({attacker, unit, damage}, counters);
    }
}

} // namespace

// --- Chases

void mSetNormalAttackChaseState(ZynBattleData& attacker, ZynBattleData& attacked)
{
    if (attacker.battle().isAiming() || attacked.getSide() == attacker.getSide() ||
        attacked.getSide() == kBattleSideId::None || attacked.motion.isBattleTargetThrough(attacker))
        return;

    const bool stopsTime = mCheckBlockSkillStateHushfall(&attacker);
    for (const StateData& state : attacker.states.all()) {
        if (state.definition().actionKind != kActionKind::PlainHit) continue;
        for (const StateData::Source& source : state.sources) {
            if (!source.skillData || (stopsTime && !mCheckBlockSkillStateHushfall(source.giver))) continue;
            Trigger trigger(attacker);
            if (state.definition().giverActs && source.giver && source.giver->isOnField())
                trigger.unit = source.giver;
            SkillRecord& record =
                trigger.queue(*fromSource(*source.skillData), {.towards = attacked.body().viewPosition(),
                                                               .targets = {&attacked},
                                                               .showContactEffect = true});
            record.stateOrigin = {&attacker, state.id(), source.serial};
            record.showBustup = false;
        }
    }
}

void mSetChaseAttack(ZynBattleData& chaser, CharacterSkillInfo& skill, ZynBattleData& target, Point targetPos)
{
    if (chaser.battle().isAiming() || !chaser.isOnField() || target.isActiveState(kBattleState::Vanished))
        return;
    Trigger(chaser).queue(skill, {.towards = targetPos, .targets = {&target}, .showContactEffect = true});
}

void mSetChaseAttack_PassiveSkill(Battle& battle, const SkillRecord& played)
{
    const ZynBattleData* user = played.attackData;
    const ZynBattleData* origin = played.attackBody;
    if (battle.isAiming() || !user || !origin || mCheckBlockSkillStateHushfall(user) ||
        mCheckDisableSkillState(user))
        return;

    for (ZynBattleData& chaser : battle.field.all()) {
        if (&chaser == origin || !mayChaseFor(chaser, *user) ||
            played.anyTarget([&](const ZynBattleData& target) { return &target == &chaser; }))
            continue;
        const Rolled rolled(chaser);
        for (const auto& skill : chaser.skills.all()) {
            const std::optional<float> reach = reachOfChase(skill->data(), played);
            if (!reach || !skill->mCheckSuccess()) continue;
            for (const auto& target : played.targetInfoList)
                if (isWithinReach(chaser, *reach, *target.data))
                    mSetChaseAttack(chaser, *skill, *target.data, origin->body().viewPosition());
        }
    }
}

void mSetChaseAttack_ForSmash(ZynBattleData& smasher, ZynBattleData& smashed)
{
    if (smasher.battle().isAiming() || mCheckBlockSkillStateHushfall(&smasher)) return;
    for (ZynBattleData& chaser : smasher.battle().field.all()) {
        if (&chaser == &smasher || &chaser == &smashed || !mayChaseFor(chaser, smasher)) continue;
        const Rolled rolled(chaser);
        for (const auto& skill : chaser.skills.all())
            if (skill->runsAs(kActionType::ChaseSmash) && skill->mCheckSuccess() &&
                isWithinReach(chaser, asFloat(skill->data().actionTypeParam), smasher))
                mSetChaseAttack(chaser, *skill, smashed, smashed.body().viewPosition());
    }
}

// --- After a heal

void mSetFriendHPRecoverSkill(Battle& battle, SkillEffectPhaseData& phase)
{
    if (battle.isAiming() || phase.skillData().actionType == kActionType::FriendHealed) return;
    const SkillEffectPhaseData::Recovery recovery = phase.mGetHPRecover();
    for (ZynBattleData& unit : battle.field.ordinary()) {
        const kBattleSideId side = unit.getSide();
        const int64_t healed = side == kBattleSideId::Own ? recovery.own : recovery.enemy;
        if (side == kBattleSideId::None || healed == 0 || phase.mIsRegisteredTarget(&unit)) continue;
        for (const auto& skill : unit.skills.all())
            if (skill->runsAs(kActionType::FriendHealed)) Trigger(unit).queue(*skill).presetDamage = healed;
    }
}

// --- Counters

void mSetCounterAction(CharacterSkillInfo* skill, bool carried, ZynBattleData& attacker,
                       ZynBattleData& defender, int64_t damage, Point defenderPos, Point contact)
{
    if (defender.isActiveState(kBattleState::CannotCounter) || definitionOf(skill).counterInvalid ||
        mGetActiveStateInvalidCounter(defender, false) || defender.isDead() ||
        mCheckDisableSkillState(&defender))
        return;
    mSetCounterFieldCondition(attacker, defender, damage);

    Skills counters = skill ? Skills() : spendCounterState(attacker, defender);
    const HitToCounter hit{skill, &attacker, carried,
                           gCheckBackAttack(&attacker, defender, defenderPos, contact)};
    for (const auto& own : mGetCounterSkill(defender, hit))
        if (!answersAnyHit(skill) || !answersAnyHit(own.get())) counters.push_back(own);
    mStackCounterAction({attacker, defender, damage}, counters);
}

void mSetCounterAction_Friend(CharacterSkillInfo* skill, bool carried, ZynBattleData& attacker,
                              ZynBattleData& defender, int64_t damage, Point defenderPos, Point contact)
{
    if (definitionOf(skill).counterInvalid || damage <= 0) return;
    const HitToCounter hit{skill, &attacker, carried,
                           gCheckBackAttack(&attacker, defender, defenderPos, contact)};
    for (ZynBattleData& ally : defender.battle().field.all())
        if (ally.getSide() == defender.getSide() && !ally.mExclusion &&
            !ally.isActiveState(kBattleState::CannotCounter))
            mStackCounterAction({attacker, defender, damage, &ally},
                                mGetCounterSkill_FriendDamage(ally, hit, &ally == &defender));
}

} // namespace Zyn
