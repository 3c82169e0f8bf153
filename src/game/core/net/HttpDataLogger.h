#pragma once

#include <cstdint>
#include <string>

/// Tells the game server how players get on, for those who make the game. Nothing depends on it: what fails
/// too often is dropped.
class HttpDataLogger {
public:
    /// How far the player is in the tutorial. Only told of players who are in it.
    static void tutorial(int64_t progress);
    /// A record in JSON. Dropped before the first login.
    static void send(const std::string& record);
};
