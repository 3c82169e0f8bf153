#include "server/rules/Challenges.h"

#include "framework/core/util/Random.h"
#include "server/rules/Calendar.h"
#include "server/rules/Progress.h"
#include "server/rules/Tickets.h"
#include "server/rules/Units.h"

namespace server {

namespace Random = gorvanBase::Random;

namespace {

const StoreTables
    tables("challenges",
           {
               "CREATE TABLE challenges (id INTEGER PRIMARY KEY AUTOINCREMENT,"
               " player INTEGER NOT NULL UNIQUE, quest INTEGER,"
               " supporter INTEGER, stamina INTEGER, drawn INTEGER, paid INTEGER, started_at INTEGER)",
               "CREATE TABLE challenge_members (player INTEGER, unit INTEGER)",
               "CREATE TABLE challenge_loot (player INTEGER, enemy INTEGER, type TEXT, item INTEGER,"
               " quantity INTEGER, target INTEGER)",
               "ALTER TABLE challenges ADD COLUMN continued INTEGER NOT NULL DEFAULT 0",
               "ALTER TABLE challenges ADD COLUMN bought_diamonds INTEGER NOT NULL DEFAULT 0",
               // The soul chips that have healed the member.
               "ALTER TABLE challenge_members ADD COLUMN spent_life_points INTEGER NOT NULL DEFAULT 0",
           });

bool happens(int64_t percent)
{
    return Random::between(1, 100) <= percent;
}

} // namespace

std::vector<Challenge::Loot> rollLoot(Account& account, const Quest& quest)
{
    const ValueMediator rules = account.tables.get("stages").getValue("rules");
    const QuestRecord record = Progress(account).record(quest);
    std::vector<Challenge::Loot> loot;
    std::vector<int64_t> bearers;
    for (const Wave& wave : quest.waves) {
        // A lesson points at what falls, so nothing falls by chance.
        if (wave.lesson && record.clears == 0) {
            if (wave.lessonDrop && !wave.enemies.empty())
                loot.push_back({wave.enemies.front().id, *wave.lessonDrop});
            continue;
        }
        for (const Enemy& enemy : wave.enemies) {
            bearers.push_back(enemy.id);
            if (!enemy.isBoss && happens(rules.getValue("sleeper_percent").asInteger()))
                loot.push_back({enemy.id, {ContentType::kUnit, enemy.unit->number}});
        }
    }
    for (const Drop& drop : quest.drops)
        if (!bearers.empty() && happens(drop.percent))
            loot.push_back({bearers[Random::between(0, static_cast<int>(bearers.size()) - 1)], drop.reward});
    if (quest.target && !quest.waves.empty() && !quest.waves.back().enemies.empty() &&
        (!record.hasTarget || happens(rules.getValue("target_percent").asInteger())))
        loot.push_back({quest.waves.back().enemies.front().id, *quest.target, true});
    return loot;
}

void begin(Account& account, Challenge& challenge)
{
    Store& store = account.store;
    const int64_t player = account.player.id;
    endChallenge(account);
    challenge.startedAt = Calendar::now();
    store.run("INSERT INTO challenges VALUES (NULL, ?, ?, ?, ?, ?, 0, ?, 0, 0)", player, challenge.quest->id,
              challenge.supporter, challenge.stamina, challenge.isDrawn, challenge.startedAt);
    challenge.id = store.newId();
    for (const int64_t unit : challenge.members)
        store.run("INSERT INTO challenge_members VALUES (?, ?, 0)", player, unit);
    for (const auto& [enemy, reward, isTarget] : challenge.loot)
        store.run("INSERT INTO challenge_loot VALUES (?, ?, ?, ?, ?, ?)", player, enemy, reward.type,
                  reward.id, reward.quantity, isTarget);
}

bool pay(Account& account, const Challenge& challenge)
{
    if (challenge.isPaid) return true;
    const Stage& stage = *challenge.quest->stage;
    if (account.player.staminaNow() < challenge.stamina) return false;
    if (stage.list == Stage::List::Ticket && !enter(account, stage)) return false;
    account.player.useStamina(challenge.stamina);
    account.store.run("UPDATE challenges SET paid = 1 WHERE id = ?", challenge.id);
    return true;
}

bool payContinue(Account& account, const Challenge& challenge, int64_t diamonds)
{
    const int64_t bought = account.player.paidDiamonds;
    if (!account.player.payDiamonds(diamonds)) return false;
    account.store.run("UPDATE challenges SET continued = continued + ?, bought_diamonds = bought_diamonds + ?"
                      " WHERE id = ?",
                      diamonds, bought - account.player.paidDiamonds, challenge.id);
    return true;
}

void giveBack(Account& account, const Challenge& challenge)
{
    Rows healed = account.store.rows(
        "SELECT * FROM challenge_members WHERE player = ? AND spent_life_points > 0", account.player.id);
    while (healed.next())
        returnLifePoints(account, healed.number("unit"), healed.number("spent_life_points"));
    endChallenge(account);
    account.player.useStamina(-challenge.stamina);
    account.player.freeDiamonds += challenge.diamonds - challenge.boughtDiamonds;
    account.player.paidDiamonds += challenge.boughtDiamonds;
    if (const Quest* quest = challenge.quest; quest && quest->stage->list == Stage::List::Ticket)
        returnTicket(account, *quest->stage, challenge.startedAt);
}

std::optional<Challenge> findChallenge(Account& account, int64_t id)
{
    std::optional<Challenge> challenge = findInterrupted(account, id);
    return challenge && challenge->quest ? challenge : std::nullopt;
}

std::optional<Challenge> findInterrupted(Account& account, int64_t id)
{
    const int64_t player = account.player.id;
    Rows row = account.store.rows("SELECT * FROM challenges WHERE id = ? AND player = ?", id, player);
    if (!row.next()) return std::nullopt;
    Challenge challenge = {.id = id,
                           .quest = account.tables.quest(row.number("quest")),
                           .supporter = row.number("supporter"),
                           .stamina = row.number("stamina"),
                           .isDrawn = row.flag("drawn"),
                           .isPaid = row.flag("paid"),
                           .diamonds = row.number("continued"),
                           .boughtDiamonds = row.number("bought_diamonds"),
                           .startedAt = row.number("started_at")};

    Rows members =
        account.store.rows("SELECT unit FROM challenge_members WHERE player = ? ORDER BY rowid", player);
    while (members.next())
        challenge.members.push_back(members.number("unit"));
    Rows loot = account.store.rows("SELECT * FROM challenge_loot WHERE player = ? ORDER BY rowid", player);
    while (loot.next())
        challenge.loot.push_back({loot.number("enemy"),
                                  {loot.text("type"), loot.number("item"), loot.number("quantity")},
                                  loot.flag("target")});
    return challenge;
}

bool canResume(const Challenge& challenge)
{
    return challenge.startedAt > Calendar::now() - Calendar::kDay;
}

void endChallenge(Account& account)
{
    account.store.run("DELETE FROM challenges WHERE player = ?", account.player.id);
    account.store.run("DELETE FROM challenge_members WHERE player = ?", account.player.id);
    account.store.run("DELETE FROM challenge_loot WHERE player = ?", account.player.id);
}

} // namespace server
