/*
 * Checks that values are found by key and index with a fallback for what is missing, and that text
 * which isn't exactly one value is refused.
 */
#include "engine/files/json.h"

#include <gtest/gtest.h>

using engine::Json;

TEST(Json, GivesValuesByPathAndFallbacksForWhatIsMissing)
{
    const auto file = Json::parse(R"({"name": "ゆう", "size": [320, 200.5], "on": true, "none": null})");
    ASSERT_TRUE(file);
    EXPECT_EQ((*file)["name"].text(), "ゆう");
    EXPECT_EQ((*file)["size"][1].number(), 200.5f);
    EXPECT_TRUE((*file)["on"].truth());
    EXPECT_TRUE((*file)["none"].isNull());
    // The list has two entries, so index 2 is missing already. Looking further into a missing
    // value is allowed and ends in the fallback.
    EXPECT_EQ((*file)["size"][2]["deeper"].integer(7), 7);
    EXPECT_EQ((*file)["name"].number(3), 3) << "a value of another kind counts as missing";
    EXPECT_EQ(file->members()[1].first, "size") << "members keep the order of the file";
}

TEST(Json, RefusesWhatIsNotOneWholeValue)
{
    const std::string text = R"({"a": [1, {"b": "c"}], "d": -2.5e3})";
    ASSERT_TRUE(Json::parse(text));
    // The outer brace closes with the last character, so no shorter piece is a whole value.
    for (size_t length = 0; length < text.size(); ++length) {
        EXPECT_FALSE(Json::parse(text.substr(0, length))) << text.substr(0, length);
    }
    std::string error;
    EXPECT_FALSE(Json::parse(text + "}", &error));
    EXPECT_FALSE(error.empty());
    // Nesting this deep must be refused before a recursive reader runs out of stack.
    EXPECT_FALSE(Json::parse(std::string(100000, '[')));
    // Too large for an int, so it stops at the largest one.
    EXPECT_EQ(Json::parse("1e99")->integer(), 2147483647);
}
