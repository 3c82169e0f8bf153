// The publisher's accounts elsewhere, and the pages on which players tell others of a result. On this machine one
// page stands for all of them, and says so.

#include "server/api/Route.h"

namespace server {

namespace {

Answer officialPage(Call& call)
{
    return Object{{"url", call.site + "/official/"}};
}

const Routes routes = {
    {"GET", "/menu/official_line", officialPage},
    {"GET", "/menu/official_twitter", officialPage},
    {"POST", "/social_share/line", officialPage},
    {"POST", "/social_share/tweet", officialPage},
};

} // namespace

} // namespace server
