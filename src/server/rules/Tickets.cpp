#include "server/rules/Tickets.h"

#include "framework/core/util/Random.h"
#include "server/rules/Calendar.h"
#include "server/rules/Rewards.h"

#include <algorithm>

namespace server {

namespace {

const StoreTables tables(
    "tickets",
    {
        "CREATE TABLE opened_stages (player INTEGER, stage INTEGER, until INTEGER NOT NULL,"
        " PRIMARY KEY (player, stage))",
        "CREATE TABLE lotteries (player INTEGER PRIMARY KEY, day INTEGER, quest INTEGER, draws_left INTEGER)",
    });

constexpr int64_t kMinute = 60;

/// 0 for a stage that has never been opened.
int64_t openUntil(Account& account, int64_t stage)
{
    return account.store.number("SELECT until FROM opened_stages WHERE player = ? AND stage = ?",
                                account.player.id, stage);
}

/// How long a ticket keeps its stage open; 0 for one that is good for one entry.
int64_t minutesOf(const ItemKind& ticket)
{
    return ticket.line.getValue("minutes").asInteger();
}

} // namespace

bool canEnter(Account& account, const Stage& stage)
{
    return openUntil(account, stage.id) >= Calendar::now() ||
           owned(account, {ContentType::kQuestTicket, stage.id}) > 0;
}

bool enter(Account& account, const Stage& stage)
{
    const int64_t now = Calendar::now();
    if (openUntil(account, stage.id) >= now) return true;
    const ItemKind* ticket = account.tables.item(ContentType::kQuestTicket, stage.id);
    if (!ticket || !take(account, {ticket->type, ticket->id})) return false;
    if (minutesOf(*ticket) > 0)
        account.store.run("INSERT OR REPLACE INTO opened_stages VALUES (?, ?, ?)", account.player.id,
                          stage.id, now + minutesOf(*ticket) * kMinute);
    return true;
}

void returnTicket(Account& account, const Stage& stage, int64_t questBegan)
{
    const ItemKind* ticket = account.tables.item(ContentType::kQuestTicket, stage.id);
    if (!ticket) return;
    if (const int64_t time = minutesOf(*ticket) * kMinute; time > 0) {
        const int64_t until = openUntil(account, stage.id);
        const bool wasOpenBefore = until - time < questBegan;
        if (wasOpenBefore || until >= Calendar::now()) return;
    }
    give(account, {ticket->type, ticket->id});
}

Array describeTickets(Account& account)
{
    Array tickets;
    for (const ItemKind& item : account.tables.items()) {
        if (item.type != ContentType::kQuestTicket) continue;
        const Reward held = {item.type, item.id, owned(account, {item.type, item.id})};
        const int64_t until = openUntil(account, item.id);
        const bool isOpen = until >= Calendar::now();
        if (held.quantity == 0 && !isOpen) continue;
        tickets.push_back(
            overlaid(describe(account.tables, held),
                     Object{{"quest_ticket_id", item.id},
                            {"stage_id", item.id},
                            {"limit", minutesOf(item)},
                            {"last_valid_period", isOpen ? Calendar::formatPlain(until) : ""}}));
    }
    return tickets;
}

Lottery loadLottery(Account& account)
{
    const auto stage = std::ranges::find(account.tables.stages(), Stage::List::Random, &Stage::list);
    if (stage == account.tables.stages().end()) return {};
    Rows today = account.store.rows("SELECT * FROM lotteries WHERE player = ? AND day = ?", account.player.id,
                                    Calendar::today());
    if (!today.next()) return {&*stage, nullptr, stage->line.getValue("draws").asInteger()};
    return {&*stage, account.tables.quest(today.number("quest")), today.number("draws_left")};
}

void saveLottery(Account& account, const Lottery& lottery)
{
    account.store.run("INSERT OR REPLACE INTO lotteries VALUES (?, ?, ?, ?)", account.player.id,
                      Calendar::today(), lottery.quest ? lottery.quest->id : 0, lottery.drawsLeft);
}

bool draw(const Tables& tables, Lottery& lottery)
{
    if (lottery.drawsLeft < 1) return false;
    std::vector<const Quest*> quests;
    for (const ValueMediator id : lottery.stage->line.getValue("draws_from"))
        if (const Stage* source = tables.stage(id.asInteger()))
            for (const Quest& quest : source->quests)
                if (&quest != lottery.quest) quests.push_back(&quest);
    if (!quests.empty())
        lottery.quest = quests[gorvanBase::Random::between(0, static_cast<int>(quests.size()) - 1)];
    --lottery.drawsLeft;
    return true;
}

} // namespace server
