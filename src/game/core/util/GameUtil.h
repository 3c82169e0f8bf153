#pragma once

#include "game/core/Singleton.h"

#include <cstdint>

struct UserInfo;

/// Knows when the player's stamina will be full again, and tells the player so while the game is closed.
class GameUtil : public Singleton<GameUtil> {
public:
    /// From now on it takes that long.
    void updateFullStaminaRecoveryTime(int32_t seconds);
    void updateStaminaRecoveryTime(const UserInfo& user);

    /// The seconds since the time was set.
    int32_t updateStaminaRecovertyElapsedTime();
    /// 0 when the stamina is full, or nothing is known of it.
    int32_t getRemainingTimeToStaminaRecovery();

    /// Plans the notice of full stamina, unless the player wants none. The game does it when it's left, and
    /// takes it back when the player returns.
    void registLocalNotification();
    void unregistLocalNotification();

    /// The same for the frogs at the fountain, which appear in so many seconds. It's planned hours ahead:
    /// call it again when the player changes their mind about such notices.
    void registFrogNotification(int32_t seconds);
    void unregistFrogNotification();

private:
    int64_t setAt_ = 0; // milliseconds
    int32_t secondsUntilFull_ = -1;
};
