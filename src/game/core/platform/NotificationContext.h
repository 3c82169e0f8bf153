#pragma once

#include <string>

/// Tells the game server where the platform delivers messages for this player:
///
///     if (NotificationContext::create(uuid))
///         manager.registRemoteNotification(&NotificationContext::callbackForRegistNotification,
///                                          &NotificationContext::callbackForRegistNotificationError);
class NotificationContext {
public:
    /// Remembers the installation's key. False, and nothing remembered, for an empty one.
    static bool create(const std::string& uuid);

    /// The platform has given this device an address; any thread may tell it.
    static void callbackForRegistNotification(const std::string& token);
    /// Then the player gets no messages, and the game goes on.
    static void callbackForRegistNotificationError(const std::string&) {}
};
