#include "game/core/Singleton.h"

#include <gtest/gtest.h>

namespace {
class One : public Singleton<One> {};
} // namespace

TEST(Singleton, IsOneObject)
{
    EXPECT_EQ(One::getInstance(), One::getInstance());
}
