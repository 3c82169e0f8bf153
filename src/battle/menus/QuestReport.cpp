// What the server is told of a quest.

#include "battle/menus/QuestReport.h"

#include "battle/store/BattleDeckData.h"
#include "framework/core/time/Clock.h"
#include "game/core/text/fill.h"

#include <algorithm>
#include <set>

using gorvanApp::util::CXJsonValue;

namespace Zyn::QuestReport {
namespace {

using Round = DungeonData::ZYNResult;
using Object = CXJsonValue::Object;
using Array = CXJsonValue::Array;

Object describe(const Round::EnemyResult& enemy)
{
    return {{"enemy_id", enemy.enemyId},
            {"attack_count", enemy.attackCount},
            {"finish", Object{{"user_card_id", enemy.finishUserCardId},
                              {"back_attack", enemy.finishBackAttack},
                              {"smash", enemy.finishSmash},
                              {"normal", enemy.finishNormal},
                              {"skill", enemy.finishSkill},
                              {"other", enemy.finishOther},
                              {"turn", enemy.finishTurn}}}};
}

Object describe(const Round::MemberResult& member)
{
    return {{"user_card_id", member.userCardId},  {"hit_point", member.hitPoint},
            {"hurt_point", member.hurtPoint},     {"impaired_point", member.impairedPoint},
            {"action_count", member.actionCount}, {"skill_count", member.skillCount},
            {"kill_count", member.killCount},     {"back_attack_count", member.backAttackCount}};
}

template <class Result>
Array describeAll(const std::vector<Result>& results)
{
    Array list;
    for (const Result& result : results)
        list.emplace_back(describe(result));
    return list;
}

/// Each wave tells the continues up to its end.
Object describeWaves(const DungeonData& session)
{
    int32_t continues = 0;
    Array waves;
    for (const Round& round : session.getZYNResults()) {
        continues += round.continueCount;
        waves.emplace_back(Object{{"continue", continues},
                                  {"enemies", describeAll(round.enemies)},
                                  {"members", describeAll(round.members)}});
    }
    return {{"battles", std::move(waves)}, {"continue", continues}};
}

// --- The quest's aims

size_t skillUsers(const DungeonData& session)
{
    std::set<int64_t> users;
    for (const Round& round : session.getZYNResults())
        for (const Round::MemberResult& member : round.members)
            if (member.skillCount > 0) users.insert(member.userCardId);
    return users.size();
}

bool isAlive(const BattleUnitData& unit)
{
    return unit.state && unit.state->currentHp > 0;
}

bool isMet(const DungeonData::MasterClearMission& mission, const DungeonData& session)
{
    using std::ranges::all_of;
    const std::vector<BattleUnitData>& team = BattleDeckData::sharedUserDeck().units;
    switch (mission.conditionType) {
    case DungeonData::kNoContinue:
        return all_of(session.getZYNResults(), [](const Round& round) { return round.continueCount == 0; });
    case DungeonData::kFullSkillGauge: return session.getSkillCount() >= session.getMaxSkillCount();
    case DungeonData::kSkillUsers:
        return std::cmp_greater_equal(skillUsers(session), mission.innerConditionNum);
    case DungeonData::kCharacterSurvives: {
        const auto unit = std::ranges::find(team, mission.characterId, &BattleUnitData::characterId);
        return unit != team.end() && isAlive(*unit);
    }
    case DungeonData::kAllAtFullHp:
        return all_of(
            team, [](const auto& unit) { return unit.state && unit.state->currentHp == unit.state->maxHp; });
    case DungeonData::kSupporterSurvives:
        return all_of(
            team, [](const auto& unit) { return isAlive(unit) || (unit.state && !unit.state->supporter); });
    case DungeonData::kAllSurvive: return all_of(team, isAlive);
    default: return false;
    }
}

/// Each aim that is met stands at its own place, with its new count under its type.
Array describeAims(const DungeonData& session)
{
    Array aims;
    for (const DungeonData::MasterClearMission& mission : session.getMasterClearMissionData()) {
        const auto place = static_cast<size_t>(mission.index);
        if (mission.status == DungeonData::kMissionMet || place >= session.getMasterClearMissionData().size())
            continue;
        if (!isMet(mission, session)) continue;
        aims.resize(std::max(aims.size(), place + 1), Object());
        aims[place] = Object{{std::to_string(mission.conditionType), mission.currentCount + 1}};
    }
    return aims;
}

void addTalk(Object& quest, const char* moment, int32_t id)
{
    if (id > 0) quest["dialogue"].object()[moment] = Object{{"dialogue_id", id}};
}

} // namespace

bool isWon(const DungeonData& session)
{
    return !session.getZYNResults().empty() && session.getZYNResults().back().finished;
}

std::string path(const DungeonData& session)
{
    return fill(isWon(session) ? "/quests/%d/finish" : "/quests/%d/retire", {session.getQuestInfo().questId});
}

Object body(const DungeonData& session, const Ending& ending)
{
    Object request{{"mtime", std::to_string(gorvanBase::Clock::milliseconds())},
                   {"challenge_id", session.challengeId},
                   {"request_key", ending.requestKey}};
    Object& quest = request["quest"].object();
    quest["result"] = describeWaves(session);

    switch (ending.mode) {
    case kQuestModeType::LimitBattle: quest["result"].object()["score"] = ending.score; break;
    case kQuestModeType::SoulPoker: quest["soul_poker_point"] = ending.score; break;
    case kQuestModeType::TimeAttack: quest["clear_time"] = ending.score; break;
    default: break;
    }

    if (isWon(session)) {
        addTalk(quest, "battle_start", session.mGetPlayedStartDialogueIndex());
        addTalk(quest, "battle_finish", session.mGetPlayedFinishDialogueIndex());
        if (session.randomQuest) request["random_quest_flag"] = 1;
    }
    if (Array aims = describeAims(session); !aims.empty())
        quest["quest_reward_condition_count"] = std::move(aims);
    return request;
}

} // namespace Zyn::QuestReport
