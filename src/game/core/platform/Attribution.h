#pragma once

#include <string>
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
    /// An event with what the player has paid.
    struct Purchase {
        float price = 0;
        std::string currency;
        std::string transaction; ///< by which the service knows a second report of the same purchase
        std::string product;
    };
    static void trackPurchase(std::string_view token, const Purchase& purchase);
    /// Sent with the start and with every event from now on.
    static void addSessionCallbackParameter(std::string_view name, std::string_view value);
};
