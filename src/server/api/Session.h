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

constexpr std::string_view kSecretSigns = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-_";

/// A text that nobody can guess. Sixteen, 32 or 64 signs come equally often.
std::string secretText(size_t length, std::string_view signs = kSecretSigns);

/// Ends the player's last session: a game is played in one place at a time.
Session startSession(Store& store, int64_t player);
std::optional<Session> findSession(Store& store, std::string_view id);

} // namespace server
