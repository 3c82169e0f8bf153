#include "framework/ui/GameFiles.h"

#include "engine/files/files.h"
#include "tests/support/MemoryAssets.h"

#include <gtest/gtest.h>

TEST(GameFiles, TheEngineReadsWhatTheStorageFinds)
{
    MemoryAssets assets(std::map<std::string, std::string>{{"coin.ssd", "bytes"}});
    useGameFiles();
    EXPECT_EQ(engine::Files::read("coin.ssd"), engine::Bytes({'b', 'y', 't', 'e', 's'}));
    EXPECT_FALSE(engine::Files::read("missing.ssd"));
    engine::Files::setSource(nullptr);
}
