#pragma once

#include <functional>
#include <string>
#include <vector>

namespace host {

/// What `home`, `on-to`, `open` and `quest` must know of a game. The program that starts the game tells.
struct Ways {
    std::string home;                 ///< the class of the home screen
    std::string sign;                 ///< something that it shows once it stands
    std::vector<std::string> buttons; ///< what leads on, from the title through the day's popups
    std::vector<std::string> detours; ///< screens that open by themselves, and are left by the back key
    std::string closer;               ///< the button that closes a popup
    std::string pointer;              ///< the picture of a hand; its upper left corner points
    /// Opens a screen over the running one. False when the game has none of that name.
    std::function<bool(const std::string& screen)> open;
    /// Starts a quest, past the screens that choose it. False when the game has no such quest, or
    /// hasn't loaded it yet.
    std::function<bool(int id)> quest;
};

} // namespace host
