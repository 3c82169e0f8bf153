#include "host/overlay/HtmlPage.h"

#include "engine/base/object.h"

#include <gtest/gtest.h>

namespace {

bool isLaidOut(const std::string& html)
{
    const host::HtmlPage page(html, {320, 480}, [](const std::string&) { return nullptr; });
    EXPECT_EQ(page.linkAt({100, 100}), "");
    return page.isLaidOut();
}

std::string repeated(const std::string& text, int times)
{
    std::string all;
    for (int i = 0; i < times; ++i)
        all += text;
    return all;
}

} // namespace

TEST(HtmlPage, RefusesWhatTheLayoutCantBear)
{
    EXPECT_TRUE(isLaidOut("<h1>おしらせ</h1>" + repeated("<p>まつり", 1000)));
    EXPECT_TRUE(isLaidOut(repeated("<table><tr><td>", 4) + repeated("<p>まつり", 100)));
    EXPECT_FALSE(isLaidOut(repeated("<table><td>", 20)));
    EXPECT_FALSE(isLaidOut(repeated("<div style='display:table-cell'>", 20)));
    EXPECT_FALSE(isLaidOut(repeated("<div>", 2500)));
    EXPECT_FALSE(isLaidOut(repeated("まつり ", 40'000)));
    // The parser alone would take minutes for these.
    for (const char* part : {"<div>", "<b></i>", "<p><b>x", "<li><a><dd>"})
        EXPECT_FALSE(isLaidOut(repeated(part, 20'000))) << part;
    std::string attributes = " title='<>'";
    for (int i = 0; i < 2000; ++i)
        attributes += " a" + std::to_string(i);
    EXPECT_FALSE(isLaidOut("<p><b" + attributes + ">x" + repeated("<p>x", 20'000)));
    EXPECT_FALSE(
        isLaidOut("<style>" + repeated("p{color:red}", 5000) + "</style>" + repeated("<p>x", 20'000)));
    EXPECT_TRUE(isLaidOut(
        repeated("<div class=row><b>まつり</b><br>たのしい<ul><li>うた<li>おどり</ul></div>\n", 1000)));
    engine::Object::destroyParked();
}
