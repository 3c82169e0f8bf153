#include "host/shell/Notifications.h"

#include <gtest/gtest.h>

TEST(NotificationsTest, AMessageComesOnceAtItsTimeUnlessItsKeyWasPlannedAnewOrCancelled)
{
    host::Notifications planned;
    const auto at = [&](int64_t now) {
        std::string texts;
        for (const auto& [key, text] : planned.takeDue(now))
            texts += key + "=" + text + ";";
        return texts;
    };
    planned.plan("stamina", 100, "half");
    planned.plan("stamina", 200, "full");
    planned.plan("frog", 200, "a frog");
    planned.plan("gift", 200, "a gift");
    planned.cancel("gift");
    EXPECT_EQ(at(199), "");
    EXPECT_EQ(at(200), "frog=a frog;stamina=full;");
    EXPECT_EQ(at(201), "");
}
