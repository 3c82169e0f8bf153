// What a player asks for in the middle of a quest: to go on after a defeat, and to heal a unit.

#include "server/api/Route.h"
#include "server/routes/QuestFeatures.h"
#include "server/rules/Teams.h"

#include <algorithm>
#include <vector>

namespace server {

namespace {

constexpr int64_t kContinuePrice = 1;

constexpr int kNoSuchOffer = 2010;
constexpr int kTooFewDiamonds = 2011;
constexpr int kNoLifePoint = 2012;

/// The one that the request names, once it has begun.
std::optional<Challenge> runningChallenge(Call& call)
{
    std::optional<Challenge> challenge = findChallenge(call, call.body.getValue("challenge_id").asInteger());
    return challenge && challenge->isPaid ? challenge : std::nullopt;
}

/// A player has one offer at a time. The challenge is looked at only when it is paid: a GET's body doesn't
/// arrive.
Answer offerContinue(Call& call)
{
    call.store.run("INSERT OR REPLACE INTO continue_offers (player) VALUES (?)", call.player.id);
    return Object{{"transaction_id", call.store.newId()}, {"use_point", kContinuePrice}};
}

/// Each offer is paid once.
Answer executeContinue(Call& call)
{
    const std::optional<Challenge> challenge = runningChallenge(call);
    if (!challenge) return challengeIsGone();
    if (challenge->quest->line.getValue("file/continue_limit_enabled").asBoolean()) return badRequest();
    const int64_t offer = call.body.getValue("transaction_id").asInteger();
    if (!call.store.rows("SELECT id FROM continue_offers WHERE id = ? AND player = ?", offer, call.player.id)
             .next())
        return fail(kNoSuchOffer, "コンティニューできませんでした。\nもういちど おためしください。");
    if (!payContinue(call, *challenge, kContinuePrice)) return fail(kTooFewDiamonds, "ダイヤが たりません。");
    call.store.run("DELETE FROM continue_offers WHERE id = ?", offer);
    return Object{{"dpoint", call.player.diamonds()}};
}

/// A member of the challenge. One that the quest lends comes with all its soul chips to each battle.
std::optional<Unit> loadMember(Call& call, const Challenge& challenge, int64_t id)
{
    if (std::ranges::count(challenge.members, id) == 0) return std::nullopt;
    if (std::optional<Unit> own = loadUnit(call, id)) return own;
    const std::vector<Unit> team = membersOf(call, teamFor(call, *challenge.quest, 0).value_or(Team()));
    const auto lent = std::ranges::find(team, id, &Unit::id);
    if (lent == team.end()) return std::nullopt;
    Unit unit = *lent;
    unit.spentLifePoints = static_cast<int>(call.store.number(
        "SELECT spent_life_points FROM challenge_members WHERE player = ? AND unit = ?", call.player.id, id));
    return unit;
}

Answer useLifePoint(Call& call)
{
    const std::optional<Challenge> challenge = runningChallenge(call);
    if (!challenge || challenge->quest->id != call.numbers[0]) return challengeIsGone();
    std::optional<Unit> unit = loadMember(call, *challenge, call.body.getValue("user_card_id").asInteger());
    if (!unit || unit->lifePoints() == 0) return fail(kNoLifePoint, "魂チップが ありません。");
    ++unit->spentLifePoints;
    saveUnit(call, *unit);
    call.store.run("UPDATE challenge_members SET spent_life_points = spent_life_points + 1"
                   " WHERE player = ? AND unit = ?",
                   call.player.id, unit->id);
    return Object{{"user_card_id", unit->id}, {"current_life_point", unit->lifePoints()}};
}

const StoreTables tables("continues", {"CREATE TABLE continue_offers (id INTEGER PRIMARY KEY AUTOINCREMENT,"
                                       " player INTEGER NOT NULL UNIQUE)"});

const Routes routes = {
    {"GET", "/continue/confirm", offerContinue},
    {"POST", "/continue/execute", executeContinue},
    {"PUT", "/quests/#/use_life_point", useLifePoint},
};

} // namespace

} // namespace server
