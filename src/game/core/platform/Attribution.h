#pragma once

#include <string_view>

/// Tells the service that counts from which advertisement players came. Its account values stand in the
/// installation's settings; without them nothing is told.
class Attribution {
public:
    static void start();
    static void pause();
    static void resume();

    /// The token names the event in the service's account.
    static void trackEvent(std::string_view token);
    /// Sent with the start and with every event from now on.
    static void addSessionCallbackParameter(std::string_view name, std::string_view value);
};
