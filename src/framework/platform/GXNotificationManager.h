#pragma once

#include <cstdint>
#include <functional>
#include <string>

namespace Notification {

/// Messages that reach the player outside the game: local ones, which the game plans itself, and remote ones
/// from its servers. Requests come from the frame thread; callbacks run on the shell's thread.
class GXNotificationManager {
public:
    using TextCallback = std::function<void(const std::string& text)>;
    using LocalCallback = std::function<void(const std::string& key, const std::string& message)>;

    static GXNotificationManager& getInstance();
    GXNotificationManager(const GXNotificationManager&) = delete;
    GXNotificationManager& operator=(const GXNotificationManager&) = delete;

    /// Asks for the address of this device, by which the servers reach it. Each callback is called once at
    /// most.
    void registRemoteNotification(TextCallback registered, TextCallback failed);
    void setCallbackForReceiveRemoteNotification(TextCallback callback);
    void setCallbackForReceiveRemoteNotificationError(TextCallback callback);
    /// Hears of one local notification; for the next it must be set again.
    void setCallbackForReceiveLocalNotification(LocalCallback callback);

    /// `fireTime` counts seconds since 1970. The key names the notification from then on.
    void registLocalNotification(int64_t fireTime, const std::string& key, const std::string& message,
                                 const std::string& first = {}, const std::string& second = {},
                                 int64_t number = 0);
    void cancelLocalNotification(const std::string& key);

    void createAndroidNotificationChannel(const std::string& id, const std::string& name, int importance,
                                          bool flag);
    void deleteAndroidNotificationChannel(const std::string& id);
    bool isAndroidAutoInitEnabled() const;
    void setAndroidAutoInitEnabled(bool enabled);

    // What the shell reports
    void receiveRegisterForRemoteNotification(const std::string& token);
    void receiveRegisterForRemoteNotificationError(const std::string& error);
    void receiveRemoteNotification(const std::string& payload);
    void receiveRemoteNotificationError(const std::string& error);
    void receiveLocalNotification(const std::string& key, const std::string& message);

private:
    GXNotificationManager();

    TextCallback registered_, registrationFailed_, remote_, remoteError_;
    LocalCallback local_;
};

} // namespace Notification
