/*
 * Lets a player draw units for a look and have them later the same day. drawTrial() draws once and
 * stores the units' numbers with the day; loadTrial() finds only today's row, so a trial ends with
 * the day without being deleted. takeTrial() hands out what is stored and marks it as taken, and
 * describeTrial() reads the same row for the screen. The price is compared in whyNotTaken() and
 * paid elsewhere, before takeTrial().
 */
#include "server/rules/GachaTrials.h"

#include "server/rules/Calendar.h"
#include "server/rules/Rewards.h"

namespace server {

namespace {

// One row for each player and gacha; the day is no part of the key, so a new trial replaces the
// old one.
const StoreTables tables("gacha trials",
                         {
                             "CREATE TABLE gacha_trials (player INTEGER, gacha INTEGER, day INTEGER NOT NULL,"
                             " units TEXT NOT NULL, taken INTEGER NOT NULL, PRIMARY KEY (player, gacha))",
                         });

} // namespace

// The kind of a gacha shows only in how its "listed" begins.
bool isTrial(const Gacha& gacha)
{
    return gacha.listed.starts_with("gasha_trial");
}

GachaTrial loadTrial(Account& account, const Gacha& gacha)
{
    GachaTrial trial;
    Rows rows = account.store.rows("SELECT units, taken FROM gacha_trials"
                                   " WHERE player = ? AND gacha = ? AND day = ?",
                                   account.player.id, gacha.id, Calendar::today());
    // Nothing drawn today: no units, and not taken.
    if (!rows.next()) return trial;
    trial.isTaken = rows.number("taken") != 0;
    for (const std::string& number : wordsOf(rows.text("units")))
        if (const UnitKind* unit = account.tables.unit(numberOf(number).value_or(0)))
            trial.units.push_back(unit);
    return trial;
}

GachaTrial drawTrial(Account& account, const Gacha& gacha)
{
    GachaTrial trial = loadTrial(account, gacha);
    // Keeps the player from drawing again until they like the result. A trial that was taken still
    // has its units, so it isn't drawn anew that day either.
    if (!trial.units.empty()) return trial;
    std::string numbers;
    for (int place = 0; place < gacha.units; ++place)
        if (const UnitKind* unit = chancesOf(account, gacha, place).draw()) {
            trial.units.push_back(unit);
            numbers += std::to_string(unit->number) + ' ';
        }
    // The 0 marks the new trial as not yet taken, whatever the replaced row said.
    account.store.run("INSERT OR REPLACE INTO gacha_trials VALUES (?, ?, ?, ?, 0)", account.player.id,
                      gacha.id, Calendar::today(), numbers);
    return trial;
}

std::string whyNotTaken(Account& account, const Gacha& gacha)
{
    // The game knows both sentences, and shows ways to more room and to more diamonds.
    if (countUnits(account) >= account.player.unitCapacity) return "ユニットBOXが一杯です";
    return owned(account, gacha.price) < gacha.price.quantity ? "ダイヤが足りません" : "";
}

DrawnUnits takeTrial(Account& account, const Gacha& gacha)
{
    // Takes the units from the store and not from the caller, so the player gets the ones they
    // were shown. If none were drawn today, the list is empty.
    DrawnUnits taken = giveDrawn(account, loadTrial(account, gacha).units);
    account.store.run("UPDATE gacha_trials SET taken = 1 WHERE player = ? AND gacha = ?", account.player.id,
                      gacha.id);
    return taken;
}

Object describeTrial(Account& account, const Gacha& gacha)
{
    const GachaTrial trial = loadTrial(account, gacha);
    Array cards;
    for (const UnitKind* unit : trial.units)
        cards.push_back(describe(Unit{.kind = unit}));
    return {{"workable", true},
            {"non_workable_message", trial.units.empty() ? "" : whyNotTaken(account, gacha)},
            {"get_card", std::move(cards)},
            {"purchased", trial.isTaken},
            {"next_period_trial", Calendar::formatShort(Calendar::endOfDay())}};
}

} // namespace server
