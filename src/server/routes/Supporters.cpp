// Who comes along on a quest.

#include "server/rules/Supporters.h"
#include "server/api/Route.h"

namespace server {

namespace {

Array describeList(Call& call, const char* list)
{
    Array supporters;
    for (const Supporter& supporter : loadSupporters(call, list))
        supporters.push_back(describe(supporter));
    return supporters;
}

Answer supporters(Call& call)
{
    return Object{{"supporters", Object{
                                     {"is_friend_bonus", false},
                                     {"favorable_fellows", Array()},
                                     {"fellows", Array()},
                                     {"adventurers", describeList(call, "adventurers")},
                                     {"npc", describeList(call, "guests")},
                                     {"fixed_supporters", Array()},
                                 }}};
}

const Routes routes = {
    {"GET", "/supporters", supporters},
};

} // namespace

} // namespace server
