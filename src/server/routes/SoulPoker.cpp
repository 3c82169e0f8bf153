// Soul poker: the team bets soul chips, and each is worth a chip for every enemy that is beaten.

#include "server/routes/QuestFeatures.h"
#include "server/rules/Ranking.h"
#include "server/rules/Rewards.h"

#include <algorithm>

namespace server {

namespace {

constexpr int kCannotBet = 2012;
/// A game can't win more for each chip of the bet.
constexpr int64_t kMostForEachChip = 100;

const StoreTables tables("soul_poker",
                         {"CREATE TABLE poker_scores (player INTEGER, quest INTEGER, best INTEGER,"
                          " PRIMARY KEY (player, quest))",
                          "CREATE TABLE poker_bets (player INTEGER PRIMARY KEY, chips INTEGER)",
                          "CREATE TABLE poker_stakes (player INTEGER, unit INTEGER, chips INTEGER)"});

int64_t bestScore(Call& call, const Quest& quest)
{
    return call.store.number("SELECT best FROM poker_scores WHERE player = ? AND quest = ?", call.player.id,
                             quest.id);
}

// --- Before the battle

void listQuest(Call& call, const Quest& quest, Object& listing)
{
    if (quest.isSoulPoker()) listing["soul_poker_best_score"] = bestScore(call, quest);
}

/// Of all that may be called: the big sleepers first, which come in rounds of their own.
Array weighEnemies(const Quest& quest, int64_t& bigOnes)
{
    Array big, small;
    for (const Enemy& enemy : quest.waves.front().enemies) {
        const bool isBig = enemy.build.getValue("keys/weight").asInteger() > 1;
        (isBig ? big : small).push_back(Array{enemy.id, 1});
    }
    bigOnes = static_cast<int64_t>(big.size());
    std::ranges::move(small, std::back_inserter(big));
    return big;
}

void start(Call& call, const Challenge& challenge, Answer& answer)
{
    if (!challenge.quest->isSoulPoker()) return;
    const ValueMediator cards = call.tables.get("constraints").getValue("start");
    Object rules = overlaid(std::move(copyOf(cards).object()),
                            copyOf(call.tables.get("modes").getValue("soul_poker/start")));
    int64_t bigOnes = 0;
    const Array enemies = weighEnemies(*challenge.quest, bigOnes);
    rules["medium_boss_count"] = bigOnes;
    for (size_t rank = 0; rank < cards.getValue("constraint_weights").getLength(); ++rank)
        rules["enemies_by_difficulties"].array().push_back(enemies);
    answer.body.object()["quest"].object()["soul_poker"] = std::move(rules);
}

/// Takes the bet, which names units by their kinds. False when the team can't pay it.
bool takeBet(Call& call, std::vector<Unit>& team)
{
    int64_t sum = 0;
    std::vector<int64_t> paid;
    call.store.run("DELETE FROM poker_stakes WHERE player = ?", call.player.id);
    for (const ValueMediator bet : call.body.getValue("bet_life_points")) {
        const int64_t number = bet.getValue(0).asInteger(), chips = bet.getValue(1).asInteger();
        const auto unit = std::ranges::find_if(team, [&](const Unit& each) {
            return each.kind->number == number && each.lifePoints() >= chips &&
                   std::ranges::count(paid, each.id) == 0;
        });
        if (unit == team.end() || chips < 1) return false;
        unit->spentLifePoints += static_cast<int>(chips);
        saveUnit(call, *unit);
        call.store.run("INSERT INTO poker_stakes VALUES (?, ?, ?)", call.player.id, unit->id, chips);
        paid.push_back(unit->id);
        sum += chips;
    }
    call.store.run("INSERT OR REPLACE INTO poker_bets VALUES (?, ?)", call.player.id, sum);
    return sum > 0;
}

void execute(Call& call, const Challenge& challenge, Answer& answer)
{
    if (!challenge.quest->isSoulPoker()) return;
    std::vector<Unit> team;
    for (const int64_t id : challenge.members)
        if (const std::optional<Unit> unit = loadUnit(call, id)) team.push_back(*unit);
    if (!challenge.isPaid && !takeBet(call, team)) {
        answer = fail(kCannotBet, "魂チップが たりません。");
        return;
    }
    Array left;
    for (const Unit& unit : team)
        left.push_back(Object{{"user_card_id", unit.id}, {"life_point", unit.lifePoints()}});
    answer.body.object()["deck_card_life_points"] = std::move(left);
}

void giveBack(Call& call, const Challenge& challenge, Answer&)
{
    if (!challenge.quest->isSoulPoker()) return;
    Rows stakes = call.store.rows("SELECT * FROM poker_stakes WHERE player = ?", call.player.id);
    while (stakes.next())
        returnLifePoints(call, stakes.number("unit"), stakes.number("chips"));
}

// --- After a win

void pay(Call& call, ValueMediator border, Array& won)
{
    for (const ValueMediator entry : border.getValue("rewards"))
        if (const auto reward = call.tables.reward(entry)) give(call, *reward);
    won.push_back(describeChipBorder(call.tables, border));
}

/// Each run pays for its score anew, and again for every so many chips beyond the last border.
Array payForRun(Call& call, ValueMediator borders, int64_t score)
{
    Array won;
    for (const ValueMediator border : borders) {
        const int64_t chips = border.getValue("chips").asInteger();
        const int64_t interval = border.getValue("again_every").asInteger();
        const int64_t times = score < chips ? 0 : interval > 0 ? (score - chips) / interval : 1;
        for (int64_t i = 0; i < times; ++i)
            pay(call, border, won);
    }
    return won;
}

Array payForBest(Call& call, ValueMediator borders, int64_t score, int64_t best)
{
    Array won;
    for (const ValueMediator border : borders)
        if (const int64_t chips = border.getValue("chips").asInteger(); best < chips && chips <= score)
            pay(call, border, won);
    return won;
}

void finish(Call& call, const Challenge& challenge, Answer& answer)
{
    const Quest& quest = *challenge.quest;
    if (!quest.isSoulPoker()) return;
    const int64_t bet = call.store.number("SELECT chips FROM poker_bets WHERE player = ?", call.player.id);
    const int64_t score = std::clamp<int64_t>(call.body.getValue("quest/soul_poker_point").asInteger(), 0,
                                              bet * kMostForEachChip);
    const int64_t best = bestScore(call, quest);
    const ValueMediator borders = call.tables.get("modes").getValue("soul_poker/borders");
    answer.body.object()["result"].object()["soul_poker_rewards"] = Object{
        {"soul_poker_chip_rewards", payForRun(call, borders.getValue("soul_poker_chip_rewards"), score)},
        {"soul_poker_total_chip_rewards",
         payForBest(call, borders.getValue("soul_poker_total_chip_rewards"), score, best)}};
    call.store.run("INSERT OR REPLACE INTO poker_scores VALUES (?, ?, ?)", call.player.id, quest.id,
                   std::max(best, score));
    scoreInRanking(call, RankingKind::PokerChips, score, answer.body.object());
}

const RegisteredQuestFeature feature(
    {.listQuest = listQuest, .start = start, .execute = execute, .finish = finish, .giveBack = giveBack});

} // namespace

} // namespace server
