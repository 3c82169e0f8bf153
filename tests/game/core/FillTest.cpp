#include "game/core/text/fill.h"

#include <gtest/gtest.h>

TEST(Fill, ValuesTakeThePlacesOfTheText)
{
    const std::string name = "ゆうき";
    const struct {
        const char* text;
        std::string filled, expected;
    } cases[] = {
        {"number", fill("スタンプ%d個で交換", {30}), "スタンプ30個で交換"},
        {"in order", fill("%d/%d %02d:%02d", {1, 10, 9, 5}), "1/10 09:05"},
        {"long", fill("%04lld|%-4d|%4d|%03d", {INT64_C(7), 7, -7, -7}), "0007|7   |  -7|-07"},
        {"fraction", fill("%.1f|%f|%.0f|%g", {2.25, 1, 2.5, 0.5}), "2.2|1.000000|2|0.5"},
        {"hexadecimal", fill("%02x", {10}), "0a"},
        {"text", fill("%sさん (%.4s)", {name, name}), "ゆうきさん (ゆ)"},
        {"sign", fill("%d%%", {50}), "50%"},
    };
    for (const auto& c : cases)
        EXPECT_EQ(c.filled, c.expected) << c.text;
}

TEST(Fill, ATextIsNeverAFormatString)
{
    EXPECT_EQ(fill("%s%s%s", {"one"}), "one%s%s") << "places without a value";
    EXPECT_EQ(fill("none", {1, 2}), "none") << "values without a place";
    EXPECT_EQ(fill("%d %s", {"text", 5}), "text 5") << "another kind than the place names";
    EXPECT_EQ(fill("%d", {2.9}), "2");
    EXPECT_EQ(fill("%s", {2.5}), "2.5");
    EXPECT_EQ(fill("100% %n %*d %", {1}), "100% %n %*d %") << "other uses of the sign";
    EXPECT_EQ(fill("%s", {"%s%n"}), "%s%n") << "what a player is called";
    EXPECT_EQ(fill("%999999999999d", {1}).size(), 99u) << "padding";
    EXPECT_GT(fill("%.999999999f", {1e308}).size(), 308u);
}
