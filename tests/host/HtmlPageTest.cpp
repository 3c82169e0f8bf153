#include "host/overlay/HtmlPage.h"

#include "engine/base/object.h"
#include "engine/files/image.h"
#include "engine/text/fonts.h"
#include "host/overlay/PageMark.h"

#include <gtest/gtest.h>

#include <cstdio>
#include <cstdlib>
#include <fstream>
#include <random>
#include <unistd.h>

using engine::Size;
using host::HtmlPage;
using host::PageFiles;

namespace {

constexpr Size kView = {320, 480};

/// "%" in it becomes another number each time.
std::string repeated(const std::string& text, int times)
{
    std::string all;
    const size_t mark = text.find('%');
    for (int i = 0; i < times; ++i) {
        all += text.substr(0, mark);
        if (mark != text.npos) all += std::to_string(i) + text.substr(mark + 1);
    }
    return all;
}

std::vector<std::string> linesOf(std::string_view layout)
{
    std::vector<std::string> lines;
    host::PageMark mark;
    for (std::string_view text; host::PageMark::take(layout, mark, text);)
        if (mark.kind == host::PageMark::kText) lines.emplace_back(text);
    return lines;
}

constexpr char kFont[] = "/usr/share/fonts/opentype/mplus/Mplus1-Medium.otf";

pid_t childOfThisProcess()
{
    const std::string thread = std::to_string(gettid());
    std::ifstream children("/proc/self/task/" + thread + "/children");
    pid_t child = 0, last = 0;
    while (children >> child)
        last = child;
    return last;
}

bool hasInMemory(pid_t process, const std::string& text)
{
    const std::string folder = "/proc/" + std::to_string(process);
    std::ifstream areas(folder + "/maps"), memory(folder + "/mem", std::ios::binary);
    for (std::string line; std::getline(areas, line);) {
        size_t begin = 0, end = 0;
        std::sscanf(line.c_str(), "%zx-%zx", &begin, &end);
        if (end - begin > size_t{1} << 28) continue; // what a sanitizer keeps for itself
        std::string bytes(end - begin, '\0');
        memory.clear();
        memory.seekg(static_cast<std::streamoff>(begin));
        memory.read(bytes.data(), static_cast<std::streamsize>(bytes.size()));
        if (bytes.find(text) != bytes.npos) return true;
    }
    return false;
}

} // namespace

/// A page that takes the process over can send what it finds there to anybody, as a picture's address.
TEST(HtmlPage, IsLaidOutByAProcessThatKnowsNoSecrets)
{
    std::ifstream file(kFont, std::ios::binary);
    const std::string font{std::istreambuf_iterator<char>(file), {}};
    engine::Fonts::add("test", engine::Bytes(font.begin(), font.end()));
    const std::string login = "session " + std::to_string(std::random_device()());
    setenv("LOGIN", login.c_str(), 1);

    host::PageLayouter layouter;
    ASSERT_TRUE(layouter.layOut("<p>x", kView, {}));
    const pid_t process = childOfThisProcess();
    EXPECT_TRUE(hasInMemory(process, font.substr(font.size() / 2, 100)));
    EXPECT_FALSE(hasInMemory(process, login));
}

TEST(HtmlPage, IsGivenUpWhenItTakesTooMuch)
{
    engine::Fonts::add("test", kFont); // widths make the work
    const std::string news = "<div class=row><b>まつり</b><br>たのしい<ul><li>うた<li>おどり</ul></div>\n";
    const std::string rule = ".c% b{color:red}";
    const std::string linked = "<link rel=stylesheet href=long.css>";
    const PageFiles files = {{"long.css", {repeated(rule, 12'000), nullptr}}};
    const struct {
        const char* name;
        std::string html;
        bool isShown;
    } kCases[] = {
        {"paragraphs", "<h1>おしらせ</h1>" + repeated("<p>まつり", 1000), true},
        {"news", repeated(news, 1000), true},
        {"a long table with a style",
         "<style>" + repeated(rule, 60) + "</style><table>" + repeated("<tr><td>ダイヤ<td>5こ", 1000), true},
        {"a list without end tags", repeated("<dt>うた<dd>おどり", 700), true},
        {"tables in tables", repeated("<table><tr><td>", 4) + repeated("<p>まつり", 100), true},
        {"a wide cell", "<table><tr><td colspan=1000000000>x", false},
        {"a selector that fits in many ways",
         "<style>x b b b b b b b b{color:red}</style>" + repeated("<b>", 60) + "x", false},
        {"floats in floats", repeated("<div style='float:left'>x", 24), false},
        {"inline blocks in each other", repeated("<span style='display:inline-block'>x", 24), false},
        {"end tags in comments", repeated("<b a%><!--</b>-->", 10'000), false},
        {"veils over veils",
         "<style>i{position:absolute;width:300px;height:300px;background:gray}</style>" +
             repeated("<i></i>", 9000),
         false},
        {"a long style sheet", linked + repeated("<p><b>x</b>", 4000), false},
    };
    host::PageLayouter layouter;
    for (const auto& one : kCases)
        EXPECT_EQ(layouter.layOut(one.html, kView, files).has_value(), one.isShown) << one.name;
}

TEST(HtmlPage, EndsItsLinesBeforeWords)
{
    engine::Fonts::add("test", kFont);
    host::PageLayouter layouter;
    const auto linesOfText = [&](const std::string& text) {
        return linesOf(layouter.layOut("<body style='margin:0'>" + text, {130, 480}, {}).value_or(""));
    };
    using Lines = std::vector<std::string>;
    EXPECT_EQ(linesOfText("ごほうびは メッセージBOXで"), Lines({"ごほうびは", "メッセージBOXで"}));
    EXPECT_EQ(linesOfText("「あああああああああああああ」"), Lines({"「ああああああああ", "あああああ」"}));
    EXPECT_EQ(linesOfText("<table><tr><td>メッセージ<td>ログインボーナス"),
              Lines({"メッ", "セージ", "ログイン", "ボーナス"}))
        << "whole ones would make it too wide";
    EXPECT_EQ(linesOfText("<img width=200><p>ごほうびは メッセージBOXで"),
              Lines({"ごほうびは", "メッセージBOXで"}))
        << "the picture is too wide";
}

TEST(HtmlPage, TellsWhichFilesItMissesAndWhereItsLinksLead)
{
    const std::string html = "<link rel=stylesheet href=a.css><a href=next><img src=a.png></a><p>x";
    host::PageLayouter layouter;
    const auto bare = layouter.layOut(html, kView, {});
    ASSERT_TRUE(bare);
    EXPECT_EQ(HtmlPage(*bare, kView, {}).missing(), std::vector<std::string>({"a.css", "a.png"}));

    const engine::Image picture(50, 40, engine::Bytes(50 * 40 * 4));
    const PageFiles files = {{"a.css", {"body{margin:10px}", nullptr}},
                             {"a.png", {"", engine::Texture::create(picture)}}};
    const auto whole = layouter.layOut(html, kView, files);
    ASSERT_TRUE(whole);
    const HtmlPage page(*whole, kView, files);
    EXPECT_EQ(page.missing(), std::vector<std::string>());
    EXPECT_EQ(page.linkAt({12, 480 - 12}), "next");
    EXPECT_EQ(page.linkAt({58, 480 - 48}), "next");
    EXPECT_EQ(page.linkAt({70, 480 - 12}), "");
    EXPECT_EQ(page.linkAt({12, 480 - 80}), "");
    engine::Object::destroyParked();
}
