#include "server/rules/FortuneCards.h"

#include "server/rules/Calendar.h"
#include "server/rules/Gifts.h"

#include <algorithm>
#include <set>

namespace server {

namespace {

const StoreTables tables("fortune_cards",
                         {
                             "CREATE TABLE fortune_rewards (player INTEGER, card INTEGER, day INTEGER,"
                             " PRIMARY KEY (player, card, day))",
                             "CREATE TABLE fortune_visits (player INTEGER PRIMARY KEY,"
                             " seen_day INTEGER NOT NULL DEFAULT 0, is_told INTEGER NOT NULL DEFAULT 0)",
                         });

constexpr size_t kCardsOfDay = 3;
constexpr int64_t kIdsPerCard = 10;

int statusOf(const FortuneMission& mission)
{
    enum { kUnderWay, kAchieved, kReceived };
    if (mission.isReceived) return kReceived;
    return mission.task.isDone() ? kAchieved : kUnderWay;
}

/// What the card asks for, and as long as the player can choose, what its other side brings instead.
std::string conditionOf(const Tables& tables, const FortuneMission& mission)
{
    const std::string condition = mission.line.getValue("text").asString();
    const ValueMediator other = mission.card.getValue(mission.isReversed ? "upright" : "reversed");
    const std::optional<Reward> reward = tables.reward(other.getValue("reward"));
    if (mission.isReceived || !reward) return condition;
    return condition + (mission.isReversed ? "\n\nもどすと かわりに\n" : "\n\nさかさまなら かわりに\n") +
           describe(tables, *reward)["text"].getString();
}

std::set<int64_t> receivedCards(Account& account)
{
    std::set<int64_t> cards;
    Rows rows = account.store.rows("SELECT card FROM fortune_rewards WHERE player = ? AND day = ?",
                                   account.player.id, Calendar::today());
    while (rows.next())
        cards.insert(rows.number("card"));
    return cards;
}

} // namespace

std::vector<FortuneMission> loadFortune(Account& account)
{
    const ValueMediator cards = account.tables.get("fortune_cards").getValue("cards");
    const std::set<int64_t> received = receivedCards(account);
    std::vector<FortuneMission> missions;
    for (const bool isReversed : {false, true}) {
        for (size_t i = 0; i < std::min(kCardsOfDay, cards.getLength()); ++i) {
            // The pack is dealt out day by day, and then again.
            const ValueMediator card = cards.getValue(
                (static_cast<size_t>(Calendar::today()) * kCardsOfDay + i) % cards.getLength());
            const ValueMediator line = card.getValue(isReversed ? "reversed" : "upright");
            const int64_t number = card.getValue("number").asInteger();
            missions.push_back({.card = card,
                                .line = line,
                                .id = number * kIdsPerCard + isReversed,
                                .cardNumber = number,
                                .isReversed = isReversed,
                                .task = loadTask(account, line, Calendar::today()),
                                .isReceived = received.contains(number)});
        }
    }
    return missions;
}

bool receiveFortune(Account& account, int64_t id)
{
    const std::vector<FortuneMission> missions = loadFortune(account);
    const auto mission = std::ranges::find(missions, id, &FortuneMission::id);
    if (mission == missions.end() || !mission->isReceivable()) return false;
    account.store.run("INSERT INTO fortune_rewards VALUES (?, ?, ?)", account.player.id, mission->cardNumber,
                      Calendar::today());
    if (const std::optional<Reward> reward = account.tables.reward(mission->line.getValue("reward")))
        sendGift(account, *reward, "うらないの ごほうび", mission->line.getValue("text").asString());
    return true;
}

void noteFortuneSeen(Account& account)
{
    account.store.run("INSERT INTO fortune_visits (player, seen_day) VALUES (?, ?)"
                      " ON CONFLICT DO UPDATE SET seen_day = excluded.seen_day",
                      account.player.id, Calendar::today());
}

void noteFortuneTold(Account& account)
{
    account.store.run("INSERT INTO fortune_visits (player, is_told) VALUES (?, 1)"
                      " ON CONFLICT DO UPDATE SET is_told = 1",
                      account.player.id);
}

Object describe(Account& account, const FortuneMission& mission)
{
    const std::optional<Reward> reward = account.tables.reward(mission.line.getValue("reward"));
    Object described = reward ? describeInDetail(account.tables, *reward) : Object();
    described["content_name"] = described["text"];
    return overlaid(std::move(described),
                    Object{{"id", mission.id},
                           {"tarot_card_name", mission.card.getValue("name").asString()},
                           {"tarot_card_number", mission.cardNumber},
                           {"condition_message", conditionOf(account.tables, mission)},
                           {"mode", int{mission.isReversed}},
                           {"status", statusOf(mission)},
                           {"progress", mission.task.done},
                           {"condition_amount", mission.task.amount}});
}

Object describeFortuneState(Account& account)
{
    std::set<int64_t> receivable;
    for (const FortuneMission& mission : loadFortune(account))
        if (mission.isReceivable()) receivable.insert(mission.cardNumber);
    Rows visits = account.store.rows("SELECT * FROM fortune_visits WHERE player = ?", account.player.id);
    const bool hasVisited = visits.next();
    return {
        {"receivable_tarot_card_mission_reward_count", std::ssize(receivable)},
        {"tarot_card_mission_api_hit", hasVisited && visits.number("seen_day") == Calendar::today()},
        {"first_achieve_user_tarot_card_mission",
         !receivable.empty() && !(hasVisited && visits.flag("is_told"))},
    };
}

} // namespace server
