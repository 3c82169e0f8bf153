#include "framework/core/io/FileLock.h"

#include "tests/support/TemporaryFolder.h"

#include <gtest/gtest.h>

#include <optional>

using gorvanBase::IO::FileLock;

TEST(FileLock, HasOneHolderAtATime)
{
    const TemporaryFolder folder;
    const std::string path = folder / "lock";
    std::optional<FileLock> first(path);
    EXPECT_TRUE(first->isHeld());
    EXPECT_FALSE(FileLock(path, false).isHeld());
    first.reset();
    EXPECT_TRUE(FileLock(path, false).isHeld());
    EXPECT_FALSE(FileLock(folder / "no/such/folder").isHeld());
}
