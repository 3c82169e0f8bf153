// Units that have rested come back with new strength: some abilities ask who stayed at home the last time.

#include "server/routes/QuestFeatures.h"
#include "server/rules/Units.h"

#include <algorithm>

namespace server {

namespace {

const StoreTables
    tables("comebacks in battle",
           {"CREATE TABLE last_party (player INTEGER, unit INTEGER, PRIMARY KEY (player, unit))"});

/// By their kinds, as the battle compares them. Before the first victory nobody has rested.
void nameRested(Call& call, const Challenge& challenge, Answer& answer)
{
    std::vector<int64_t> tired;
    Rows rows = call.store.rows("SELECT unit FROM last_party WHERE player = ?", call.player.id);
    while (rows.next())
        tired.push_back(rows.number("unit"));
    if (tired.empty()) return;

    Array rested;
    for (const int64_t id : challenge.members)
        if (const auto unit = loadUnit(call, id); unit && !std::ranges::count(tired, id))
            rested.push_back(unit->kind->number);
    answer.body.object()["decks"].array().front().object()["comeback_card_ids"] = std::move(rested);
}

void noteParty(Call& call, const Challenge& challenge, Answer&)
{
    call.store.run("DELETE FROM last_party WHERE player = ?", call.player.id);
    for (const int64_t unit : challenge.members)
        call.store.run("INSERT OR IGNORE INTO last_party VALUES (?, ?)", call.player.id, unit);
}

const RegisteredQuestFeature feature({.start = nameRested, .finish = noteParty});

} // namespace

} // namespace server
