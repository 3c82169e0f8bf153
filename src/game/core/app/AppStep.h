#pragma once

#include <functional>

/// The moments in the application's life at which the folders above have something to do.
enum class AppMoment {
    Launch,     ///< archives and settings are there, the first screen isn't
    LoggedIn,   ///< the server knows the player: after each login
    Background, ///< the player has left the game; it may be killed at any time from now on
    Foreground, ///< the player is back
    StartOver,  ///< a new day, or another player: the title logs in anew
    Unheard,    ///< an answer was given up: all that requests change is read anew when it's next shown
};

/// Something to do at such a moment. Each folder registers its own, beside the code that it's about:
///
///     static const AppStep belts(AppMoment::Launch, &FillBlankUtil::initialize);
///
/// Steps of one moment run in any order.
class AppStep {
public:
    AppStep(AppMoment moment, std::function<void()> step);

    static void runAll(AppMoment moment);
};
