#include "host/script/Script.h"

#include "host/script/Player.h"
#include "host/script/ScreenView.h"
#include "tests/support/TemporaryFolder.h"

#include <gtest/gtest.h>

#include <fstream>
#include <unistd.h>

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

TEST(Script, IncludedFilesStandInTheirPlace)
{
    const TemporaryFolder folder;
    std::ofstream(folder / "main.play") << "# comment\nplayer veteran\ninclude way.inc\nback\nplayer late\n";
    std::ofstream(folder / "way.inc") << "\nhome\n";
    std::ofstream(folder / "circle.play") << "include circle.play\n";

    const host::Script script = host::loadScript(folder / "main.play");
    EXPECT_EQ(script.problem, "");
    EXPECT_EQ(script.player, "veteran");
    ASSERT_EQ(script.commands.size(), 3u);
    EXPECT_EQ(script.commands[0].describe(), "way.inc:2: home");
    EXPECT_EQ(host::Player::check(script.commands), "main.play:5: player late\n  there is no such command\n");

    EXPECT_NE(host::loadScript(folder / "circle.play").problem, "");
    EXPECT_NE(host::loadScript(folder / "none.play").problem, "");
    EXPECT_NE(host::loadScript(folder.path()).problem, "");
}

TEST(Script, MayComeThroughAPipe)
{
    int ends[2];
    ASSERT_EQ(pipe(ends), 0);
    ASSERT_EQ(write(ends[1], "back\n", 5), 5);
    close(ends[1]);
    EXPECT_EQ(host::loadScript("/dev/fd/" + std::to_string(ends[0])).commands.size(), 1u);
    close(ends[0]);
}

TEST(Script, IsRefusedWhereAWordMakesNoSense)
{
    const struct {
        const char* line;
        bool isFine;
    } kCases[] = {{"tap OK", true},
                  {"tap 160 240", true},
                  {"tap 160 here", false},
                  {"hold OK 2", true},
                  {"hold OK long", false},
                  {"move 160 240", true},
                  {"move 160 there", false},
                  {"until OK", true},
                  {"until OK soon", false},
                  {"until-fact turn = 3", true},
                  {"until-fact turn = three", false},
                  {"until-fact turn = 3 soon", false},
                  {"give coins 100", true},
                  {"give coins many", false},
                  {"give unit 45 1", true},
                  {"touch-about many", false},
                  {"poke OK soon", false},
                  {"quest first", false},
                  {"shot home", true},
                  {"shot ../home", false},
                  {"film /tmp/home 1", false},
                  {"expect-not \"OK   # away", false},
                  {R"(expect-not "\"OK\"")", true}};
    for (const auto& one : kCases)
        EXPECT_EQ(host::Player::check(host::parseScript(one.line)).empty(), one.isFine) << one.line;
}

TEST(ScreenView, NumbersMatchWhole)
{
    const struct {
        const char* text;
        const char* said;
        bool matches;
    } kCases[] = {{"12000", "200", false},  {"2000", "200", false},      {"1200", "200", false},
                  {"200/300", "200", true}, {"12000と200", "200", true}, {"あと15回", "5回", false},
                  {"あと5回", "あと", true}};
    for (const auto& one : kCases)
        EXPECT_EQ((host::ScreenView::Seen{.text = one.text}.is(one.said, false)), one.matches) << one.text;
}

TEST(ScreenView, CountsAsOneReads)
{
    const auto at = [](float x, float y) {
        return host::ScreenView::Seen{.text = "OK", .place = {{x, y}, {10, 10}}};
    };
    const std::vector seen = {at(10, 100), at(200, 299), at(10, 300)};
    EXPECT_EQ(host::ScreenView::find(seen, "OK@1"), &seen[2]);
    EXPECT_EQ(host::ScreenView::find(seen, "OK@2"), &seen[1]);
    EXPECT_EQ(host::ScreenView::find(seen, "OK@3"), &seen[0]);
    EXPECT_EQ(host::ScreenView::find(seen, "OK@4"), nullptr);
}
