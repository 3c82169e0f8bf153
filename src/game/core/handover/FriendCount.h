#pragma once

#include <cstdint>

/// How many friends the player has and may have, as the friends screen or a quest's result heard it last.
class FriendCount {
public:
    static int32_t sGetFriendAmount() { return amount_; }
    static int32_t sGetFriendMax() { return max_; }
    static bool isFull() { return amount_ >= max_; }

    /// A number below 0 tells nothing.
    static void sSetFriendAmount(int32_t friends)
    {
        if (friends >= 0) amount_ = friends;
    }
    /// An answer without the limit reads as 0, which keeps the old one.
    static void sSetFriendMax(int32_t friends)
    {
        if (friends != 0) max_ = friends;
    }

private:
    static inline int32_t amount_ = 0;
    static inline int32_t max_ = 20;
};
