#include "battle/triggers/Interrupt.h"

#include "battle/Battle.h"
#include "battle/field/Field.h"
#include "battle/field/FieldQueries.h"
#include "battle/field/Geometry.h"
#include "battle/field/Targets.h"
#include "battle/flow/Units.h"
#include "battle/store/BattleRandom.h"
#include "battle/triggers/Trigger.h"
#include "battle/unit/StateQueries.h"
#include "battle/unit/UnitDamage.h"
#include "battle/unit/UnitSkills.h"

using namespace engine;

namespace Zyn {
namespace {

bool standsStillInTime(const ZynBattleData& unit)
{
    return mCheckBlockSkillStateHushfallActiveBody(unit.battle()) &&
           !unit.isActiveState(kBattleState::ResistsTimeStop);
}

// --- At a contact. The contact has rolled everybody's skills already.

/// The parameter of a defender's interrupt.
enum kDefenderParam { kFirstContact = 1, kUnlessInState = 2, kLaterContacts = 3, kNoContactEffect = 4 };

bool isReady(const ZynBattleData& user, const CharacterSkillInfo& skill)
{
    return skill.mCheckSuccess() && !isSealedAbility(&user, skill) &&
           !skill.mSealCheck(mCheckBlockSkillStateHushfallActiveBody(user.battle()));
}

bool reaches(const ZynBattleData& user, const CharacterSkillInfo& skill, const ZynBattleData& other)
{
    return mCheckAttackArea(&user, other, skill.data().attackArea, skill.data().battleSkillId);
}

bool isBackAttack(const ZynBattleData& attacker, const ZynBattleData& defender, Point at)
{
    return gCheckBackAttack(&attacker, defender, defender.body().viewPosition(), at);
}

/// Whether anybody may step in for the defender, itself included.
bool canBeDefended(const ZynBattleData& attacker, const ZynBattleData& defender)
{
    return !standsStillInTime(defender) && !defender.mIsHide() && isUseSkillCondition(defender, false) &&
           !mGetActiveStateInvalidCounter(attacker, true) &&
           !defender.isActiveState(kBattleState::CannotCounter);
}

/// An interrupt that blocks the blow and lets the attacker pass.
bool isEvasion(const CharacterSkillInfo& skill)
{
    constexpr int kPassesOpponents = 2;
    const BattleSkillData& data = skill.data();
    return skill.mCheckSuccess() && data.actionType == kActionType::InterruptAsDefender &&
           data.effectType == kEffectType::DamageBlock && data.rallyThrough == kPassesOpponents;
}

/// One contact, and whether somebody has stepped in. While the player aims nothing is queued: it's enough
/// to know that somebody would.
class Interruption {
public:
    Interruption(ZynBattleData& attacker, ZynBattleData& defender)
        : battle_(attacker.battle()), attacker_(attacker), defender_(defender)
    {
    }

    bool byAttacker()
    {
        for (const auto& skill : attacker_.skills.all()) {
            if (!skill->active || !askAttacker(*skill)) continue;
            for (const auto& linked : skill->linked)
                askAttacker(*linked);
        }
        return happened_;
    }

    bool byDefender()
    {
        for (const auto& skill : defender_.skills.all()) {
            if (!skill->active) continue;
            const bool showsContact = skill->data().actionTypeParam != kNoContactEffect;
            askDefender(*skill, showsContact);
            for (const auto& linked : skill->linked)
                if (askDefender(*linked, showsContact) == Then::Stop) break;
        }
        return happened_;
    }

    bool mSetFriendInterruptSkill()
    {
        for (ZynBattleData& ally : battle_.field.ordinary())
            if (&ally != &defender_ && ally.getSide() == defender_.getSide())
                visit(ally.skills.all(), [&](auto& skill) { mSetFriendInterruptSkillSub(ally, skill); });
        return happened_;
    }

    bool mSetMineInterruptSkill()
    {
        for (ZynBattleData& layer : battle_.field.ordinary())
            if (layer.getSide() == defender_.getSide())
                visit(layer.skills.all(), [&](auto& skill) { mSetMineInterruptSkillSub(layer, skill); });
        return happened_;
    }

private:
    /// False for an interrupt that has failed, and takes its linked skills with it.
    bool askAttacker(CharacterSkillInfo& skill)
    {
        if (!skill.runsAs(kActionType::InterruptAsAttacker) || !reaches(attacker_, skill, defender_))
            return true;
        if (!isReady(attacker_, skill)) return false;
        if (!onlyForesees()) queue(attacker_, skill, {.targets = {&defender_}}, attacker_, defender_);
        return true;
    }

