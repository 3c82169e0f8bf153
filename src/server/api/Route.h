#pragma once

#include "server/api/Call.h"

#include <initializer_list>
#include <optional>
#include <string_view>
#include <vector>

namespace server {

/// Whom a route answers.
enum class Access {
    Player, ///< a player with a session; `call.player` is theirs
    Anybody,
};

/// What the server does for one address of the game.
struct Route {
    const char* method;
    /// "#" stands for a number from 0 up and "$" for a text up to the next "/", which the call then holds:
    /// "/help_categories/#/helps.json", "/users/$/profile". A path that is spelled out goes before a "$".
    const char* path;
    Answer (*answer)(Call& call);
    Access access = Access::Player;
};

/// Makes the routes of a file in routes/ known; no list names them:
///
///     const Routes routes = {
///         {"GET", "/gifts", gifts},
///         {"PUT", "/gifts/#/received", receiveGift},
///     };
class Routes {
public:
    Routes(std::initializer_list<Route> routes);

    static const std::vector<Route>& all();
};

/// What a path has in the places of the pattern; nothing when it doesn't fit.
std::optional<PathValues> match(std::string_view pattern, std::string_view path);

} // namespace server
