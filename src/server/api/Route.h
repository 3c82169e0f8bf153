#pragma once

#include "server/api/Call.h"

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
    /// "#" stands for a number, which the call then holds: "/help_categories/#/helps.json".
    const char* path;
    Answer (*answer)(Call& call);
    Access access = Access::Player;
};

/// All that a group of screens asks for, and the tables in which the server keeps what they change.
///
/// Such a group is one file in routes/, which gives it to the list in routes/Groups.cpp.
struct Group {
    const char* name;
    /// The steps that make the tables; see Store::prepare.
    std::vector<const char*> tables;
    std::vector<Route> routes;
};

/// The numbers in a path that fits the pattern; nothing for one that doesn't.
std::optional<std::vector<int64_t>> match(std::string_view pattern, std::string_view path);

} // namespace server
