#include "server/rules/Visits.h"

#include "server/api/Call.h"
#include "server/rules/Calendar.h"
#include "server/rules/Rewards.h"
#include "server/rules/Units.h"

namespace server {

const StoreTables
    visitTables("home",
                {
                    "CREATE TABLE login_bonuses (player INTEGER, campaign INTEGER, days INTEGER NOT NULL,"
                    " visible INTEGER NOT NULL, PRIMARY KEY (player, campaign))",
                });

namespace {

void buildTeams(Call& call, ValueMediator newcomer)
{
    Team team;
    for (const ValueMediator unit : newcomer.getValue("units")) {
        const int64_t id =
            addUnit(call.store, call.tables, call.player.id, unit.getValue("number").asInteger(),
                    static_cast<int>(unit.getValue("level").asInteger(1)));
        const int64_t place = unit.getValue("place").asInteger();
        if (place >= 1 && place <= static_cast<int64_t>(team.units.size())) team.units[place - 1] = id;
    }
    for (const ValueMediator name : newcomer.getValue("teams")) {
        ++team.place;
        team.name = name.asString();
        saveTeam(call.store, call.player.id, team);
        team.units = {team.units[0]}; // the others begin with the same leader, alone
    }
}

/// One more day of a campaign: the player gets what it brings.
void countBonus(Call& call, ValueMediator campaign)
{
    const int64_t id = campaign.getValue("id").asInteger();
    const int64_t days = call.store.number("SELECT days FROM login_bonuses WHERE player = ? AND campaign = ?",
                                           call.player.id, id);
    const ValueMediator today = campaign.getValue("bonus_items").getValue(days);
    if (!today) return; // it's over
    for (const ValueMediator item : today)
        give(call, readReward(item));
    call.store.run("INSERT OR REPLACE INTO login_bonuses VALUES (?, ?, ?, 1)", call.player.id, id, days + 1);
}

} // namespace

void welcome(Call& call, const std::string& installationKey)
{
    const ValueMediator newcomer = call.tables.get("newcomer");
    call.player = createPlayer(call.store, installationKey);
    call.player.nickname = newcomer.getValue("nickname").asString();
    call.player.termsVersion = call.tables.get("service").getValue("terms_version").asInteger();
    buildTeams(call, newcomer);
    for (const ValueMediator entry : newcomer.getValue("rewards"))
        give(call, readReward(entry));
    savePlayer(call.store, call.player);
}

void countVisit(Call& call)
{
    Player& player = call.player;
    const int64_t today = Calendar::dayOf(Calendar::now());
    if (today <= player.lastDay) return;
    player.lastDay = today;
    ++player.loginDays;
    for (const ValueMediator campaign : call.tables.get("login_bonuses").getValue("campaigns"))
        countBonus(call, campaign);
}

Object currentUser(Call& call)
{
    const Player& player = call.player;
    const int level = player.level();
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
        {"max_money", PlayerRules::kMostMoney},

        {"max_cost", player.maxTeamCost()},
        {"card_count", call.store.number("SELECT COUNT(*) FROM units WHERE player = ?", player.id)},
        {"card_capacity", player.unitCapacity},
        {"max_card_capacity", PlayerRules::kLargestUnitCapacity},
        {"max_user_kept_deck_count", player.keptTeams},
        {"max_user_kept_deck_capacity", PlayerRules::kMostKeptTeams},

        {"total_login", player.loginDays},
        {"tutee", false}, // newcomers start without a tutorial
        {"tutee_tutorial_quest", false},
        {"disable_payment", false},
        {"service_closed", false},
        {"refund_id", ""},
        {"quest_tickets", Array()},
    };
}

Array bonusesToShow(Call& call)
{
    Array shown;
    for (const ValueMediator campaign : call.tables.get("login_bonuses").getValue("campaigns")) {
        Rows rows =
            call.store.rows("SELECT * FROM login_bonuses WHERE player = ? AND campaign = ? AND visible",
                            call.player.id, campaign.getValue("id").asInteger());
        if (!campaign.getValue("announced").asBoolean() || !rows.next()) continue;
        Json bonus = copyOf(campaign);
        bonus.object()["login_count"] = rows.number("days");
        bonus.object()["visible"] = true;
        shown.push_back(std::move(bonus));
    }
    return shown;
}

void hideBonus(Call& call, int64_t campaign)
{
    call.store.run("UPDATE login_bonuses SET visible = 0 WHERE player = ? AND campaign = ?", call.player.id,
                   campaign);
}

} // namespace server
