#include "server/rules/Visits.h"

#include "server/data/Descriptions.h"
#include "server/rules/Calendar.h"
#include "server/rules/Gifts.h"
#include "server/rules/Progress.h"
#include "server/rules/Supporters.h"
#include "server/rules/Teams.h"
#include "server/rules/Tickets.h"
#include "server/rules/Tutorial.h"

#include <algorithm>

namespace server {

const StoreTables
    visitTables("home",
                {
                    "CREATE TABLE login_bonuses (player INTEGER, campaign INTEGER, days INTEGER NOT NULL,"
                    " visible INTEGER NOT NULL, PRIMARY KEY (player, campaign))",
                    "CREATE TABLE comebacks (player INTEGER PRIMARY KEY, step INTEGER NOT NULL,"
                    " is_told INTEGER NOT NULL)",
                    "CREATE TABLE closed_service (since INTEGER NOT NULL)",
                });
const StoreTables
    dayTables("visited days",
              {
                  "CREATE TABLE visited_days (player INTEGER, day INTEGER, PRIMARY KEY (player, day))",
                  "INSERT INTO visited_days SELECT id, last_day FROM players WHERE login_days > 0",
              });

namespace {

/// Of all days up to today; 0 before the first.
int64_t lastVisitedDay(Account& account)
{
    return account.store.number("SELECT MAX(day) FROM visited_days WHERE player = ? AND day <= ?",
                                account.player.id, Calendar::today());
}

/// At a visit that counts. A clock that was ahead has brought all nights up to its date at once; until then
/// nobody is away for longer than one.
int64_t countDaysAway(Account& account, int64_t lastDay)
{
    const int64_t today = Calendar::today();
    const bool wasAhead = account.store.number("SELECT 1 FROM visited_days WHERE player = ? AND day > ?",
                                               account.player.id, today) != 0;
    return wasAhead ? 1 : today - lastDay;
}

/// One more day of a campaign: the player gets what it brings.
void countBonus(Account& account, ValueMediator campaign)
{
    const int64_t id = campaign.getValue("id").asInteger();
    const int64_t days = account.store.number(
        "SELECT days FROM login_bonuses WHERE player = ? AND campaign = ?", account.player.id, id);
    const ValueMediator today = campaign.getValue("bonus_items").getValue(days);
    if (!today) return; // it's over
    for (const ValueMediator item : today)
        if (const std::optional<Reward> reward = account.tables.reward(item)) give(account, *reward);
    account.store.run("INSERT OR REPLACE INTO login_bonuses VALUES (?, ?, ?, 1)", account.player.id, id,
                      days + 1);
}

ValueMediator comebackRules(const Account& account)
{
    return account.tables.get("login_bonuses").getValue("comeback");
}

/// Who comes back after a long time finds a gift in the box, and another on each of the next visits.
void welcomeBack(Account& account, int64_t daysAway)
{
    const ValueMediator rules = comebackRules(account);
    int64_t step = 0;
    if (daysAway < rules.getValue("days_away").asInteger()) {
        Rows last = account.store.rows("SELECT step FROM comebacks WHERE player = ?", account.player.id);
        if (!last.next()) return;
        step = last.number("step") + 1;
    }
    const std::optional<Reward> reward = account.tables.reward(rules.getValue("rewards").getValue(step));
    if (!reward) return; // that was all
    account.store.run("INSERT OR REPLACE INTO comebacks VALUES (?, ?, 0)", account.player.id, step);
    if (const ValueMediator letter = rules.getValue("letter"); letter && step == 0)
        sendLetter(account, letter.getValue("title").asString(), letter.getValue("message").asString());
    sendGift(account, *reward, rules.getValue("title").asString());
}

/// One more login: the player gets what the day brings.
void countDay(Account& account, int64_t lastDay)
{
    Player& player = account.player;
    const int64_t today = Calendar::today();
    if (player.loginDays > 0) {
        const int64_t daysAway = countDaysAway(account, lastDay);
        welcomeBack(account, daysAway);
        spendNights(account, daysAway);
    }
    account.store.run("INSERT INTO visited_days VALUES (?, ?)", player.id, today);
    player.firstDay = std::min(player.firstDay, today); // it was later by a clock that was ahead
    ++player.loginDays;
    for (const ValueMediator campaign : account.tables.get("login_bonuses").getValue("campaigns"))
        countBonus(account, campaign);
}

} // namespace

bool countVisit(Account& account)
{
    Player& player = account.player;
    const int64_t today = Calendar::today();
    if (today <= player.lastDay) return false;
    const bool wasHere = player.loginDays > 0;
    // The clock may have been ahead or behind since the last visit: a day that has counted doesn't count
    // again. Chips that were spent meanwhile come back all the same.
    const int64_t lastDay = std::max(player.lastDay, lastVisitedDay(account));
    player.lastDay = today;
    if (lastDay < today) countDay(account, lastDay);
    return wasHere && recoverLifePoints(account);
}

void setDaysAway(Account& account, int64_t days)
{
    Player& player = account.player;
    player.lastDay = Calendar::today() - days;
    player.firstDay = std::min(player.firstDay, player.lastDay);
    player.loginDays = std::max<int64_t>(player.loginDays, 1);
    account.store.run("DELETE FROM visited_days WHERE player = ? AND day > ?", player.id, player.lastDay);
}

void setBonusDays(Account& account, int64_t days)
{
    for (const ValueMediator campaign : account.tables.get("login_bonuses").getValue("campaigns"))
        account.store.run("INSERT OR REPLACE INTO login_bonuses VALUES (?, ?, ?, 0)", account.player.id,
                          campaign.getValue("id").asInteger(), days);
}

bool isServiceClosed(Store& store)
{
    return store.number("SELECT COUNT(*) FROM closed_service") > 0;
}

void closeService(Store& store, bool isClosed)
{
    store.run("DELETE FROM closed_service");
    if (isClosed) store.run("INSERT INTO closed_service VALUES (?)", Calendar::now());
}

Object currentUser(Account& account)
{
    const Player& player = account.player;
    const int level = player.level();
    const ItemKind* money = account.tables.item(ContentType::kMoney, 0);
    const bool isClosed = isServiceClosed(account.store);
    return {
        {"user_id", player.id},
        {"nickname", player.nickname},
        {"level", level},
        {"exp", player.exp},
        {"min_exp", PlayerRules::expOfLevel(level)},
        {"max_exp", PlayerRules::expOfLevel(level + 1)},

        {"stamina", player.staminaNow()},
        {"max_stamina", player.maxStamina()},
        {"stamina_recovery_second", PlayerRules::kSecondsPerStamina},
        {"stamina_full_recover_second", player.secondsToFullStamina()},

        {"dpoint", player.diamonds()},
        {"dpoint_paid", player.paidDiamonds},
        {"current_money", player.money},
        {"max_money", money ? money->most : 0},

        {"max_cost", player.maxTeamCost()},
        {"card_count", countUnits(account)},
        {"card_capacity", player.unitCapacity},
        {"max_card_capacity", PlayerRules::kLargestUnitCapacity},
        {"max_user_kept_deck_count", player.keptTeams},
        {"max_user_kept_deck_capacity", PlayerRules::kMostKeptTeams},

        {"max_fellow", player.maxFriends()},
        {"fellow_count", countFriends(account)},
        {"deck_count", countTeams(account)},

        {"total_login", player.loginDays},
        {"tutee", isInTutorial(account)},
        {"tutee_tutorial_quest", !Progress(account).isCleared(Progress::kLastLesson)},
        {"disable_payment", false},
        {"service_closed", isClosed},
        {"refund_id", isClosed && player.paidDiamonds > 0 ? "R" + player.code : ""},
        {"quest_tickets", describeTickets(account)},
    };
}

namespace {

/// What a campaign gives on each day. A unit comes with its "card", from which the game draws it.
Array describeDays(const Tables& tables, ValueMediator campaign)
{
    Array days;
    for (const ValueMediator day : campaign.getValue("bonus_items")) {
        Array items;
        for (const ValueMediator item : day) {
            Json& described = items.emplace_back(copyOf(item));
            if (item.getValue("content_type").asString() != ContentType::kUnit) continue;
            if (const UnitKind* kind = tables.unit(item.getValue("content_id").asInteger()))
                described.object()["card"] = describe(*kind);
        }
        days.push_back(std::move(items));
    }
    return days;
}

} // namespace

Object describeComeback(Account& account)
{
    Rows untold =
        account.store.rows("SELECT step FROM comebacks WHERE player = ? AND NOT is_told", account.player.id);
    if (!untold.next()) return {};
    const int64_t step = untold.number("step");
    account.store.run("UPDATE comebacks SET is_told = 1 WHERE player = ?", account.player.id);

    const ValueMediator rewards = comebackRules(account).getValue("rewards");
    Object told;
    if (const std::optional<Reward> reward = account.tables.reward(rewards.getValue(step)))
        told["current_come_back_campaign_reward"] = describe(account.tables, *reward);
    if (const std::optional<Reward> next = account.tables.reward(rewards.getValue(step + 1))) {
        const std::string tomorrow = Calendar::formatShort(Calendar::endOfDay());
        told["next_come_back_campaign_reward"] =
            overlaid(describe(account.tables, *next),
                     Object{{"reward_grant_on", tomorrow.substr(0, tomorrow.find(' '))}});
    }
    return told;
}

Array bonusesToShow(Account& account)
{
    Array shown;
    if (isInTutorial(account)) return shown; // they would come between two lessons
    for (const ValueMediator campaign : account.tables.get("login_bonuses").getValue("campaigns")) {
        Rows rows =
            account.store.rows("SELECT * FROM login_bonuses WHERE player = ? AND campaign = ? AND visible",
                               account.player.id, campaign.getValue("id").asInteger());
        if (!campaign.getValue("announced").asBoolean() || !rows.next()) continue;
        Json bonus = copyOf(campaign);
        bonus.object()["bonus_items"] = describeDays(account.tables, campaign);
        bonus.object()["login_count"] = rows.number("days");
        bonus.object()["visible"] = true;
        shown.push_back(std::move(bonus));
    }
    return shown;
}

void hideBonus(Account& account, int64_t campaign)
{
    account.store.run("UPDATE login_bonuses SET visible = 0 WHERE player = ? AND campaign = ?",
                      account.player.id, campaign);
}

} // namespace server
