#include "host/shell/JavaMachine.h"

#include <gtest/gtest.h>

#include <unistd.h>

/// By a socket of that name other programs would load code into the game.
TEST(JavaMachine, LeavesNoDoorOpen)
{
    ASSERT_TRUE(host::startJavaMachine(host::shellJar()));
    EXPECT_FALSE(std::filesystem::exists("/tmp/.java_pid" + std::to_string(getpid())));
}
