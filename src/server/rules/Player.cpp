#include "server/rules/Player.h"

#include "framework/core/util/Random.h"
#include "server/rules/Calendar.h"

#include <algorithm>
#include <cstdio>

namespace server {

using namespace PlayerRules;

const StoreTables playerTables(
    "players",
    {
        "CREATE TABLE players (id INTEGER PRIMARY KEY, key TEXT NOT NULL UNIQUE, code TEXT NOT NULL UNIQUE,"
        " nickname TEXT, exp INTEGER, stamina INTEGER, stamina_at INTEGER, money INTEGER,"
        " friend_points INTEGER,"
        " free_diamonds INTEGER, paid_diamonds INTEGER, unit_capacity INTEGER, kept_teams INTEGER,"
        " login_days INTEGER, last_day INTEGER, terms_version INTEGER, saw_title_movie INTEGER,"
        " push_permitted INTEGER, first_day INTEGER)",
        "ALTER TABLE players ADD COLUMN comment TEXT NOT NULL DEFAULT ''",
        "ALTER TABLE players ADD COLUMN honour INTEGER NOT NULL DEFAULT 0",
        "ALTER TABLE players ADD COLUMN shown_terms INTEGER NOT NULL DEFAULT 0",
    });

namespace {

/// So many ranks bring room for more friends, and for another team.
constexpr int kLevelsPerPlace = 10;

} // namespace

int64_t PlayerRules::expOfLevel(int level)
{
    constexpr int64_t kStep = 100; // each level takes this much more than the one before
    return kStep * level * (level - 1) / 2;
}

int Player::level() const
{
    int level = 1;
    while (expOfLevel(level + 1) <= exp)
        ++level;
    return level;
}

int64_t Player::maxStamina() const
{
    return 20 + level();
}

int64_t Player::maxTeamCost() const
{
    return 50 + 2 * level();
}

int64_t Player::maxFriends() const
{
    return std::min(20 + 5 * (level() / kLevelsPerPlace), 50);
}

int64_t Player::maxTeams() const
{
    return std::min(5 + level() / kLevelsPerPlace, 10);
}

int64_t Player::dayNumber() const
{
    return std::max<int64_t>(Calendar::today() - firstDay, 0);
}

int64_t Player::weekNumber() const
{
    const int64_t daysThisWeek = Calendar::today() - Calendar::monday();
    return std::max<int64_t>((dayNumber() - daysThisWeek + Calendar::kDaysOfWeek - 1) / Calendar::kDaysOfWeek,
                             0);
}

void Player::gainExp(int64_t amount)
{
    const int before = level();
    exp += amount;
    if (level() > before) useStamina(std::min<int64_t>(staminaNow() - maxStamina(), 0));
}

int64_t Player::staminaNow() const
{
    const int64_t grown = std::max<int64_t>(Calendar::now() - staminaAt, 0) / kSecondsPerStamina;
    return std::max(stamina, std::min(stamina + grown, maxStamina()));
}

int64_t Player::secondsToFullStamina() const
{
    const int64_t missing = std::max<int64_t>(maxStamina() - stamina, 0);
    const int64_t passed = std::max<int64_t>(Calendar::now() - staminaAt, 0);
    return std::max<int64_t>(missing * kSecondsPerStamina - passed, 0);
}

void Player::useStamina(int64_t amount)
{
    const int64_t now = Calendar::now();
    const bool growing = secondsToFullStamina() > 0 && now > staminaAt;
    stamina = staminaNow() - amount;
    staminaAt = growing ? now - (now - staminaAt) % kSecondsPerStamina : now;
}

bool Player::payDiamonds(int64_t price)
{
    if (price < 0 || price > diamonds()) return false;
    const int64_t free = std::min(price, freeDiamonds);
    freeDiamonds -= free;
    paidDiamonds -= price - free;
    return true;
}

Player createPlayer(Store& store, const std::string& key)
{
    Player player;
    do {
        char code[16];
        std::snprintf(code, sizeof code, "%09u", gorvanBase::Random::secret32() % 1'000'000'000);
        player.code = code;
    } while (store.number("SELECT 1 FROM players WHERE code = ?", player.code));
    store.run("INSERT INTO players (key, code) VALUES (?, ?)", key, player.code);
    player.id = store.newId();
    player.stamina = player.maxStamina();
    player.staminaAt = Calendar::now();
    player.firstDay = Calendar::today();
    return player;
}

std::optional<Player> loadPlayer(Store& store, int64_t id)
{
    Rows rows = store.rows("SELECT * FROM players WHERE id = ?", id);
    if (!rows.next()) return std::nullopt;
    return Player{
        .id = id,
        .code = rows.text("code"),
        .nickname = rows.text("nickname"),
        .comment = rows.text("comment"),
        .honour = rows.number("honour"),
        .exp = rows.number("exp"),
        .stamina = rows.number("stamina"),
        .staminaAt = Calendar::notAhead(rows.number("stamina_at")),
        .money = rows.number("money"),
        .friendPoints = rows.number("friend_points"),
        .freeDiamonds = rows.number("free_diamonds"),
        .paidDiamonds = rows.number("paid_diamonds"),
        .unitCapacity = rows.number("unit_capacity"),
        .keptTeams = rows.number("kept_teams"),
        .loginDays = rows.number("login_days"),
        .firstDay = rows.number("first_day"),
        .lastDay = std::min(rows.number("last_day"), Calendar::today()),
        .termsVersion = rows.number("terms_version"),
        .shownTerms = rows.number("shown_terms"),
        .sawTitleMovie = rows.flag("saw_title_movie"),
        .pushPermitted = rows.flag("push_permitted"),
    };
}

void savePlayer(Store& store, const Player& player)
{
    store.run("UPDATE players SET nickname = ?, exp = ?, stamina = ?, stamina_at = ?, money = ?,"
              " friend_points = ?, free_diamonds = ?, paid_diamonds = ?, unit_capacity = ?,"
              " kept_teams = ?, login_days = ?, last_day = ?, terms_version = ?, saw_title_movie = ?,"
              " push_permitted = ?, first_day = ?, comment = ?, honour = ?, shown_terms = ? WHERE id = ?",
              player.nickname, player.exp, player.stamina, player.staminaAt, player.money,
              player.friendPoints, player.freeDiamonds, player.paidDiamonds, player.unitCapacity,
              player.keptTeams, player.loginDays, player.lastDay, player.termsVersion, player.sawTitleMovie,
              player.pushPermitted, player.firstDay, player.comment, player.honour, player.shownTerms,
              player.id);
}

} // namespace server
