#pragma once

#include <functional>

/// Sends the player to the store for a newer version of the game.
class UpdateContext {
public:
    /// Opens the game's page in the store. `checked` hears when the store tells whether it has an update.
    static void startUpdate(std::function<void(int result)> checked = {});
};
