// The skills of a wave's start. Most of them also fire for a unit that enters later.

#include "battle/triggers/Turn.h"

#include "battle/Battle.h"
#include "battle/field/Field.h"
#include "battle/field/FieldQueries.h"
#include "battle/modes/QuestMode.h"
#include "battle/play/PopContactEvent.h"
#include "battle/play/SharedSkills.h"
#include "battle/play/SkillQueue.h"
#include "battle/resume/BattleResumeDatabase.h"
#include "battle/store/BattleGlobals.h"
#include "battle/store/BattleRandom.h"
#include "battle/store/PartyChoice.h"
#include "battle/triggers/FieldCondition.h"
#include "battle/triggers/Repop.h"
#include "battle/triggers/Trigger.h"
#include "battle/unit/StateQueries.h"
#include "battle/unit/UnitSkills.h"
#include "battle/view/Hud.h"
#include "game/ui/bar/HeaderData.h"

namespace Zyn {
namespace {

using enum kBattleSideId;

/// The `sRoundStartMode` of a wave that is restored.
constexpr int kResumedStart = 2;

/// What the player's side fires again when its wave is resumed, and what enemies fire then.
constexpr kActionType kOwnWhenResumed[] = {
    kActionType::RoundStartByPlace,         kActionType::RoundStartByPlaceUnnamed,
    kActionType::RoundStartUpToWave,        kActionType::RoundStartFromWave,
    kActionType::RoundStartLastWave,        kActionType::RoundStartWithCharm,
    kActionType::RoundStartLeaderWithCharm, kActionType::RoundStartElementsAtLeast,
    kActionType::RoundStartElementsExactly, kActionType::RoundStartNotOutnumbered,
    kActionType::RoundStartOwnLeader,       kActionType::RoundStartSpareCost,
    kActionType::RoundStartOnlyElements,    kActionType::RoundStartOrRepopMaxHpAtLeast,
    kActionType::RoundStartChipsAtMost};
constexpr kActionType kEnemiesWhenResumed[] = {kActionType::RoundStartAlsoResumed,
                                               kActionType::RepopAlsoResumed};
/// The wave's own skills fire by their kind alone.
constexpr kActionType kRoundSkills[] = {
    kActionType::RoundStartOrRepop,       kActionType::RoundStart,
    kActionType::RoundStartByPlace,       kActionType::RoundStartFriendsAtLeast,
    kActionType::RoundStartAsComeback,    kActionType::RoundStartByPlaceUnnamed,
    kActionType::RoundStartOnlyWithCharm, kActionType::RoundStartForFirstUnit};
constexpr kActionType kRoundSkillsWhenResumed[] = {
    kActionType::RoundStartByPlace,         kActionType::RoundStartElementsAtLeast,
    kActionType::RoundStartAsComeback,      kActionType::RoundStartByPlaceUnnamed,
    kActionType::RoundStartElementsExactly, kActionType::RoundStartNotOutnumbered,
    kActionType::RoundStartOnlyElements};

enum class Moment { WaveStart, Entrance };

bool isPlayersCard(const ZynBattleData& unit)
{
    return unit.mUnitData && !unit.mUnitData->enemy;
}

bool hasCharm(const ZynBattleData& unit)
{
    return isPlayersCard(unit) && unit.card().remainingCharm > 0;
}

bool hasPlaceInTeam(const ZynBattleData& unit, int place)
{
    enum { kLeader = 1, kMember = 2, kAnyCard = 3 };
    switch (place) {
    case kLeader: return isPlayersCard(unit) && unit.mIsLeader;
    case kMember: return isPlayersCard(unit) && !unit.mIsLeader && !unit.mIsStandby;
    case kAnyCard: return isPlayersCard(unit);
    default: return true;
    }
}

/// For the conditions that ask for no unit, so that a leader skill can meet them too.
Firing firingByField(Battle& battle, const BattleSkillData& data, Moment moment)
{
    const int param = data.actionTypeParam;
    const bool atStart = moment == Moment::WaveStart;
    switch (data.actionType) {
    case kActionType::RoundStartOrRepop: return true;
    case kActionType::Repop:
    case kActionType::TurnStartNotingTargets: return !atStart;
    case kActionType::RoundStart: return atStart;
    case kActionType::RoundStartFriendsAtLeast: return atStart && Headcount(battle).own >= param;
    case kActionType::RoundStartElementsAtLeast:
    case kActionType::RoundStartElementsExactly:
        return gCheckFieldElementKinds(battle, static_cast<kBattleSideId>(data.actionTypeParamSub), param,
                                       data.actionType);
    case kActionType::RoundStartNotOutnumbered: {
        const Headcount count(battle);
        return count.others <= count.own;
    }
    case kActionType::RoundStartFallenAtLeast: {
        const int fallen = countFallenOfTeam(battle), copies = data.actionTypeParamSub == 1 ? fallen : 1;
        return {atStart && fallen >= param && copies > 0, copies};
    }
    case kActionType::RoundStartSpareCost:
        return HeaderData::getData().getMaxCost() > DungeonData::sharedData().getDeckData().totalCost;
    default: return false;
    }
}

Firing firingOf(const Trigger& trigger, const CharacterSkillInfo& skill, Moment moment)
{
    Battle& battle = trigger.battle;
    const BattleSkillData& data = skill.data();
    if (!trigger.unit) return firingByField(battle, data, moment);

    const ZynBattleData& unit = *trigger.unit;
    const DungeonData& quest = DungeonData::sharedData();
    const int param = data.actionTypeParam, wave = quest.getNowRoundNumber();
    const bool atStart = moment == Moment::WaveStart;
    switch (data.actionType) {
    case kActionType::RepopElementsAtLeast:
        return !atStart && mGetFieldElementSeparatelyNum(battle, unit.mSide) >= param;
    case kActionType::RepopEnemyElementsAtLeast:
        return !atStart && mGetFieldElementSeparatelyNum(battle, opposite(unit.mSide)) >= param;
    case kActionType::RepopElementsAtMost:
        return !atStart && mGetFieldElementSeparatelyNum(battle, unit.mSide) <= param;
    case kActionType::RoundStartOnlyWithCharm: return atStart && hasCharm(unit);
    case kActionType::RoundStartAsLeader: return atStart && unit.mIsLeader;
    case kActionType::RoundStartMaxHpAtLeast: return atStart && unit.mGetMaxHp() >= param;
    case kActionType::RoundStartMaxHpAtMost: return atStart && unit.mGetMaxHp() <= param;
    case kActionType::RoundStartUpToWave: return isPlayersCard(unit) && (param < 0 || wave <= param);
    case kActionType::RoundStartFromWave: return isPlayersCard(unit) && param >= 0 && wave >= param;
    case kActionType::RoundStartLastWave: return isPlayersCard(unit) && mIsLastRound();
    case kActionType::RoundStartByPlace:
    case kActionType::RoundStartByPlaceUnnamed: return hasPlaceInTeam(unit, param);
    case kActionType::RoundStartHpAtLeast: return unit.hpPercent() >= param;
    case kActionType::RoundStartHpAtMost: return unit.hpPercent() <= param;
    case kActionType::RoundStartWithCharm: return hasCharm(unit);
    case kActionType::RoundStartOrRepopAsLeader: return unit.mIsLeader;
    case kActionType::RoundStartLeaderWithCharm: return unit.mIsLeader && hasCharm(unit);
    case kActionType::RoundStartOwnLeader: return unit.mIsLeader && unit.getSide() == Own;
    case kActionType::RoundStartOnlyElements: return mCheckFieldElement_MaxTwo_Self(skill, unit);
    case kActionType::RoundStartOrRepopMaxHpAtLeast: return unit.mGetMaxHp() >= param;
    case kActionType::RoundStartChipsAtMost:
        return !unit.mIsSupporter && (param < 0 || unit.mGetUsableSoulChipNum() <= param);
    case kActionType::RoundStartAsComeback:
        return isPlayersCard(unit) && !unit.mIsSupporter &&
               isOneOf(unit.mCardId, quest.getDeckData().comebackCardIds);
    case kActionType::RepopAlsoResumed: return unit.getSide() == Enemy;
    default: return firingByField(battle, data, moment);
    }
}

Firing firingWhenResumed(const Trigger& trigger, const CharacterSkillInfo& skill)
{
    const kActionType kind = skill.data().actionType;
    if (trigger.unit && trigger.unit->getSide() == Enemy) return isOneOf(kind, kEnemiesWhenResumed);
    return isOneOf(kind, kOwnWhenResumed) ? firingOf(trigger, skill, Moment::WaveStart) : false;
}

/// Nothing for a linked skill that takes no part in the lot; else whether it is in it now.
std::optional<bool> isInLot(const Trigger& trigger, const CharacterSkillInfo& linked, int parentsPercent)
{
    switch (linked.data().actionType) {
    case kActionType::RoundStartOneOf: return true;
    case kActionType::RoundStartHpAtLeast: return trigger.unit && trigger.unit->hpPercent() >= parentsPercent;
    case kActionType::RoundStartHpAtMost: return trigger.unit && trigger.unit->hpPercent() <= parentsPercent;
    default: return std::nullopt;
    }
}

void mCheckRoundStartOrPopSkillEvet_Single(Trigger& trigger, CharacterSkillInfo& skill, Moment moment)
{
    if (!skill.mCheckSuccess()) return;
    const BattleSkillData& data = skill.data();
    const bool resumes = moment == Moment::WaveStart && isResumedWaveStart();
    if (!resumes && data.actionType == kActionType::RoundStartForFirstUnit) {
        if (ZynBattleData* first = firstOwnUnit(trigger.battle)) Trigger(*first).fire(skill);
        return;
    }
    if (const Firing firing =
            resumes ? firingWhenResumed(trigger, skill) : firingOf(trigger, skill, moment)) {
        trigger.fire(skill, {.copies = firing.copies});
        if (data.actionType == kActionType::TurnStartNotingTargets && trigger.unit)
            trigger.unit->mLastTurnStartTargetCount = static_cast<int>(trigger.found.size());
    }

    Skills lot;
    for (const auto& linked : skill.linked) {
        const std::optional<bool> isIn = isInLot(trigger, *linked, data.actionTypeParam);
        if (!isIn)
            mCheckRoundStartOrPopSkillEvet_Single(trigger, *linked, moment);
        else if (*isIn)
            lot.push_back(linked);
    }
    if (!lot.empty()) trigger.fire(*lot[getRandom(0, static_cast<int>(lot.size()) - 1)]);
}

Then atWaveStart(Trigger& trigger, CharacterSkillInfo& skill)
{
    mCheckRoundStartOrPopSkillEvet_Single(trigger, skill, Moment::WaveStart);
    return Then::SkipLinked;
}

Then asRoundSkill(Trigger& trigger, CharacterSkillInfo& skill)
{
    const kActionType kind = skill.data().actionType;
    const bool isDue =
        isResumedWaveStart() ? isOneOf(kind, kRoundSkillsWhenResumed) : isOneOf(kind, kRoundSkills);
    if (isDue && skill.mCheckSuccess()) trigger.fire(skill);
    return Then::SkipLinked;
}

/// The skill and all that are linked to it, as far as they are of that kind.
void fireAllOfKind(Trigger& trigger, CharacterSkillInfo& root, kActionType kind)
{
    visit({&root}, [&](CharacterSkillInfo& skill) {
        if (skill.mCheckSuccess() && skill.data().actionType == kind) trigger.fire(skill);
    });
}

Then beforeWaveStart(Trigger& trigger, CharacterSkillInfo& skill)
{
    if (!isResumedWaveStart()) fireAllOfKind(trigger, skill, kActionType::BeforeRoundWaitTap);
    fireAllOfKind(trigger, skill, kActionType::BeforeRepop);
    return Then::SkipLinked;
}

bool startsAgain(const ZynBattleData& unit)
{
    return unit.getSide() != Enemy || unit.skills.hasRoundStartContinueEnemySkill() ||
           unit.skills.hasPopContinueEnemySkill();
}

} // namespace

bool isResumedWaveStart()
{
    return globals().sRoundStartMode == kResumedStart;
}

int countFallenOfTeam(const Battle& battle)
{
    const auto indestructible =
        std::ranges::count_if(battle.field.sMyUnitsOnField, [](const ZynBattleData* unit) {
            return unit->isActiveState(kBattleState::Indestructible);
        });
    return gGetPartyMemberMax() - static_cast<int>(indestructible) - gGetPartyMemberNum();
}

ZynBattleData* firstOwnUnit(const Battle& battle)
{
    return battle.field.ordinary().find([](const ZynBattleData& unit) { return unit.getSide() == Own; });
}

bool mCheckBeforeRoundStartSkillEvent(Battle& battle)
{
    if (!battle.turn.once(Once::BeforeRoundStart)) return false;
    bool queued = false;
    for (ZynBattleData& unit : battle.field.ordinary())
        if (isUseSkillCondition(unit, false)) queued |= ask(unit, beforeWaveStart);
    if (queued) PopContactEvent(battle);
    return queued;
}

bool mCheckRoundStartSkillEvet(Battle& battle)
{
    if (!battle.turn.once(Once::RoundStart)) return false;
    const int before = battle.queue.addedSoFar();
    for (ZynBattleData& unit : battle.field.ordinary())
        if ((!isResumedWaveStart() || startsAgain(unit)) && isUseSkillCondition(unit, false))
            ask(unit, atWaveStart);
    setStandBySkill(battle);
    ask(battle, battle.shared.leaderSkills, atWaveStart);
    ask(battle, battle.shared.roundSkillArray, asRoundSkill);

    const bool queued = battle.queue.addedSoFar() > before;
    PopContactEvent(battle);
    return queued;
}

void askEntranceSkills(Trigger& entered)
{
    for (const auto& skill : Skills(entered.unit->skills.all())) {
        fireAllOfKind(entered, *skill, kActionType::BeforeRepop);
        mCheckRoundStartOrPopSkillEvet_Single(entered, *skill, Moment::Entrance);
    }
}

bool mCheckResumeStartRepopEnemySkillEvent(Battle& battle)
{
    // Once, also when nobody has such a skill.
    globals().sIsLimitBattleRepopSkillEffectTriggerd = false;
    if (!battle.mode.hasWalls()) return false;
    const std::vector<int64_t> newcomers = BattleResumeDatabase::getInstance()->getLimitBattleRepopUnits();
    bool queued = false, isFirst = true;
    for (ZynBattleData& unit : battle.field.all()) {
        if (!isFighter(unit) || unit.getSide() != Enemy || !unit.mUnitData ||
            !isOneOf(unit.mUnitData->cardKey, newcomers))
            continue;
        queued |= mSetRepopSkillEffectEvent(unit);
        if (!std::exchange(isFirst, false)) continue;
        battle.wave.repopCount = static_cast<int>(newcomers.size());
        queued |= mSetRepopReactionOneTimeSkillEffectEvent(battle, Enemy);
    }
    return queued && PopContactEvent(battle);
}

} // namespace Zyn
