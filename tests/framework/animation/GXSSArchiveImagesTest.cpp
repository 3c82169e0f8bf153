#include "framework/animation/GXSSArchiveImages.h"

#include "framework/core/archive/NtyPacker.h"
#include "tests/engine/picture.h"
#include "tests/support/TemporaryFolder.h"

#include <gtest/gtest.h>

using namespace gorvanBase::Data;

TEST(ArchiveImages, TheFirstArchiveWithAPictureGivesIt)
{
    const TemporaryFolder folder;
    const std::string keys[] = {"0123456789abcdef", "fedcba9876543210"};
    const auto pack = [&](const std::string& name, const std::string& key, const std::string& picture,
                          int width) {
        const GX159::GorvanKey gorvanKey(key);
        NtyPacker packer(folder / name, gorvanKey);
        const engine::Bytes png = stripes(width, 2, {kRed}).png();
        ASSERT_TRUE(packer.add(picture, {reinterpret_cast<const char*>(png.data()), png.size()}) &&
                    packer.add("both.png", {reinterpret_cast<const char*>(png.data()), png.size()}) &&
                    packer.finish());
    };
    pack("first.dat", keys[0], "wing.png", 4);
    pack("second.dat", keys[1], "beak.png", 8);
    engine::Textures::add("bird/tail.png", stripes(6, 2, {kRed}));

    const GXSSArchiveFileData archives[] = {
        {folder / "missing.dat", keys[0]}, {folder / "first.dat", keys[0]}, {folder / "second.dat", keys[1]}};
    const auto images = createImageListFromArchives(
        archives, {"wing.png", "beak.png", "both.png", "tail.png", "claw.png"}, "bird/");
    std::vector<int> widths;
    for (int i = 0; i < 5; ++i)
        widths.push_back(images->getTexture(i) ? images->getTexture(i)->width() : 0);
    EXPECT_EQ(widths, (std::vector{4, 8, 4, 6, 0}));
}
