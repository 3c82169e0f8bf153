#include "framework/core/json/Generator.h"
#include "framework/core/json/Parser.h"
#include "framework/core/util/SecretHash.h"

#include <gtest/gtest.h>

#include <functional>
#include <limits>
#include <set>

namespace gorvanBase::Data::yajlJson {
namespace {

TEST(JsonReader, FindsMembersByPath)
{
    Parser parser;
    ASSERT_EQ(parser.parse(R"({"a": {"b": 1, "b": 2}, "a/c": 3, "list": [10, "x", [true]], "": {"": 4}})"),
              Parser::kOk);
    const ValueMediator root = parser.getRoot();
    EXPECT_EQ(root.getValue("a/b").asInteger(), 1) << "the first of a name";
    EXPECT_EQ(root.getValue("/a/b/").asInteger(), 1);
    EXPECT_FALSE(root.getValue("a/c"));
    EXPECT_FALSE(root.getValue("a/b/c"));
    EXPECT_FALSE(root.getValue("list/0"));
    EXPECT_EQ(root.getValue("list").getValue(2).getValue(0).asBoolean(), true);
    for (const int64_t outside : {-1, 3})
        EXPECT_FALSE(root.getValue("list").getValue(outside));
    EXPECT_EQ(root.getKeys(), (std::vector<std::string>{"a", "a/c", "list", ""}));
    EXPECT_EQ(root.getValues().at(1).asInteger(), 3);
    EXPECT_EQ(root.getCount(), 4u);

    int64_t sum = 0;
    for (const ValueMediator element : root.getValue("list"))
        sum += element.asInteger(1);
    EXPECT_EQ(sum, 12);
}

TEST(JsonReader, FindsEachOfManyNames)
{
    constexpr int kNames = 5000;
    std::string text = R"({"": -1)";
    for (int i = 0; i < kNames; ++i)
        text += ", \"name" + std::to_string(i) + "\": " + std::to_string(i);
    Parser parser;
    ASSERT_EQ(parser.parse(text + "}"), Parser::kOk);
    for (int i = 0; i < kNames; ++i)
        ASSERT_EQ(parser.getRoot().getValue("name" + std::to_string(i)).asInteger(), i);
    EXPECT_EQ(parser.getRoot().getMember("").asInteger(), -1);
    EXPECT_FALSE(parser.getRoot().getMember("name5000"));
}

/// Texts that lead the hash of the standard library from one state to 0: one put behind another makes names
/// of one hash.
std::vector<std::string> waysToZero(uint64_t state)
{
    constexpr uint64_t kFactor = 0xc6a4a7935bd1e995, kInverse = 0x5f7a0ea7e59b19bd;
    constexpr uint64_t kBeyondAscii = 0x8080808080808080;
    const auto mix = [](uint64_t bits) { return bits ^ bits >> 47; };
    std::vector<std::string> ways;
    for (uint64_t first = 0; ways.size() < 300; ++first) {
        const uint64_t between = (state ^ mix(first * kFactor) * kFactor) * kFactor;
        const uint64_t halves[] = {first, mix(between * kInverse) * kInverse};
        if (((halves[0] | halves[1]) & kBeyondAscii) == 0)
            ways.emplace_back(reinterpret_cast<const char*>(halves), sizeof halves);
    }
    return ways;
}

TEST(JsonReader, ReadsNamesThatWereMadeToShareOneHash)
{
    constexpr uint64_t kStart = 0xc70f6907 ^ 32 * 0xc6a4a7935bd1e995; // for names of 32 letters
    const std::vector<std::string> ends = waysToZero(0);
    std::vector<std::string> names;
    for (const std::string& beginning : waysToZero(kStart))
        for (const std::string& end : ends)
            names.push_back(beginning + end);
    ASSERT_EQ(std::hash<std::string>()(names.front()), std::hash<std::string>()(names.back()));
    Generator json;
    std::set<uint64_t> hashes;
    json.openObject();
    for (const std::string& name : names) {
        json.addKeyValue(name, true);
        hashes.insert(secretHash(name));
    }
    json.closeObject();
    EXPECT_EQ(hashes.size(), names.size()) << "each would be compared with all before it";

    Parser parser;
    ASSERT_EQ(parser.parse(json.getBuffer()), Parser::kOk);
    EXPECT_TRUE(parser.getRoot().getMember(names.back()).asBoolean());
}

TEST(JsonReader, NumbersKeepTheirForms)
{
    struct Case {
        const char* text;
        bool isInteger, isDouble;
        int64_t integer;
        double real;
    };
    const Case kCases[] = {
        {"2", true, true, 2, 2.0},
        {"-0", true, true, 0, 0.0},
        {"2.0", false, true, 7, 2.0},
        {"1.5", false, true, 7, 1.5},
        {"1e5", false, true, 7, 1e5},
        {"-9223372036854775808", true, true, std::numeric_limits<int64_t>::min(), -9223372036854775808.0},
        {"9223372036854775808", false, true, 7, 9223372036854775808.0},
        {"1e999", false, false, 7, 8},
        {"\"2\"", false, false, 7, 8},
    };
    for (const Case& c : kCases) {
        Parser parser;
        ASSERT_EQ(parser.parse(c.text), Parser::kOk) << c.text;
        const ValueMediator value = parser.getRoot();
        EXPECT_EQ(value.isInteger(), c.isInteger) << c.text;
        EXPECT_EQ(value.isDouble(), c.isDouble) << c.text;
        EXPECT_EQ(value.asInteger(7), c.integer) << c.text;
        EXPECT_DOUBLE_EQ(value.asDouble(8), c.real) << c.text;
        EXPECT_EQ(value.asNumber("none"), value.isNumber() ? c.text : "none");
    }
}

TEST(JsonReader, MissingValuesAnswerWithTheDefault)
{
    const ValueMediator none;
    EXPECT_EQ(none.getValue("a").getValue(3).asString("x"), "x");
    EXPECT_EQ(none.getLength(), 0u);
    EXPECT_FALSE(none.isNULL());

    Parser parser;
    ASSERT_EQ(parser.parse(R"({"no": false, "null": null, "text": "ゆ\u3046\n"})"), Parser::kOk);
    const ValueMediator root = parser.getRoot();
    EXPECT_TRUE(root.getValue("no").isBoolean());
    EXPECT_FALSE(root.getValue("no").asBoolean(true));
    EXPECT_TRUE(root.getValue("text").asBoolean(true));
    EXPECT_EQ(root.getValue("text").asString(), "ゆう\n");
    EXPECT_TRUE(root.getValue("null").isNULL());
    EXPECT_FALSE(root.asArray());
    EXPECT_TRUE(root.asObject());
}

TEST(JsonReader, RefusesBentTexts)
{
    std::string zeros;
    for (int i = 0; i < 4'000'000; ++i)
        zeros += "0,";
    const std::string kTexts[] = {
        "",
        "{",
        "[1,]",
        "{\"a\" 1}",
        "[1] 2",
        "nul",
        "\"\xff\"",
        "\"\\u12\"",
        std::string(1'000'000, '['),
        std::string(128, '[') + std::string(128, ']'),
        "[" + zeros + "0]",
    };
    Parser parser;
    for (const std::string& text : kTexts) {
        ASSERT_EQ(parser.parse("[1]"), Parser::kOk);
        EXPECT_EQ(parser.parse(text), Parser::kSyntaxError) << text.substr(0, 20);
        EXPECT_FALSE(parser.getRoot()) << "the last text's values are gone";
        EXPECT_NE(parser.getError(), "");
    }
}

TEST(JsonWriter, WritesCompactOrIndented)
{
    for (const bool beautify : {false, true}) {
        Generator json(beautify);
        json.openObject();
        json.addKeyValue("id", int64_t{1} << 40);
        json.addKeyValue("rate", 0.5);
        json.addKeyValue("name", "ゆ\"");
        json.addKeyValue("on", true);
        json.addKeyValue("none");
        json.addKey("list");
        json.openArray();
        json.addValue(1u);
        json.closeArray();
        EXPECT_EQ(json.closeObject(), Generator::kOk);
        const std::string text = json.getBuffer();
        const std::string compact =
            R"({"id":1099511627776,"rate":0.5,"name":"ゆ\"","on":true,"none":null,"list":[1]})";
        EXPECT_EQ(text == compact, !beautify) << text;
        Parser parser;
        EXPECT_EQ(parser.parse(text), Parser::kOk);
    }
}

TEST(JsonWriter, RefusesWhatDoesNotFit)
{
    Generator json;
    json.openObject();
    EXPECT_EQ(json.addValue(1), Generator::kWrongPlace);
    EXPECT_EQ(json.addKey("\xff"), Generator::kInvalid);
    EXPECT_EQ(json.addKeyValue("a", std::numeric_limits<double>::infinity()), Generator::kInvalid);
    EXPECT_EQ(json.addValue(2), Generator::kWrongPlace) << "the key has null";
    EXPECT_EQ(json.closeObject(), Generator::kOk);
    EXPECT_EQ(json.openObject(), Generator::kWrongPlace);
    EXPECT_EQ(json.getBuffer(), R"({"a":null})");
}

} // namespace
} // namespace gorvanBase::Data::yajlJson
