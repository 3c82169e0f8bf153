#include "content/motion/Motion.h"

#include <gtest/gtest.h>

namespace {

SSFile baked(const std::string& text, const motion::Values& values = {})
{
    std::string mistake;
    const auto bytes = compileMotion(text, mistake, values);
    EXPECT_EQ(mistake, "");
    return bytes ? *readSSFile(*bytes) : SSFile();
}

struct KeyCase {
    const char* keys;
    int frame;
    int x; // pixels
};

/// A point is two pixels.
const KeyCase kKeys[] = {
    {"5,0", 3, 10},            // holds from the start
    {"4:10,0 8:20,0", 0, 20},  // and before the first key
    {"4:10,0 8:20,0", 6, 30},  // in between
    {"4:10,0 8:20,0", 9, 40},  // and after the last
    {"0:0,0 8:20,0/in", 4, 5}, // an eighth of the way
    {"0:0,0 8:20,0/hold", 7, 0},
    {"0:0,0 8:20,0/hold", 8, 40},
    {"10,0 ~5/4", 1, 30}, // a wave at its crest
};

TEST(Motion, KeysAreBakedIntoFrames)
{
    for (auto& c : kKeys) {
        auto file = baked("frames 10\npart a a.png 20x10\nmove " + std::string(c.keys));
        EXPECT_EQ(file.data.frames.at(c.frame).at(0).x, c.x) << c.keys << " at " << c.frame;
    }
}

TEST(Motion, PartsFollowTheirGroup)
{
    auto file = baked("frames 1\n"
                      "group g\n move 10,0\n turn 90\n scale 2\n alpha 127.5\n"
                      "part a a.png 20x10+4+6 in g\n move 0,5\n turn 10\n anchor 0,1\n flip y");
    auto& entry = file.data.frames.at(0).at(0);
    EXPECT_EQ(entry.x, 40) << "up, doubled and turned to the right";
    EXPECT_EQ(entry.y, 0);
    EXPECT_FLOAT_EQ(entry.rotation, -100);
    EXPECT_FLOAT_EQ(entry.scaleX, 2);
    EXPECT_EQ(entry.alpha, 128);
    EXPECT_EQ(entry.sourceX, 8);
    EXPECT_EQ(entry.sourceY, 12);
    EXPECT_EQ(entry.originY, 20);
    EXPECT_EQ(entry.flags, GXSSEntry::kFlipY);
}

TEST(Motion, CopiesSpreadAndComeLater)
{
    const std::string part = "part a a.png 4x4\n copies 4 delay 2\n move 0:0,10\n alpha 0:255 4:0";
    auto file = baked("frames 8\n" + part);
    EXPECT_EQ(file.data.parts.size(), 4u);
    EXPECT_EQ(file.data.parts.at(1).name, "a_2");
    EXPECT_EQ(file.data.frames.at(0).size(), 1u) << "the others haven't begun";
    auto& second = file.data.frames.at(2).at(1);
    EXPECT_EQ(second.x, 20);
    EXPECT_EQ(second.y, 0);

    EXPECT_EQ(baked("frames 8 loop\n" + part).data.frames.at(0).size(), 2u)
        << "one is still there from before";
}

TEST(Motion, SheetsGoThroughTheirCells)
{
    auto file = baked("frames 7\npart a a.png 10x10\nsheet 2 3\ncell 0:0 6:6");
    std::string cells;
    for (auto& frame : file.data.frames)
        cells += std::to_string(frame.at(0).sourceX) + "," + std::to_string(frame.at(0).sourceY) + " ";
    EXPECT_EQ(cells, "0,0 20,0 0,20 0,0 20,0 0,20 0,0 ");
}

TEST(Motion, MessagesTravelWithoutAPicture)
{
    auto file = baked("frames 3\nsend 1 se,$sound,0.5", {{"sound", "coin"}});
    ASSERT_EQ(file.data.frames.at(1).size(), 1u);
    EXPECT_EQ(file.data.frames[1][0].userData->text, "se,coin,0.5");
    EXPECT_EQ(file.data.frames[1][0].alpha, 0);
}

struct MistakeCase {
    const char* text;
    const char* mistake;
};

const MistakeCase kMistakes[] = {
    {"part a a.png 4x4", "the motion doesn't say how many frames it has"},
    {"frames 9\nmove 3,4", "line 2: 'move' needs a part before it"},
    {"frames 9\npart a a.png 4", "line 2: there is no 'x' in '4'"},
    {"frames 9\npart a a.png 4x4 in b", "line 2: there is no part 'b' yet"},
    {"frames 9\n\npart a a.png 4x4\nscale 0:1 4:2/boing", "line 4: nobody knows the easing of '4:2/boing'"},
    {"frames 9\npart a a.png 4x4\nscale 4:1 2:2", "line 3: the frames run back at '2:2'"},
    {"frames 9\npart a a.png 4x4\nwobble 3", "line 3: nobody knows 'wobble'"},
    {"frames 9\npart a $picture 4x4", "line 2: nothing is given for '$picture'"},
    {"frames", "line 1 is too short"},
};

TEST(Motion, MistakesNameTheirLine)
{
    for (auto& c : kMistakes) {
        std::string mistake;
        EXPECT_FALSE(compileMotion(c.text, mistake)) << c.text;
        EXPECT_EQ(mistake, c.mistake);
    }
}

} // namespace
