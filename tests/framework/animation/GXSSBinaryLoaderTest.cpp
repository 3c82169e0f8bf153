#include "tests/framework/animation/Stage.h"

namespace {

using Names = std::vector<std::string>;

TEST_F(AnimationTest, UnusedImagesAreDroppedAndTheOthersRenumbered)
{
    auto file = counter(1, 60);
    file.images = {"a.png", "b.png", "c.png"};
    file.data.parts = {{0, 0, 2, "second"}, {0, 0, 0, "first"}, {0, 0, 2, "alike"}, {0, 0, 9, "nowhere"}};
    auto loader = GXSSBinaryLoader::loadFromBinary(*writeSSFile(file));
    ASSERT_TRUE(loader);
    EXPECT_EQ(loader->getImageFiles(), (Names{"a.png", "c.png"}));
    std::vector<int> images;
    for (auto& part : loader->getSSData()->parts)
        images.push_back(part.image);
    EXPECT_EQ(images, (std::vector{1, 0, 1, -1}));
}

TEST_F(AnimationTest, AFileIsReadOnceUntilTheCacheIsEmptied)
{
    addFile("coin.ssd", counter(1, 60));
    auto load = [] { return GXSSBinaryLoader::loadFromFile("coin.ssd").has_value(); };
    EXPECT_TRUE(load() && load());
    EXPECT_EQ(reads_, 1);
    GXSSBinaryLoader::removeBinaryDataCache(2); // holds fewer
    EXPECT_TRUE(load());
    EXPECT_EQ(reads_, 1);
    GXSSBinaryLoader::removeBinaryDataCache(1);
    EXPECT_TRUE(load());
    EXPECT_EQ(reads_, 2);
}

TEST_F(AnimationTest, NothingToPlayIsNoAnimation)
{
    EXPECT_FALSE(GXSSBinaryLoader::loadFromFile("missing.ssd"));
    EXPECT_FALSE(GXSSBinaryLoader::loadFromBinary(*writeSSFile(counter(0, 60))));
    EXPECT_FALSE(GXSSBinaryLoader::loadFromBinary(*writeSSFile(counter(5, 0))));
}

} // namespace
