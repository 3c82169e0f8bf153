// A player tells others of a result: the server names the page on which that is done.

#include "server/api/Route.h"

namespace server {

namespace {

Answer pageOf(const std::string& service)
{
    return Object{{"url", "https://share.example/" + service}};
}

const Routes routes = {
    {"POST", "/social_share/line", [](Call&) { return pageOf("line"); }},
    {"POST", "/social_share/tweet", [](Call&) { return pageOf("tweet"); }},
};

} // namespace

} // namespace server
