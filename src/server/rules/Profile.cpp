/*
 * Builds the answer that shows a player to others: the texts of the player's own record, the title
 * they wear and, as leader card, the first member of team 1.
 */
#include "server/rules/Profile.h"

#include "server/rules/Teams.h"

namespace server {

Object describeProfile(Account& account)
{
    // Who has never chosen a title wears the first.
    const ValueMediator titles = account.tables.get("honours").getValue("honours");
    const ValueMediator worn = findById(titles, account.player.honour);
    Object described = {{"code", account.player.code},
                        {"nickname", account.player.nickname},
                        {"comment", account.player.comment},
                        {"honor", describeTitle(worn ? worn : titles.getValue(0))}};
    // When team 1 can't be loaded, an empty Team takes its place. With no members the key
    // "leader_card" is left out, not sent empty.
    const std::vector<Unit> members = membersOf(account, loadTeam(account, 1).value_or(Team()));
    if (!members.empty()) described["leader_card"] = asLeader(describe(members.front()));
    return described;
}

Object describeTitle(ValueMediator title)
{
    return {{"id", title.getValue("id").asInteger()},
            {"frame_type", title.getValue("frame").asInteger()},
            {"title", title.getValue("title").asString()}};
}

} // namespace server
