#pragma once

#include "server/data/Store.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace server {

/// A login: who speaks, and the key with which both sides encipher from then on.
struct Session {
    std::string id;
    std::string key;
    int64_t player = 0;
};

/// Letters and digits that nobody can guess.
std::string secretText(size_t length);

/// Ends the player's last session: a game is played in one place at a time.
Session startSession(Store& store, int64_t player);
std::optional<Session> findSession(Store& store, std::string_view id);

} // namespace server
