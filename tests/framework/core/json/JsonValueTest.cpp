#include "framework/core/json/CXJsonValue.h"
#include "framework/core/json/KeyPath.h"

#include <cmath>
#include <gtest/gtest.h>

namespace gorvanApp::util {
namespace {

using gorvanBase::Data::JsonLoader;
using gorvanBase::Data::JsonWriter;
using gorvanBase::Data::split_keypath;

TEST(CXJsonValueTest, KeepsATextInOrderOfNames)
{
    const auto value =
        CXJsonUtil::jsonToCXJsonValue(R"({"z": 1, "a": [true, null, 2.5], "m": {"s": "x"}, "z": 2})");
    ASSERT_TRUE(value);
    EXPECT_EQ(value->serialize(), R"({"a":[true,null,2.5],"m":{"s":"x"},"z":2})");

    CXJsonValue copy = *value;
    copy.object()["a"].array().clear();
    copy.object()["m"].initValue();
    EXPECT_EQ(copy.serialize(), R"({"a":[],"z":2})") << "what has no value isn't written";
    EXPECT_EQ(value->getObject().at("a").getArray().size(), 3u);

    gorvanBase::Data::yajlJson::Parser parser;
    ASSERT_TRUE(CXJsonUtil::CXJsonValueToyajl(parser, copy));
    EXPECT_EQ(parser.getRoot().getValue("z").asInteger(), 2);
}

TEST(CXJsonValueTest, OnlyObjectsAndArraysAreTexts)
{
    for (const char* text : {"[1]", "1", "{", R"({"a": 1e999})"})
        EXPECT_FALSE(CXJsonUtil::jsonToCXJsonValue(text)) << text;
    CXJsonValue value;
    EXPECT_EQ(value.serialize(), std::nullopt);
    value.setInteger(3);
    EXPECT_EQ(value.serialize(), std::nullopt);
    EXPECT_EQ(value.getInteger(), 3);
    EXPECT_EQ(value.getString(), "") << "of another kind";
}

TEST(CXJsonValueTest, WhatJsonDoesntKnowLeavesTheRestWhole)
{
    const CXJsonValue value = CXJsonValue::Object{{"list", CXJsonValue::Array{std::nan(""), 1}},
                                                  {"name", "half \xe3\x81"},
                                                  {"no name \xff", 2},
                                                  {"z", 3}};
    EXPECT_EQ(value.serialize(), R"({"list":[null,1],"name":null,"z":3})");
}

TEST(KeyPath, SplitsNamesAndIndexes)
{
    using Steps = std::vector<std::string>;
    EXPECT_EQ(split_keypath("a.b[2].c"), (Steps{"a", "b", "[2]", "c"}));
    EXPECT_EQ(split_keypath("list[0][1]"), (Steps{"list", "[0]", "[1]"}));
    EXPECT_EQ(split_keypath("[3]"), (Steps{"[3]"}));
    EXPECT_EQ(split_keypath("a..b"), (Steps{"a", "", "b"}));
    EXPECT_EQ(split_keypath(""), Steps{});
    EXPECT_EQ(split_keypath("a[1"), (Steps{"a", "[1"}));
}

TEST(KeyPath, ReadsValuesAsTexts)
{
    JsonLoader loader;
    loader.set_json(R"({"a": {"n": 12, "h": 2.5, "t": "x", "yes": true, "no": null}, "list": [[7]]})");
    struct Case {
        const char* path;
        std::optional<std::string> text;
    };
    const Case kCases[] = {
        {"a.n", "12"},       {"a.h", "2.500000"}, {"a.t", "x"}, {"a.yes", "true"}, {"a.no", "null"},
        {"list[0][0]", "7"}, {"list[0]", {}},     {"a", {}},    {"a.n.x", {}},     {"list.x", {}},
        {"a[0]", {}},        {"list[9]", {}},     {"", {}},
    };
    for (const Case& c : kCases)
        EXPECT_EQ(loader.read_value(c.path), c.text) << c.path;
    loader.set_json("{");
    EXPECT_EQ(loader.read_value("a.n"), std::nullopt);
}

TEST(KeyPath, WritesWhatItsPathsName)
{
    JsonWriter writer;
    EXPECT_EQ(writer.get_jsondata(), "{}");
    writer.set_value_str("user.name", "ゆう");
    writer.set_value_num("list[1].id", -5);
    writer.set_value_bool("a", true);
    writer.set_value_null("b");
    writer.set_value_num("list[99999999999]", 1);
    EXPECT_EQ(writer.get_jsondata(), R"({"a":true,"b":null,"list":[null,{"id":-5}],"user":{"name":"ゆう"}})");
}

} // namespace
} // namespace gorvanApp::util