    /// `Stop` when an ordinary interrupt has fired: of linked skills only one does.
    Then askDefender(CharacterSkillInfo& skill, bool showsContact)
    {
        const BattleSkillData& data = skill.data();
        if (!isReady(defender_, skill)) return Then::Linked;
        const auto strikeBack = [&](int copies, bool shows) -> SkillRecord& {
            return queue(defender_, skill,
                         {.copies = copies, .targets = {&attacker_}, .showContactEffect = shows}, defender_,
                         attacker_);
        };

        switch (data.actionType) {
        case kActionType::InterruptAsDefender:
        case kActionType::InterruptMarkedAttacker:
        case kActionType::InterruptAndTeleport:
            if (!reaches(defender_, skill, attacker_) || !isItsContact(data) || onlyForesees() ||
                !statesAllow(data))
                break;
            strikeBack(1, showsContact).teleportWhenAttacked =
                data.actionType == kActionType::InterruptAndTeleport;
            return Then::Stop;
        case kActionType::InterruptAfterBackAttack:
            if (reaches(defender_, skill, attacker_) && defender_.mBackAttackActionFlagPrevTurn &&
                !onlyForesees())
                strikeBack(1, showsContact);
            break;
        case kActionType::InterruptRepeated:
            if (reaches(defender_, skill, attacker_) && !onlyForesees())
                strikeBack(data.actionTypeParam, false);
            break;
        default: break;
        }
        return Then::Linked;
    }

    bool isItsContact(const BattleSkillData& data) const
    {
        const bool isFirst = defender_.damage.mContactCountEnemy <= 1;
        return data.actionTypeParam != (isFirst ? kLaterContacts : kFirstContact);
    }

    bool statesAllow(const BattleSkillData& data) const
    {
        if (data.actionTypeParam == kUnlessInState && hasState(defender_, data.actionTypeParamSub))
            return false;
        return data.actionType != kActionType::InterruptMarkedAttacker ||
               hasStateFrom(attacker_, data.actionTypeParam, defender_);
    }

    void mSetFriendInterruptSkillSub(ZynBattleData& ally, CharacterSkillInfo& skill)
    {
        const bool supports = skill.runsAs(kActionType::InterruptOnFriend);
        if (!supports && !skill.runsAs(kActionType::InterruptForFriend)) return;
        if (!reaches(ally, skill, attacker_) || onlyForesees()) return;
        const int mark = skill.data().actionTypeParam;
        if ((mark <= 0 || hasStateFrom(defender_, mark, ally)) && isReady(ally, skill))
            queue(ally, skill, {.targets = {supports ? &defender_ : &attacker_}}, defender_, attacker_);
    }

    void mSetMineInterruptSkillSub(ZynBattleData& layer, CharacterSkillInfo& skill)
    {
        constexpr int kByLevel = 1;
        const BattleSkillData& data = skill.data();
        if (!skill.runsAs(kActionType::InterruptAsMine) || !reaches(attacker_, skill, defender_) ||
            !isReady(layer, skill) || onlyForesees())
            return;
        if (data.actionTypeParam != 0 && !hasStateFrom(defender_, data.actionTypeParam, layer)) return;
        if (data.actionTypeParamSub == kByLevel &&
            (!layer.record() || getRandom(0, 99) >= layer.card().level))
            return;
        if (!skill.mCheckEnd())
            queue(layer, skill, {.targets = {&attacker_}, .showContactEffect = true}, defender_, attacker_);
    }

    /// Asked of a skill that has come far enough to count while the player aims.
    bool onlyForesees()
    {
        happened_ |= battle_.isAiming();
        return battle_.isAiming();
    }

    /// It is played from the place of one party towards the other's.
    SkillRecord& queue(ZynBattleData& user, CharacterSkillInfo& skill, Queueing how,
                       const ZynBattleData& from, const ZynBattleData& towards)
    {
        happened_ = true;
        how.at = from.body().viewPosition();
        how.towards = towards.body().viewPosition();
        return Trigger(user).queue(skill, how);
    }

    Battle& battle_;
    ZynBattleData& attacker_;
    ZynBattleData& defender_;
    bool happened_ = false;
};

// --- At a smash or a command. These need no roll.

/// The fighters on the other side for whom time runs.
Units watchersOf(const ZynBattleData& unit)
{
    Units watchers;
    if (unit.battle().isAiming()) return watchers;
    for (ZynBattleData& other : unit.battle().field.all())
        if (isValidActiveCharacter(other) && !standsStillInTime(other) && !other.isDead() &&
            other.getSide() != unit.getSide())
            watchers.push_back(&other);
    return watchers;
}

/// What one watcher makes of another unit's deed.
struct Watch {
    Trigger trigger;
    ZynBattleData& doer;
    Point doerPosition;

    /// For the skill and its linked ones, as far as they run and are of that kind.
    void ask(CharacterSkillInfo& skill, kActionType kind, void (Watch::*answer)(CharacterSkillInfo&))
    {
        if (!skill.active) return;
        if (skill.data().actionType == kind) (this->*answer)(skill);
        for (const auto& linked : skill.linked)
            ask(*linked, kind, answer);
    }

