#include "battle/triggers/Repop.h"

#include "battle/Battle.h"
#include "battle/field/AttackArea.h"
#include "battle/field/Field.h"
#include "battle/field/FieldQueries.h"
#include "battle/flow/Flow.h"
#include "battle/flow/Order.h"
#include "battle/flow/Units.h"
#include "battle/input/SkillButton.h"
#include "battle/kinds/KnownIds.h"
#include "battle/menus/Menus.h"
#include "battle/play/SharedSkills.h"
#include "battle/play/SkillQueue.h"
#include "battle/store/MasterTables.h"
#include "battle/store/PartyChoice.h"
#include "battle/triggers/Trigger.h"
#include "battle/triggers/Turn.h"
#include "battle/unit/UnitDamage.h"
#include "battle/unit/UnitSkills.h"
#include "battle/unit/ZynBattleData.h"
#include "battle/view/Hud.h"

namespace Zyn {
namespace {

using enum kBattleSideId;

// --- Once for all who have entered

bool answersOnce(const CharacterSkillInfo& skill, bool friendsEntered)
{
    const kActionType kind = skill.data().actionType;
    return skill.mCheckSuccess() && !isSpent(skill) &&
           (friendsEntered ? isOneOf(kind, {kActionType::FriendRepopOnce, kActionType::FriendRepopOnce2})
                           : kind == kActionType::EnemyRepopOnce);
}

bool mSetRepopReactionOneTimeSkillEffectEventLeaderSkill(Battle& battle, kBattleSideId side)
{
    return ask(battle, battle.shared.leaderSkills, [&](Trigger& trigger, CharacterSkillInfo& skill) {
        const BattleSkillData& data = skill.data();
        const bool isOver =
            data.timeType == TimeType::kTurns && battle.turn.mTurnNumber >= data.actionTypeParam;
        if (!answersOnce(skill, side == Own) || isOver || !trigger.findsTarget(skill)) return Then::Linked;
        const bool keepsTargets =
            (data.actionType == kActionType::FriendRepopOnce && data.actionTypeParam == 1) ||
            (data.actionType == kActionType::FriendRepopOnce2 && data.actionTypeParamSub == 1);
        trigger.queue(skill, {.targets = keepsTargets ? trigger.found : Units()}).repopCount =
            battle.wave.repopCount;
        return Then::Linked;
    });
}

// --- For each who has entered

bool actsOnArrival(const ZynBattleData& unit)
{
    return std::ranges::any_of(unit.skills.all(), [](const auto& skill) {
        return KnownSkill::isOfFamily(skill->data().battleSkillId, KnownSkill::kActsOnArrival);
    });
}

/// Between two turns it needs no entry: it gets one with all others.
void letActAtOnce(ZynBattleData& entered)
{
    Battle& battle = entered.battle();
    std::list<OrderData>& order = battle.order.mOrderList;
    if (order.empty()) return;
    if (entered.getSide() == Own) {
        order.insert(std::next(order.begin()), {.side = Own, .freeChoice = true});
        return;
    }
    // The front entry of a running action is taken out when that ends.
    const bool actionRuns = battle.flow.isIn({kStepBattle, kStepActionEnd});
    order.insert(std::next(order.begin(), actionRuns), {.side = Enemy, .unit = &entered});
}

/// An enemy waits by its count.
void letWaitForNextTurn(ZynBattleData& entered)
{
    const bool losesAction = entered.mSide == Own;
    if (losesAction) entered.skills.mDecContinuityCount();
    entered.damage.mActionEndProcess(losesAction, false);
}

bool greetsNewcomers(const CharacterSkillInfo& leaderSkill)
{
    return leaderSkill.mCheckSuccess() && leaderSkill.data().actionType == kActionType::Repop;
}

void askLeaderSkillsAimedAt(ZynBattleData& entered)
{
    for (const auto& skill : entered.battle().shared.leaderSkills) {
        const BattleAttackAreaData& area = skill->data().attackArea;
        if (greetsNewcomers(*skill) && area.areaType == kAreaType::Contact &&
            mCheckAttackArea(nullptr, entered, area))
            Trigger(entered.battle()).queue(*skill, {.targets = {&entered}});
    }
}

void askOtherLeaderSkills(const ZynBattleData& entered)
{
    Trigger trigger(entered.battle());
    for (const auto& skill : trigger.battle.shared.leaderSkills) {
        const BattleSkillData& data = skill->data();
        const auto side = static_cast<kBattleSideId>(data.actionTypeParam);
        if (!greetsNewcomers(*skill) || data.attackArea.areaType == kAreaType::Contact ||
            (isOneOf(side, {Own, Enemy}) && side != entered.getSide()))
            continue;
        if (data.noTarget || trigger.findsTarget(*skill)) trigger.queue(*skill);
    }
}

void queueAt(ZynBattleData& entered, Trigger& trigger, CharacterSkillInfo& skill)
{
    if (isSkillActiveWhenRepop(skill.data().attackArea, entered))
        trigger.queue(skill, {.targets = {&entered}});
}

/// These look one level deep, and go by no roll.
void askAreaWatchers(ZynBattleData& entered)
{
    for (ZynBattleData& unit : entered.battle().field.all()) {
        if (!isFighter(unit)) continue;
        Trigger trigger(unit);
        for (const auto& skill : unit.skills.all()) {
            if (skill->runsAs(kActionType::RepopInArea)) queueAt(entered, trigger, *skill);
            for (const auto& linked : skill->linked)
                if (linked->data().actionType == kActionType::RepopInArea) queueAt(entered, trigger, *linked);
        }
    }
}

void cancelEnemyRecords(Battle& battle)
{
    const auto isEnemys = [](const SkillRecord& record) {
        return record.attackData && record.attackData->getSide() == Enemy;
    };
    for (const SkillRecord& record : battle.queue.takeAll(isEnemys))
        if (record.skillInfo) record.attackData->skills.cancelSkill(*record.skillInfo);
}

void mSetRepopReactionSkill(ZynBattleData& entered)
{
    const auto rule = [&](Trigger& trigger, CharacterSkillInfo& skill) {
        if (skill.mCheckEnd() || !skill.mCheckSuccess()) return Then::Linked;
        const ZynBattleData& unit = *trigger.unit;
        const kActionType kind = skill.data().actionType;
        if (kind == kActionType::RepopCancelsEnemies && unit.mIsLeader) cancelEnemyRecords(trigger.battle);
        if ((kind == kActionType::RepopInAreaAsLeader && unit.mIsLeader) ||
            (kind == kActionType::RepopInAreaInState && hasState(unit, skill.data().actionTypeParam)))
            queueAt(entered, trigger, skill);
        return Then::Linked;
    };
    for (ZynBattleData& unit : entered.battle().field.all())
        if (isFighter(unit)) ask(unit, rule);
}

// --- From the reserve, whose members have definitions, but no running skills

using Definitions = std::vector<const BattleSkillData*>;

UnitsOnField reserve(Battle& battle)
{
    UnitsOnField taken = listUpUnitInBattle(battle, Own), members;
    while (BattleUnitData* member = gGetFreePartyMemberData(taken, Reserve::Everybody)) {
        taken.push_back(member);
        members.push_back(member);
    }
    return members;
}

Definitions load(const BattleUnitData& member, const std::vector<SkillInfo>& skills)
{
    Definitions definitions;
    for (const SkillInfo& skill : skills)
        if (skill.skillId > 0) definitions.push_back(gAddBattleSkillData(skill.skillId, 0, member.cardKey));
    std::erase(definitions, nullptr);
    return definitions;
}

Definitions abilitiesOf(const BattleUnitData& member)
{
    std::vector skills = member.card->supportSkills;
    skills.push_back(member.card->imitateSupportSkill.skill);
    for (const QuestCardInfo::ImitateSkill& imitated : member.card->attachmentsImitateSupportSkills)
        skills.push_back(imitated.skill);
    return load(member, skills);
}

/// Shows `see` the definition and, if it answers true, those that are added and chained to it.
void walkDefinition(const BattleSkillData& data, const std::function<bool(const BattleSkillData&)>& see)
{
    if (!see(data)) return;
    for (const auto* parts : {&data.addSkills, &data.chainSkills})
        for (const BattleSkillData& part : *parts)
            walkDefinition(part, see);
}

/// Notes a use, unless `most` are noted already.
bool takeUse(std::vector<int32_t>& used, const BattleSkillData& data, int most)
{
    if (std::ranges::count(used, data.battleSkillId) >= most) return false;
    used.push_back(data.battleSkillId);
    return true;
}

SkillRecord& queueFromReserve(Battle& battle, const BattleUnitData& member, const BattleSkillData& data)
{
    ZynBattleData* user = battle.field.sMyUnitOnStandBy;
    if (member.state->doubleStandby) {
        const auto& doubles = battle.field.sMyUnitsOnDoubleStandBy;
        const auto found = doubles.find(member.cardKey);
        user = found == doubles.end() ? nullptr : found->second;
    }
    return battle.queue.add({.attackData = user, .skillInfo = fromSource(data), .showContactEffect = false});
}

void setStandBySkill_RepopReaction_Single(Battle& battle, BattleUnitData& member, const Definitions& skills,
                                          kBattleSideId side, bool chosenStandbyEntered)
{
    for (const BattleSkillData* skill : skills) {
        walkDefinition(*skill, [&](const BattleSkillData& data) {
            const bool fires =
                side == Own ? chosenStandbyEntered && data.actionType == kActionType::InReserveFriendRepop
                            : data.actionType == kActionType::InReserveEnemyRepop;
            const int most = data.movementUseMax > 0 ? data.movementUseMax : std::numeric_limits<int>::max();
            if (fires && takeUse(member.state->usedStandbySkills, data, most))
                queueFromReserve(battle, member, data).repopCount = battle.wave.repopCount;
            return true;
        });
    }
}

} // namespace

bool mSetRepopSkillEffectEvent(ZynBattleData& entered)
{
    Battle& battle = entered.battle();
    const int before = battle.queue.addedSoFar();
    const Rolled leaderSkills(battle.shared.leaderSkills);
    const Rolled roundSkills(battle.shared.roundSkillArray);
    const Rolled itsOwn(entered);

    Trigger trigger(entered);
    askEntranceSkills(trigger);
    setStandBySkill(battle);
    if (actsOnArrival(entered))
        letActAtOnce(entered);
    else
        letWaitForNextTurn(entered);
    if (entered.getSide() == Enemy) battle.hud.mUpdateEnemyCount();

    askLeaderSkillsAimedAt(entered);
    askAreaWatchers(entered);
    mSetRepopReactionSkill(entered);
    askOtherLeaderSkills(entered);
    return battle.queue.addedSoFar() > before;
}

bool mSetRepopReactionOneTimeSkillEffectEvent(Battle& battle, kBattleSideId side)
{
    const auto rule = [&](Trigger& trigger, CharacterSkillInfo& skill) {
        if (answersOnce(skill, trigger.unit->getSide() == side) && trigger.findsTarget(skill))
            trigger.queue(skill).repopCount = battle.wave.repopCount;
        return Then::Linked;
    };
    bool queued = false;
    for (ZynBattleData& unit : battle.field.all())
        if (isFighter(unit)) queued |= ask(unit, rule);
    queued |= mSetRepopReactionOneTimeSkillEffectEventLeaderSkill(battle, side);
    return queued;
}

void mCallBackSkillRepopReaction(Battle& battle)
{
    if (battle.wave.repopCount > 0) mSetRepopReactionOneTimeSkillEffectEvent(battle, Enemy);
}

bool setStandBySkill(Battle& battle)
{
    const int before = battle.queue.addedSoFar();
    for (BattleUnitData* member : reserve(battle)) {
        for (const BattleSkillData* skill : abilitiesOf(*member)) {
            walkDefinition(*skill, [&](const BattleSkillData& data) {
                if (!checkActionTypeStandBySkill(data.actionType)) return true;
                const int most = data.movementUseMax == 0 ? 1 : data.movementUseMax;
                if (!takeUse(member->state->usedStandbySkills, data, most)) return false;
                queueFromReserve(battle, *member, data);
                return true;
            });
        }
    }
    return battle.queue.addedSoFar() > before;
}

void setStandBySkill_RepopReaction(Battle& battle, kBattleSideId side)
{
    for (BattleUnitData* member : reserve(battle))
        setStandBySkill_RepopReaction_Single(battle, *member, abilitiesOf(*member), side, false);
}

void setStandBySkill_RepopReaction_CommandSkill(Battle& battle, kBattleSideId side, bool chosenStandbyEntered)
{
    for (BattleUnitData* member : reserve(battle))
        setStandBySkill_RepopReaction_Single(battle, *member, load(*member, member->card->commandSkills),
                                             side, chosenStandbyEntered);
}

void setUsedDoubleStandBySkill(Battle&, BattleUnitData& member)
{
    for (const BattleSkillData* skill : abilitiesOf(member)) {
        walkDefinition(*skill, [&](const BattleSkillData& data) {
            if (data.effectType == kEffectType::SecondReserve)
                takeUse(member.state->usedDoubleStandbySkills, data, data.movementUseMax);
            return true;
        });
    }
}

void removeDoubleStandBySkillUnit(Battle& battle, BattleUnitData& member)
{
    battle.field.sMyUnitsOnDoubleStandBy.erase(member.cardKey);
}

void mCancelStandbySkill(Battle& battle, bool changesStep)
{
    ZynBattleData* unit = battle.action.mOperateBody;
    if (!unit || !battle.flow.isOperational()) return;
    battle.action.mActiveBody = unit;
    const engine::Ref<CharacterSkillInfo> skill = unit->skills.mGetUseSkill(false);
    const bool hadSuspended = mRemoveStandbySkill(*unit, skill);
    battle.menus.removeSkillInfoView();
    if (!changesStep) return;

    battle.flow.changeStep(hadSuspended ? kStepBattle : kStepOperate);
}

} // namespace Zyn
