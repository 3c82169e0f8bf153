/*
 * Checks how host::parseScript cuts a text into commands. The first test feeds it single lines and
 * compares names and words; the second feeds it several lines and checks the line number that a
 * command carries.
 */
#include "host/script/Script.h"

#include <gtest/gtest.h>

using host::Command;
using Words = std::vector<std::string>;

TEST(Script, SplitsLinesAsAReaderWould)
{
    const struct {
        const char* line;
        Words words; // the first is the command
    } kCases[] = {
        {"back", {"back"}},
        {"  tap \"TAP TO START\"   # a comment", {"tap", "TAP TO START"}},
        {"tap 160 240", {"tap", "160", "240"}},
        {R"(type "a \"b\" #1\n")", {"type", "a \"b\" #1\n"}},
        {R"(answer 503 /users/home {"a": "b # c"})", {"answer", "503", "/users/home", R"({"a": "b # c"})"}},
        {"expect \"never closed", {"expect", "never closed"}},
        {"expect \"\"", {"expect", ""}},
    };
    for (const auto& one : kCases) {
        const std::vector<Command> commands = host::parseScript(one.line);
        // Stops the test here if the count is wrong, as commands[0] is read next.
        ASSERT_EQ(commands.size(), 1u) << one.line;
        Words words = commands[0].words;
        words.insert(words.begin(), commands[0].name);
        EXPECT_EQ(words, one.words) << one.line;
    }
}

TEST(Script, KnowsTheLinesOfItsCommands)
{
    const std::vector<Command> commands = host::parseScript("# title\n\nwait 1\n   \n  back # go\r\n");
    ASSERT_EQ(commands.size(), 2u);
    EXPECT_EQ(commands[0].line, 3u);
    EXPECT_EQ(commands[1].line, 5u);
    EXPECT_EQ(commands[1].words, Words());
}
