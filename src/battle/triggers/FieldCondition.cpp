#include "battle/triggers/FieldCondition.h"

#include "battle/Battle.h"
#include "battle/field/AttackArea.h"
#include "battle/field/Field.h"
#include "battle/field/FieldQueries.h"
#include "battle/flow/Units.h"
#include "battle/play/PopContactEvent.h"
#include "battle/play/SharedSkills.h"
#include "battle/play/SkillEnd.h"
#include "battle/play/SkillPoints.h"
#include "battle/play/SkillQueue.h"
#include "battle/store/BattleGlobals.h"
#include "battle/triggers/Trigger.h"
#include "battle/unit/SkillQueries.h"
#include "battle/unit/StateQueries.h"
#include "battle/unit/UnitDamage.h"
#include "battle/unit/UnitSkills.h"

#include <set>

namespace Zyn {
namespace {

using enum kBattleSideId;

/// Marks, during one look at the field, whom a skill has already chosen to heal.
constexpr kBattleState kChosen = kBattleState::PickedForHealing;

/// What is to become of a skill.
struct Switch {
    bool on = false;
    bool off = false;
};

/// On while the condition holds, and off while it doesn't.
Switch follows(const CharacterSkillInfo& skill, bool holds)
{
    return {!skill.active && holds, skill.active && !holds};
}

bool staysOn(const CharacterSkillInfo& skill)
{
    return skill.data().movementType == kMovementType::FieldConditionOnce;
}

/// One that is on already only plays once more: a new start would give it all its uses back.
SkillRecord& switchOn(ZynBattleData& unit, CharacterSkillInfo& skill)
{
    if (!skill.active) unit.skills.useSkillPreProcess(skill);
    return Trigger(unit).queue(skill);
}

/// The conditions that linked skills can have, too.
constexpr kActionType kLinkedConditions[] = {
    kActionType::FieldHpAtLeastAgain, kActionType::FieldHpAtLeastAgainChained,
    kActionType::FieldHpAtMostAgain, kActionType::FieldFriendsExactly, kActionType::FieldFriendsAtLeast};

/// With the skill its linked ones are forgotten, so those that have given something "while" go first.
void switchOff(ZynBattleData& unit, CharacterSkillInfo& skill)
{
    if (staysOn(skill)) return;
    for (const auto& linked : Skills(skill.linked))
        if (linked->active && isOneOf(linked->data().actionType, kLinkedConditions)) switchOff(unit, *linked);
    mRemoveSkill(unit, skill);
}

void apply(Switch change, ZynBattleData& unit, CharacterSkillInfo& skill)
{
    if (change.on) switchOn(unit, skill);
    if (change.off) switchOff(unit, skill);
}

/// Only the actor, while it holds time still.
bool timeRunsFor(const ZynBattleData& unit)
{
    return &unit == unit.battle().actor() || !mCheckBlockSkillStateHushfallActiveBody(unit.battle());
}

Skills fieldConditionSkills(const ZynBattleData& unit)
{
    Skills skills;
    for (const auto& skill : unit.skills.all())
        if (BattleSkillData::isMovementTypeFieldConditionGroup(skill->data().movementType, true) &&
            isAllowed(unit, *skill))
            skills.push_back(skill);
    return skills;
}

// --- The conditions

int friendsOf(const ZynBattleData& unit, const Headcount& count)
{
    return unit.mSide == Enemy ? count.others : count.own;
}

/// Nothing changes while the unit has the state that the skill names.
Switch byGauge(const ZynBattleData& unit, const CharacterSkillInfo& skill)
{
    const BattleSkillData& data = skill.data();
    if (hasState(unit, data.actionTypeParamSub)) return {};
    const int level = unit.battle().points.level();
    switch (data.actionType) {
    case kActionType::FieldGaugeAtMostLive:
    case kActionType::FieldGaugeAtMostLasting: return follows(skill, level <= data.actionTypeParam);
    case kActionType::FieldGaugeAtLeastLive: return follows(skill, level >= data.actionTypeParam);
    default: return {};
    }
}

bool isDuel(const Battle& battle)
{
    return mGetFieldUnitsSameForcesCount(battle, Own, 0) == 1 &&
           mGetFieldUnitsSameForcesCount(battle, Enemy, 0) == 1;
}

bool hasNoMoreUnits(const ZynBattleData& unit, Headcount count, bool visibleOnly)
{
    if (visibleOnly) {
        count.own = mGetFieldUnitsVisibleCount(unit.battle(), Own);
        count.others = mGetFieldUnitsVisibleCount(unit.battle(), Enemy);
    }
    return count.own == count.others || mIsLessFriendNum(unit.mSide, count.own, count.others);
}

bool isStanding(const ZynBattleData& unit)
{
    return !unit.isGadget() && !unit.isDead();
}

bool isInNeed(const ZynBattleData& unit, kBattleSideId side, const BattleSkillData& data)
{
    const double left = unit.damage.hpPercentLeft();
    return isStanding(unit) && sideFor(data.attackArea, unit) == side && left > 0 &&
           left <= data.actionTypeParamSub &&
           !(data.effectType == kEffectType::Heal && unit.isActiveState(kChosen));
}

/// Marks the friend that it has found.
bool choosesFriendInNeed(const ZynBattleData& unit, const CharacterSkillInfo& skill)
{
    const BattleSkillData& data = skill.data();
    if (unit.hpPercent() < data.actionTypeParam || !skill.mCheckMaxMovementUse()) return false;
    ZynBattleData* chosen = unit.battle().field.withoutWalls().find([&](const ZynBattleData& other) {
        return isInNeed(other, sideFor(data.attackArea, unit), data) &&
               mCheckAttackArea(&unit, other, data.attackArea, data.battleSkillId);
    });
    if (chosen) chosen->states.mSetState(kChosen, {.turns = 1, .power = 1});
    return chosen;
}

Switch mCheckFieldConditionSkill_MovementTypeFieldCondition(const ZynBattleData& unit,
                                                            const CharacterSkillInfo& skill,
                                                            const Headcount& count)
{
    Battle& battle = unit.battle();
    const int param = skill.data().actionTypeParam, friends = friendsOf(unit, count);
    switch (skill.data().actionType) {
    case kActionType::FieldFriendsAtMost: return follows(skill, friends <= param);
    case kActionType::FieldOutnumbered: return follows(skill, friends < count.own + count.others - friends);
    case kActionType::FieldHpAtLeast: return follows(skill, unit.damage.hpPercentLeft() >= param);
    case kActionType::FieldHpAtMost: return follows(skill, unit.hpPercent() <= param);
    case kActionType::FieldGaugeAtLeast: return follows(skill, battle.points.level() >= param);
    case kActionType::FieldGaugeAtMost: return follows(skill, battle.points.level() <= param);
    case kActionType::FieldBossPresent:
        return follows(skill, std::ranges::any_of(battle.field.sEnemyUnitsOnField, &ZynBattleData::mIsBoss));
    case kActionType::FieldElementsExactly:
        return follows(skill, mGetFieldElementSeparatelyNum(battle, unit.mSide) == param);
    case kActionType::FieldDuel: return hasState(unit, param) ? Switch() : follows(skill, isDuel(battle));
    case kActionType::FieldNotMoreUnits: return follows(skill, hasNoMoreUnits(unit, count, param > 0));
    case kActionType::FieldFavouriteSupporter:
        if (!DungeonData::sharedData().isSupporterFavorableFriend()) return {};
        return follows(skill, battle.field.withoutWalls().find(
                                  [](auto& other) { return other.mIsSupporter && isStanding(other); }));
    case kActionType::FieldFriendsAtLeast: return follows(skill, friends >= param);
    case kActionType::FieldFriendsExactly: return follows(skill, friends == param);
    // Fires and ends at once, as often as its uses allow.
    case kActionType::FieldFriendInNeed:
        return choosesFriendInNeed(unit, skill) ? Switch{true, true} : Switch();
    default: return byGauge(unit, skill);
    }
}

/// For the conditions that linked skills can have too.
Switch mCheckFieldConditionSkill_MovementTypeFieldConditionRecursive(const ZynBattleData& unit,
                                                                     const CharacterSkillInfo& skill,
                                                                     const Headcount& count)
{
    const int param = skill.data().actionTypeParam, friends = friendsOf(unit, count);
    const auto whileUsesLast = [&](bool holds) {
        return Switch{holds && (!skill.active || skill.useCounter > 0),
                      !holds && skill.active && skill.useCounter <= 0};
    };
    switch (skill.data().actionType) {
    case kActionType::FieldHpAtLeastAgain:
    case kActionType::FieldHpAtLeastAgainChained: return whileUsesLast(unit.damage.hpPercentLeft() >= param);
    case kActionType::FieldHpAtMostAgain: return whileUsesLast(unit.hpPercent() <= param);
    case kActionType::FieldFriendsExactly: return follows(skill, friends == param);
    case kActionType::FieldFriendsAtLeast: return follows(skill, friends >= param);
    default: return {};
    }
}

void updateSkillsOf(ZynBattleData& unit, const Headcount& count)
{
    for (const auto& skill : fieldConditionSkills(unit)) {
        Switch change = mCheckFieldConditionSkill_MovementTypeFieldCondition(unit, *skill, count);
        change.on &= skill->mCheckMovementCondition();
        apply(change, unit, *skill);
        visit({skill}, [&](CharacterSkillInfo& part) {
            Switch again = mCheckFieldConditionSkill_MovementTypeFieldConditionRecursive(unit, part, count);
            again.on &= part.mCheckMaxMovementUse();
            apply(again, unit, part);
        });
    }
}

// --- Leader skills

/// Helps the first own unit that needs it; true when there was one.
bool mSetActionHPRateAboveSkill_LS(Battle& battle, CharacterSkillInfo& leaderSkill)
{
    if (leaderSkill.useCounter <= 0) return false;
    Skills parts = leaderSkill.linked;
    parts.insert(parts.begin(), &leaderSkill);
    for (ZynBattleData& unit : battle.field.withoutWalls()) {
        Trigger trigger(unit);
        for (const auto& part : parts) {
            if (part->useCounter <= 0 || !isInNeed(unit, Own, part->data())) continue;
            trigger.queue(*part);
        }
        if (trigger.hasQueued()) return true;
    }
    return false;
}

Switch byHeadcount(const CharacterSkillInfo& leaderSkill, const Headcount& count)
{
    const int param = leaderSkill.data().actionTypeParam;
    switch (leaderSkill.data().actionType) {
    case kActionType::FieldFriendsAtMost: return follows(leaderSkill, count.own <= param);
    case kActionType::FieldOutnumbered:
        return count.own == count.others ? Switch() : follows(leaderSkill, count.own < count.others);
    case kActionType::FieldFriendsExactly: return follows(leaderSkill, count.own == param);
    case kActionType::FieldFriendsAtLeast: return follows(leaderSkill, count.own >= param);
    default: return {};
    }
}

/// True when it has queued something.
bool updateLeaderSkill(Battle& battle, CharacterSkillInfo& skill, const Headcount& count)
{
    if (skill.data().actionType == kActionType::FieldFriendInNeed)
        return mSetActionHPRateAboveSkill_LS(battle, skill);
    const Switch change = byHeadcount(skill, count);
    if (change.off) {
        if (!staysOn(skill)) takeStatesBack(battle, skill);
        skill.mMovementEnd(true);
    }
    if (!change.on) return false;
    skill.mSetMovement();
    // What it gave has come back with the saved battle.
    if (globals().sResumed) return false;

    bool queued = false;
    for (ZynBattleData& unit : battle.field.ordinary()) {
        if (unit.getSide() != Own || !timeRunsFor(unit)) continue;
        Trigger(unit).queue(skill);
        queued = true;
    }
    return queued;
}

void updateSmashSkillsOf(ZynBattleData& unit)
{
    for (const auto& skill : Skills(unit.skills.all())) {
        const BattleSkillData::SmashCondition& condition = skill->data().smashCondition;
        if (condition.hpRates.empty() || !isActiveSmashSkill(unit, skill)) continue;
        const Switch change = follows(*skill, condition.isMeetState(unit.mGetCurrentHpRate()));
        if (change.on) switchOn(unit, *skill).attackUpEffect = true;
        if (change.off) mRemoveSkill(unit, *skill);
    }
}

// --- The gauge

/// It has been given, but acts only when the unit next takes its damage.
bool awaitsState(const ZynBattleData& unit, int state)
{
    return std::ranges::any_of(unit.states.mResultStates,
                               [=](const StateData& coming) { return numberOf(coming.id()) == state; });
}

bool gaugeHasCrossed(const ZynBattleData& unit, const BattleSkillData& data)
{
    const int level = unit.battle().points.level();
    const bool isMarked = hasState(unit, data.actionTypeParamSub);
    if (data.actionType == kActionType::GaugeRisesTo)
        return !isMarked && !awaitsState(unit, data.actionTypeParamSub) && level >= data.actionTypeParam;
    return data.actionType == kActionType::GaugeFallsTo && isMarked && level <= data.actionTypeParam;
}

bool waitsAlready(const ZynBattleData& unit, const BattleSkillData& data)
{
    return std::ranges::any_of(unit.battle().queue.records(), [&](const SkillRecord& record) {
        return record.attackBody == &unit && record.skillData().battleSkillId == data.battleSkillId;
    });
}

Then mCheckFieldConditionSkill_Single(Trigger& trigger, CharacterSkillInfo& skill)
{
    const ZynBattleData& unit = *trigger.unit;
    const BattleSkillData& data = skill.data();
    if (!skill.active || skill.mCheckEnd() || !skill.checkSkillTimeCount()) return Then::SkipLinked;
    if (!gaugeHasCrossed(unit, data) || waitsAlready(unit, data)) return Then::Linked;
    if (data.attackArea.areaType != kAreaType::Self)
        trigger.fire(skill);
    else if (data.noTarget || mCheckAttackArea(&unit, unit, data.attackArea, data.battleSkillId))
        trigger.queue(skill);
    return Then::Linked;
}

/// True when something was queued.
bool askGaugeThresholds(Battle& battle)
{
    if (globals().sResumed) return false;
    bool queued = false;
    for (ZynBattleData& unit : battle.field.present()) {
        if (unit.isDead() || !isUseSkillCondition(unit, false) || !timeRunsFor(unit)) continue;
        Trigger trigger(unit);
        for (const auto& skill : unit.skills.all())
            if (isAllowed(unit, *skill) && mCheckFieldConditionSkill_Single(trigger, *skill) == Then::Linked)
                walk(trigger, skill->linked, mCheckFieldConditionSkill_Single);
        queued |= trigger.hasQueued();
    }
    return queued;
}

} // namespace

bool mUpdateFieldConditonSkill(Battle& battle)
{
    const int before = battle.queue.addedSoFar();
    const auto hasQueued = [&] { return battle.queue.addedSoFar() > before; };
    const Headcount count(battle);
    for (ZynBattleData& unit : battle.field.ordinary())
        if (timeRunsFor(unit)) updateSkillsOf(unit, count);
    if (mSearchStateAllUnitInWorld(battle, kChosen)) mRemoveStateAllUnitInWorld(battle, kChosen);

    if (!hasQueued()) {
        const Rolled rolled(battle.shared.leaderSkills);
        for (const auto& skill : battle.shared.leaderSkills)
            if (updateLeaderSkill(battle, *skill, count)) break;
    }
    for (ZynBattleData& unit : battle.field.ordinary())
        if (timeRunsFor(unit)) updateSmashSkillsOf(unit);

    if (!hasQueued()) return false;
    PopContactEvent(battle);
    return true;
}

bool mCheckFieldConditionSkill(Battle& battle)
{
    return askGaugeThresholds(battle) && PopContactEvent(battle);
}

void updateFieldConditionSkillRealTime(Battle& battle)
{
    for (ZynBattleData& unit : battle.field.ordinary()) {
        if (unit.mSide != Own) continue;
        for (const auto& skill : fieldConditionSkills(unit)) {
            const Switch change = byGauge(unit, *skill);
            if (change.on && skill->mCheckMovementCondition() && !unit.isDead()) switchOn(unit, *skill);
            if (!change.off || staysOn(*skill)) continue;
            battle.queue.mRemoveAttackStack(*skill);
            switchOff(unit, *skill);
            battle.queue.removeUseSkillFromList(&unit, skill->data().battleSkillId);
        }
    }
}

void mCheckFieldConditionSkill_RealTime(Battle& battle)
{
    askGaugeThresholds(battle);
}

void mCheckGaugeSkill(Battle& battle, bool pointsRose)
{
    if (!pointsRose) return;
    for (ZynBattleData& unit : battle.field.living()) {
        visit(unit.skills.all(), [&](CharacterSkillInfo& skill) {
            if (skill.data().actionType == kActionType::GaugeRises && skill.isInForce() &&
                skill.checkSkillTimeCount())
                Trigger(unit).queue(skill);
        });
    }
}

void mCheckGaugeSkill_ActiveUnit(Battle& battle)
{
    ZynBattleData* actor = battle.actor();
    if (!actor) return;
    visit(actor->skills.all(), [&](CharacterSkillInfo& skill) {
        const BattleSkillData& data = skill.data();
        if (data.actionType == kActionType::GaugeChangeAsActor && skill.isInForce() &&
            skill.checkSkillTimeCount() && battle.points.level() >= data.actionTypeParam)
            Trigger(*actor).queue(skill);
    });
}

int mGetFieldElementSeparatelyNum(const Battle& battle, kBattleSideId side)
{
    if (side == None) return 0;
    std::set<kElement> elements;
    for (const ZynBattleData* unit : unitsOnField(battle, side))
        if (unit->mSide == side) elements.insert(getElement(*unit));
    return static_cast<int>(elements.size());
}

bool checkAttackAreaLeaderSkills(ZynBattleData& unit, kEffectType effect)
{
    return findSkill(unit.battle().shared.leaderSkills, [&](const CharacterSkillInfo& skill) {
        const BattleAttackAreaData& area = skill.data().attackArea;
        return skill.active && skill.data().effectType == effect &&
               (area.areaType != kAreaType::Everywhere || mCheckAttackArea(nullptr, unit, area));
    });
}

} // namespace Zyn
