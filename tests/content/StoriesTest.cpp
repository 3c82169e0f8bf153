#include "makers/Stories.h"

#include <gtest/gtest.h>

using content::compileStory;
using namespace std::string_literals;

TEST(Stories, PhrasesAndNamesBecomePlainCommands)
{
    EXPECT_EQ(compileStory("text-speed 2\nwait 30 # a second\nend", "a"),
              "\x0A\0\x2D\0\2\0\x0F\0\x1E\0\xFF\xFF"s);
    EXPECT_EQ(compileStory("number left 16\nphrase say\n    message $1 $2\nsay left+4 \"a |#\"", "a"),
              "\x0A\0\2\0\x14\0\4\0a \n#"s);
}

TEST(Stories, MistakesAreNamed)
{
    EXPECT_DEATH(compileStory("wiat 3", "a.story"), "a.story: there is no command wiat");
    EXPECT_DEATH(compileStory("wait", "a.story"), "takes 1 operands");
    EXPECT_DEATH(compileStory("wait 40000", "a.story"), "no number");
    EXPECT_DEATH(compileStory("message 16 \"a|ちょうちんの あかりは みんなで ともすよ\"", "a.story"),
                 "more than 20 letters");
    EXPECT_DEATH(compileStory("message 16 \"a|b|c|d\"", "a.story"), "more than 3 lines");
}
