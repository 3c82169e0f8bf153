#include "game/core/settings/Deployment.h"
#include "game/core/settings/GorvanKeyKemo.h"

#include <gtest/gtest.h>

namespace {

TEST(Deployment, IsReadFromItsAsset)
{
    const Deployment read = Deployment::read(R"({
        "keys": {"resource": "r", "database": "d", "network": "n"},
        "environments": [
            {"ids": [1, 5, 14], "database": "application.db", "app": "app", "cdn": "cdn", "assets": "assets"},
            {"ids": [2], "database": "sandbox.db", "app": "one", "cdn": "two", "assets": "two"}],
        "services": {"app_token": "abc"}})");
    EXPECT_EQ(read.keys.network, "n");
    EXPECT_EQ(read.environment(5)->app, "app");
    EXPECT_EQ(read.environment(2)->database, "sandbox.db");
    EXPECT_EQ(read.environment(3), nullptr);
    EXPECT_EQ(read.service("app_token"), "abc");
    EXPECT_EQ(read.service("other"), "");
}

TEST(NetworkKey, IsTheServersUntilCleared)
{
    GorvanKeyKemo::Key held = GorvanKeyKemo::getNetworkKey();
    EXPECT_TRUE(GorvanKeyKemo::setNetworkKey("0123456789abcdef01234567"));
    EXPECT_NE(GorvanKeyKemo::getNetworkKey(), held);
    EXPECT_FALSE(GorvanKeyKemo::setNetworkKey("12345"));
    GorvanKeyKemo::clearNetworkKey();
    EXPECT_EQ(GorvanKeyKemo::getNetworkKey()->isUsable(), held->isUsable());
}

} // namespace