    bool isInRange(const CharacterSkillInfo& skill) const
    {
        return mCheckAttackAreaRange(trigger.position, doerPosition, trigger.unit, doer,
                                     skill.data().attackArea);
    }

    void strikeInRange(CharacterSkillInfo& skill)
    {
        if (isInRange(skill)) trigger.queue(skill, {.targets = {&doer}}).hasPresetTargets = true;
    }

    void mCheckSmashInterruptSub_NotDamageCancel(CharacterSkillInfo& skill)
    {
        constexpr int kWhenSmashed = 1;
        if (skill.data().actionTypeParam != kWhenSmashed) return strikeInRange(skill);
        if (!mCheckAttackAreaRange(doerPosition, {}, &doer, *trigger.unit,
                                   {.areaType = kAreaType::SmashRange}))
            return;
        if (!mGetTargetList(trigger.battle, &doer, skill, doerPosition).empty() || skill.data().noTarget)
            trigger.queue(skill);
    }

    void mCheckEnemyCommandSkillInterruptSub(CharacterSkillInfo& skill)
    {
        const int uses = skill.data().actionTypeParam;
        const CharacterSkillInfo* command = doer.skills.mGetUseSkill(false);
        if (uses > 0 && (!command || command->roundUsedCount < uses)) return;
        if (skill.data().attackArea.areaType == kAreaType::Contact)
            trigger.queue(skill, {.targets = {&doer}});
        else if (isInRange(skill))
            trigger.queue(skill);
    }
};

} // namespace

bool mSetAttackerInterruptSkill(ZynBattleData& attacker, ZynBattleData& defender, Point at)
{
    if (attacker.mIsHide() || !isUseSkillCondition(attacker, true)) return false;
    if (!attacker.isGadget() && !defender.isGadget() && isBackAttack(attacker, defender, at)) return false;
    return Interruption(attacker, defender).byAttacker();
}

bool mSetInterruptSkill(ZynBattleData& attacker, ZynBattleData& defender, Point at)
{
    if (!canBeDefended(attacker, defender)) return false;
    if (attacker.isActiveState(kBattleState::CannotBeEvaded) && defender.skills.anyRunning(isEvasion))
        return false;
    if (isBackAttack(attacker, defender, at)) return false;

    Interruption interruption(attacker, defender);
    return interruption.mSetFriendInterruptSkill() || interruption.mSetMineInterruptSkill() ||
           interruption.byDefender();
}

bool mCheckSmashInterrupt(ZynBattleData& smasher)
{
    if (smasher.states.hasAny({kBattleState::SmashUnstoppable, kBattleState::SmashUnstoppable2,
                               kBattleState::SmashUnstoppable3}))
        return false;

    const Point position = smasher.body().viewPosition();
    bool stopped = false;
    for (ZynBattleData* watcher : watchersOf(smasher)) {
        if (mCheckDisableSkillState(watcher)) continue;
        Watch stopping{Trigger(*watcher), smasher, position};
        Watch answering = stopping;
        for (const auto& skill : watcher->skills.all()) {
            stopping.ask(*skill, kActionType::InterruptSmash, &Watch::strikeInRange);
            answering.ask(*skill, kActionType::SmashAnswer, &Watch::mCheckSmashInterruptSub_NotDamageCancel);
        }
        stopped |= stopping.trigger.hasQueued();
    }
    return stopped;
}

bool mCheckCommandSkillInterrupt(Battle& battle)
{
    ZynBattleData* actor = battle.actor();
    if (!actor) return false;

    bool stopped = false;
    for (ZynBattleData* watcher : watchersOf(*actor)) {
        if (mCheckDisableSkillState(watcher) || watcher->damage.mGetDamageInCurrentHp() <= 0) continue;
        Watch watch{Trigger(*watcher), *actor, actor->position()};
        for (const auto& skill : watcher->skills.all())
            watch.ask(*skill, kActionType::InterruptCommand, &Watch::strikeInRange);
        stopped |= watch.trigger.hasQueued();
    }
    return stopped;
}

bool mCheckEnemyCommandSkillInterrupt(Battle& battle)
{
    ZynBattleData* actor = battle.actor();
    if (!actor) return false;

    bool stopped = false;
    for (ZynBattleData* watcher : watchersOf(*actor)) {
        Watch watch{Trigger(*watcher), *actor, actor->position()};
        for (const auto& skill : watcher->skills.all())
            watch.ask(*skill, kActionType::InterruptEnemyCommand,
                      &Watch::mCheckEnemyCommandSkillInterruptSub);
        stopped |= watch.trigger.hasQueued() || watcher->isActiveState(kBattleState::HoldsTheField);
    }
    return stopped;
}

} // namespace Zyn
