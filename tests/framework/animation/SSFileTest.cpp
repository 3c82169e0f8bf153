#include "framework/animation/SSFile.h"

#include <gtest/gtest.h>
#include <random>

namespace {

SSFile coin()
{
    SSFile file;
    file.images = {"coin.png", "glow.png"};
    file.data.framesPerSecond = 60;
    file.data.word0 = -2;
    file.data.parts = {{7, 8, 1, "glow"}, {0, 0, 0, "coin"}};

    GXSSFrame first(2);
    first[0].alpha = 40;
    first[1].part = 1;
    first[1].flags = GXSSEntry::kFlipY;
    first[1].rotation = -12.5f;
    first[1].scaleX = 0.25f;
    first[1].x = -300;
    first[1].userData = std::make_unique<GXSSUserData>(GXSSUserData{{1, 2, 3, 4, 5, 6, 7}, "se,coin"});
    file.data.frames.push_back(std::move(first));
    file.data.frames.emplace_back();
    return file;
}

TEST(SSFile, ReadsWhatItWrote)
{
    auto bytes = writeSSFile(coin());
    ASSERT_TRUE(bytes);
    auto file = readSSFile(*bytes);
    ASSERT_TRUE(file);

    EXPECT_EQ(file->images, coin().images);
    EXPECT_EQ(file->data.framesPerSecond, 60);
    EXPECT_EQ(file->data.word0, -2);
    ASSERT_EQ(file->data.parts.size(), 2u);
    EXPECT_EQ(file->data.parts[0].name, "glow");
    EXPECT_EQ(file->data.parts[0].image, 1);
    ASSERT_EQ(file->data.frames.size(), 2u);
    EXPECT_TRUE(file->data.frames[1].empty());
    auto& entry = file->data.frames[0].at(1);
    EXPECT_EQ(entry.x, -300);
    EXPECT_EQ(entry.flags, GXSSEntry::kFlipY);
    EXPECT_FLOAT_EQ(entry.rotation, -12.5f);
    ASSERT_TRUE(entry.userData);
    EXPECT_EQ(entry.userData->text, "se,coin");
    EXPECT_EQ(entry.userData->reserved[6], 7);
    EXPECT_FALSE(file->data.frames[0][0].userData);
}

// Every number of this file is different, so a field that moved or changed its width shows.
TEST(SSFile, KeepsTheLayoutOfExistingFiles)
{
    const uint8_t bytes[] = {
        9,    9,    9,    9,                                        // header
        1,    0,    1,    0,    'a',                                // one picture
        1,    0,    1,    0,                                        // one frame with one entry
        0,    0,    1,    0,    2,   0, 3, 0,    4,  0, 5,    0,    // part, flags, source rectangle
        0xFA, 0xFF, 7,    0,    8,   0, 9, 0,    10, 0, 11,   0,    // position, origin, alpha, reserved
        0,    0,    0x80, 0x3F, 0,   0, 0, 0x40, 0,  0, 0x40, 0x40, // rotation 1, scale 2 and 3
        1,    0,    1,    0,    2,   0, 3, 0,    4,  0, 5,    0,    6, 0, 7, 0, 2, 0, 'h', 'i', // user data
        1,    0,    21,   0,    22,  0, 0, 0,    1,  0, 'p',                                    // one part
        31,   0,    32,   0,    30,  0, 1, 5,    0,                                             // trailer
    };
    auto file = readSSFile(bytes);
    ASSERT_TRUE(file);
    auto& entry = file->data.frames.at(0).at(0);
    EXPECT_EQ(entry.sourceHeight, 5);
    EXPECT_EQ(entry.x, -6);
    EXPECT_EQ(entry.originY, 9);
    EXPECT_EQ(entry.alpha, 10);
    EXPECT_FLOAT_EQ(entry.rotation, 1);
    EXPECT_FLOAT_EQ(entry.scaleY, 3);
    EXPECT_EQ(entry.userData->text, "hi");
    EXPECT_EQ(file->data.parts.at(0).reservedB, 22);
    EXPECT_EQ(file->data.word1, 32);
    EXPECT_EQ(file->data.framesPerSecond, 30);
}

TEST(SSFile, RefusesCutFiles)
{
    auto bytes = *writeSSFile(coin());
    for (size_t length = 0; length < bytes.size(); ++length) {
        std::vector<uint8_t> cut(bytes.begin(), bytes.begin() + length); // own block, so that sanitizers see
        EXPECT_FALSE(readSSFile(cut)) << length;
    }
}

TEST(SSFile, SurvivesBentFiles)
{
    const auto bytes = *writeSSFile(coin());
    std::mt19937 random(1);
    for (int round = 0; round < 20000; ++round) {
        auto bent = bytes;
        for (int i = 0; i < 3; ++i)
            bent[random() % bent.size()] = static_cast<uint8_t>(random());
        auto file = readSSFile(bent);
        if (!file) continue;
        for (auto& frame : file->data.frames)
            for (auto& entry : frame)
                ASSERT_LT(static_cast<size_t>(entry.part), file->data.parts.size());
    }
}

TEST(SSFile, RefusesToWriteWhatTheFormatCannotHold)
{
    auto file = coin();
    file.images.assign(40000, "x.png");
    EXPECT_FALSE(writeSSFile(file));
    file = coin();
    file.data.parts[0].name.assign(70000, 'x');
    EXPECT_FALSE(writeSSFile(file));
}

} // namespace
