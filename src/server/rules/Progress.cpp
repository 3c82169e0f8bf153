/*
 * Keeps what a player has reached in each quest and derives from it what is open and what it
 * costs. The constructor reads the player's rows into a map, and questions about records are
 * answered from that map. save() writes both map and store, so a Progress made earlier doesn't
 * notice what another one saves. Stages and quests form a chain through their `after` ids, which
 * the checks for openness and skipTo() follow backwards.
 */
#include "server/rules/Progress.h"

#include <algorithm>
#include <cmath>

namespace server {

namespace {

const StoreTables
    tables("progress",
           {
               "CREATE TABLE quest_records (player INTEGER, quest INTEGER, clears INTEGER NOT NULL,"
               " aims INTEGER NOT NULL, has_target INTEGER NOT NULL, PRIMARY KEY (player, quest))",
           });

constexpr double kCheapFactor = 0.5;

/// Its days come again `every` so many, from the `day`th of the player's game on.
bool isToday(const Player& player, ValueMediator days)
{
    // The test for 0 also guards the remainder from a division by zero. With every 3 and day 0,
    // the player's days 3, 6 and 9 match.
    const int64_t every = days.getValue("every").asInteger();
    return every > 0 && player.dayNumber() % every == days.getValue("day").asInteger();
}

} // namespace

bool isCheapDay(const Player& player, ValueMediator line)
{
    return isToday(player, line.getValue("cheap"));
}

Progress::Progress(Account& account) : account_(account)
{
    Rows rows = account.store.rows("SELECT * FROM quest_records WHERE player = ?", account.player.id);
    while (rows.next())
        records_[rows.number("quest")] = {rows.number("clears"), rows.number("aims"),
                                          rows.flag("has_target")};
}

QuestRecord Progress::record(const Quest& quest) const
{
    const auto found = records_.find(quest.id);
    return found == records_.end() ? QuestRecord() : found->second;
}

void Progress::save(const Quest& quest, const QuestRecord& record)
{
    records_[quest.id] = record;
    account_.store.run("INSERT OR REPLACE INTO quest_records VALUES (?, ?, ?, ?, ?)", account_.player.id,
                       quest.id, record.clears, record.aims, record.hasTarget);
}

void Progress::skipTo(const Quest& quest)
{
    // Goes back along the chain and stops at the first quest that is already cleared, relying on
    // all before that one being cleared too.
    for (const Quest* next = &quest; next && !isCleared(next->id); next = account_.tables.quest(next->after))
        save(*next, {.clears = 1});
}

bool Progress::isCleared(int64_t questId) const
{
    const auto found = records_.find(questId);
    return found != records_.end() && found->second.clears > 0;
}

bool Progress::isCleared(const Stage& stage) const
{
    const Quest* last = stage.lastQuest();
    return last && isCleared(last->id);
}

bool Progress::isOpen(const Quest& quest) const
{
    if (quest.stage->list == Stage::List::Tutorial) return false;
    const bool isFirst = quest.id == quest.stage->quests.front().id;
    // The early days open just the first quest of a stage; the later ones still wait for the quest
    // before them.
    return quest.after == 0 || isCleared(quest.after) || (isFirst && isOpenEarly(*quest.stage));
}

bool Progress::isOpen(const Stage& stage) const
{
    const int64_t after = stage.line.getValue("after").asInteger();
    return after == 0 || isCleared(after) || isOpenEarly(stage);
}

bool Progress::isOpenEarly(const Stage& stage) const
{
    // The quest before must be open but not yet cleared; after its clear the usual rule opens the
    // stage. isOpen() may come back here for the stage of that quest, so early days can follow on
    // one another.
    const Quest* before = account_.tables.quest(stage.line.getValue("after").asInteger());
    return before && !isCleared(before->id) && isOpen(*before) &&
           isToday(account_.player, stage.line.getValue("early"));
}

bool Progress::hasAllAims(const Quest& quest) const
{
    // One bit for each aim in the table: three aims give 8 - 1 = 7. A record of 5 lacks the middle
    // one, as 5 & 7 is 5. Bits beyond the table's aims are ignored.
    const int64_t all = (int64_t{1} << account_.tables.get("stages").getValue("rules/aims").getLength()) - 1;
    return (record(quest).aims & all) == all;
}

bool Progress::hasAllTargets(const Stage& stage) const
{
    return stage.targetsReward && std::ranges::all_of(stage.quests, [&](const Quest& quest) {
               return !quest.target || quest.isExtra || record(quest).hasTarget;
           });
}

double Progress::staminaFactor(const Stage& stage) const
{
    return isCheapDay(account_.player, stage.line) ? kCheapFactor : 1;
}

double Progress::staminaFactor(const Quest& quest) const
{
    return quest.isExtra && !isCleared(quest.id) ? 0 : staminaFactor(*quest.stage);
}

int64_t Progress::staminaPrice(const Quest& quest) const
{
    // Rounded up, so half of a cost of 5 is 3, and a cheap day never makes a quest with a cost
    // free.
    return static_cast<int64_t>(std::ceil(quest.cost() * staminaFactor(quest)));
}

} // namespace server
