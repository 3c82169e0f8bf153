// The quests with rules of their own: how good the player was, and what that pays.

#include "server/routes/QuestFeatures.h"
#include "server/rules/Gifts.h"
#include "server/rules/Progress.h"

#include <algorithm>

namespace server {

namespace {

const StoreTables tables("quest_modes",
                         {"CREATE TABLE quest_scores (player INTEGER, quest INTEGER, best INTEGER,"
                          " rank INTEGER, PRIMARY KEY (player, quest))"});

/// What the player has reached in a quest. The fewer launches or milliseconds the better; 0: none yet.
struct Score {
    int64_t best = 0;
    int64_t rank = 0; ///< of a limit battle, from 1

    bool isBeatenBy(int64_t score) const { return best == 0 || score < best; }
};

Score loadScore(Call& call, const Quest& quest)
{
    Rows rows = call.store.rows("SELECT * FROM quest_scores WHERE player = ? AND quest = ?", call.player.id,
                                quest.id);
    return rows.next() ? Score{rows.number("best"), rows.number("rank")} : Score();
}

void saveScore(Call& call, const Quest& quest, const Score& score)
{
    call.store.run("INSERT OR REPLACE INTO quest_scores VALUES (?, ?, ?, ?)", call.player.id, quest.id,
                   score.best, score.rank);
}

// --- Limit battle: one rank at a time

ValueMediator ranksOf(const Tables& tables)
{
    return tables.get("modes").getValue("limit_battle/ranks");
}

int64_t nextRank(const Tables& tables, const Score& score)
{
    return std::min<int64_t>(score.rank + 1, static_cast<int64_t>(ranksOf(tables).getLength()));
}

void finishLimitBattle(Call& call, const Quest& quest, Object& result)
{
    constexpr int64_t kMostLaunches = 9999;
    const int64_t launches =
        std::clamp<int64_t>(call.body.getValue("quest/result/score").asInteger(), 1, kMostLaunches);
    Score score = loadScore(call, quest);
    const int64_t next = nextRank(call.tables, score);
    const ValueMediator rank = ranksOf(call.tables).getValue(static_cast<int>(next) - 1);
    const bool isCleared = launches <= rank.getValue("border").asInteger();
    result["limit_battle_cleared"] = isCleared;

    if (isCleared && next > score.rank) {
        score.rank = next;
        if (const auto reward = call.tables.reward(rank.getValue("reward")))
            sendGift(call, *reward, "ランク" + rank.getValue("label").asString() + " たっせい");
    }
    if (score.isBeatenBy(launches)) score.best = launches;
    saveScore(call, quest, score);
}

// --- Time attack

/// Pays for the borders that the time has reached, and tells of them.
Array payBorders(Call& call, const char* list, int64_t time, const Score& paid = {})
{
    Array reached;
    for (const ValueMediator border :
         call.tables.get("modes").getValue("time_attack/borders").getMember(list)) {
        const int64_t needed = millisecondsOf(border);
        if (time > needed || (paid.best > 0 && paid.best <= needed)) continue;
        for (const ValueMediator entry : border.getValue("rewards"))
            if (const auto reward = call.tables.reward(entry)) give(call, *reward);
        reached.push_back(describeTimeBorder(call.tables, border));
    }
    return reached;
}

/// Each aim is worth time points, in every run anew.
struct PointAim {
    ValueMediator line; ///< in the table "modes"
    bool isMet = false;
};

constexpr int kClear = 1;

bool isInTeam(Call& call, const Challenge& challenge, int64_t number)
{
    return std::ranges::any_of(challenge.members, [&](int64_t id) {
        const std::optional<Unit> unit = loadUnit(call, id);
        return unit && unit->kind->number == number;
    });
}

/// The game reports only those that are decided in the battle.
bool isMet(Call& call, const Challenge& challenge, ValueMediator aim)
{
    const ValueMediator type = aim.getValue("condition_type");
    if (type.asInteger() == kClear) return true;
    for (const ValueMediator number : aim.getValue("units"))
        if (isInTeam(call, challenge, number.asInteger())) return true;
    for (const ValueMediator counts : call.body.getValue("quest/quest_reward_condition_count"))
        if (counts.getMember(type.asNumber()).asInteger() > 0) return true;
    return false;
}

std::vector<PointAim> pointAims(Call& call, const Challenge* finished = nullptr)
{
    std::vector<PointAim> aims;
    for (const ValueMediator line : call.tables.get("modes").getValue("time_attack/aims"))
        aims.push_back({line, finished && isMet(call, *finished, line)});
    return aims;
}

Reward pointsFor(const PointAim& aim)
{
    constexpr int64_t kTimePoint = 6;
    return {ContentType::kExchangeItem, kTimePoint, aim.line.getValue("points").asInteger()};
}

/// As the "quest_rewards" of an answer.
Array describe(Call& call, const Quest& quest, const std::vector<PointAim>& aims)
{
    constexpr int64_t kAimIdsPerQuest = 10;
    constexpr int kNotMet = 10, kMet = 20;
    Array described;
    for (const PointAim& aim : aims) {
        const int64_t id = quest.id * kAimIdsPerQuest + static_cast<int64_t>(described.size());
        Object condition = overlaid({{"quest_reward_condition_id", id},
                                     {"status", aim.isMet ? kMet : kNotMet},
                                     {"target_count", 1},
                                     {"current_count", 0},
                                     {"condition_clear_count", aim.isMet ? 1 : 0}},
                                    copyOf(aim.line));
        for (const ValueMediator number : aim.line.getValue("units"))
            if (const UnitKind* unit = call.tables.unit(number.asInteger()))
                condition["bonus_card_infos"].array().push_back(server::describe(*unit));
        described.push_back(
            Object{{"quest_reward_id", id},
                   {"quest_reward_conditions", Array{std::move(condition)}},
                   {"quest_reward_contents", Array{server::describe(call.tables, pointsFor(aim))}}});
    }
    return described;
}

void finishTimeAttack(Call& call, const Challenge& challenge, Object& result)
{
    constexpr int64_t kShortest = 1000, kLongest = 60 * 60 * 1000;
    const Quest& quest = *challenge.quest;
    const int64_t reported = call.body.getValue("quest/clear_time").asInteger();
    // A clock that wasn't read counts as the longest time.
    const int64_t time = reported > 0 ? std::clamp(reported, kShortest, kLongest) : kLongest;
    Score score = loadScore(call, quest);
    result["time_attack"] = true;
    result["time_attack_rewards"] = Object{
        {"time_attack_time_rewards", payBorders(call, "time_attack_time_rewards", time)},
        {"time_attack_best_time_rewards", payBorders(call, "time_attack_best_time_rewards", time, score)}};

    const std::vector<PointAim> aims = pointAims(call, &challenge);
    for (const PointAim& aim : aims)
        if (aim.isMet) give(call, pointsFor(aim));
    result["quest_rewards"] = describe(call, quest, aims);

    if (score.isBeatenBy(time)) score.best = time;
    saveScore(call, quest, score);
}

// --- The answers

void listQuest(Call& call, const Quest& quest, Object& listing)
{
    if (quest.isLimitBattle()) {
        const Score score = loadScore(call, quest);
        listing["limit_battle_best_score"] = score.best;
        listing["limit_battle_current_level"] = score.rank;
        listing["limit_battle_next_level"] = nextRank(call.tables, score);
    }
    if (quest.isTimeAttack()) listing["time_attack_best_time"] = loadScore(call, quest).best;
}

void listRewards(Call& call, const Quest& quest, Object& answer)
{
    if (!quest.isTimeAttack()) return;
    answer["time_attack"] = true;
    answer["quest_rewards"] = describe(call, quest, pointAims(call));
}

void start(Call& call, const Challenge& challenge, Answer& answer)
{
    Object& quest = answer.body.object()["quest"].object();
    if (challenge.quest->isLimitBattle())
        quest["limit_battle_best_score"] = loadScore(call, *challenge.quest).best;
    if (challenge.quest->isTimeAttack())
        quest["quest_rewards"] = describe(call, *challenge.quest, pointAims(call));
}

void finish(Call& call, const Challenge& challenge, Answer& answer)
{
    const Quest& quest = *challenge.quest;
    Object& result = answer.body.object()["result"].object();
    if (quest.isLimitBattle()) finishLimitBattle(call, quest, result);
    if (quest.isTimeAttack()) finishTimeAttack(call, challenge, result);
    if (!challenge.isDrawn && Progress(call).record(quest).clears == 1)
        for (const Reward& prize : quest.prizes)
            sendGift(call, prize, quest.title + " クリア");
}

const RegisteredQuestFeature
    feature({.listQuest = listQuest, .listRewards = listRewards, .start = start, .finish = finish});

} // namespace

} // namespace server
