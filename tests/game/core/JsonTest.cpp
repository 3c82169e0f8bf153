#include "game/core/json/JSON.h"
#include "game/core/json/kemoJsonLoader.h"
#include "game/core/json/kemoJsonObject.h"
#include "game/core/json/kemoJsonWriter.h"

#include <gtest/gtest.h>

#include <functional>

using kemoJson::kemoJsonWriter;

TEST(Json, ReadsWhatIsThereAndDefaultsElse)
{
    const auto json =
        JSON::parse(R"({"half": 2.9, "text": "12", "yes": true, "big": 1e30, "mask": 18446744073709551615,
                                     "long": 4294967298, "user_id": 1, "null": null})");
    const JSON::Value root = json->getRoot();
    EXPECT_EQ(JSON::getInteger32(root, "half"), 2);
    EXPECT_EQ(JSON::getNumber(root, "half"), 2.9);
    EXPECT_EQ(JSON::getInteger32(root, "text"), 0);
    EXPECT_EQ(JSON::getString(root, "text"), "12");
    EXPECT_EQ(JSON::getString(root, "half"), "");
    EXPECT_EQ(JSON::getInteger64(root, "big"), INT64_MAX);
    EXPECT_EQ(JSON::getUnsignedInteger64(root, "mask"), UINT64_MAX);
    EXPECT_EQ(JSON::getInteger32(root, "long"), 2);
    EXPECT_TRUE(JSON::getBool(root, "yes"));
    EXPECT_FALSE(JSON::getBool(root, "user_id"));
    EXPECT_TRUE(JSON::getBool(root, "none", true));
    EXPECT_EQ(JSON::getInteger64(root.getValue("none"), "deeper"), 0);
}

TEST(Json, AKeyAnswersToAPartOfItsName)
{
    const auto json = JSON::parse(R"({"user_id": 1})");
    EXPECT_TRUE(JSON::existKey(json->getRoot(), "id"));
    EXPECT_FALSE(JSON::existKey(json->getRoot(), "card"));
    EXPECT_FALSE(JSON::existKey(json->getRoot().getValue("none"), ""));
}

TEST(Json, SerializesWithoutNulls)
{
    const std::pair<const char*, const char*> cases[] = {
        {R"({"b": 1, "a": [true, null, 2.5, {"c": "d"}]})", R"({"b":1,"a":[true,"",2.5,{"c":"d"}]})"},
        {"{}", ""},
        {"[]", ""},
        {"null", ""},
    };
    for (const auto& [text, written] : cases)
        EXPECT_EQ(JSON::serialize(JSON::parse(text)->getRoot()), written);
}

TEST(JsonWriter, PathsMakeObjectsAndArrays)
{
    const struct {
        const char* name;
        std::function<void(kemoJsonWriter&)> set;
        const char* text;
    } cases[] = {
        {"nothing", [](auto&) {}, ""},
        {"members by name", [](auto& w) { w.set_value_num("b", 1), w.set_value_bool("a", true); },
         R"({"a":true,"b":1})"},
        {"one object", [](auto& w) { w.set_value_str("u.name", "x"), w.set_value_num("u.level", -2); },
         R"({"u":{"level":-2,"name":"x"}})"},
        {"skipped elements", [](auto& w) { w.set_value_num("list[2]", 5); }, R"({"list":[null,null,5]})"},
        {"objects in an array", [](auto& w) { w.set_value_num("l[1].id", 5); }, R"({"l":[{},{"id":5}]})"},
        {"arrays in an array", [](auto& w) { w.set_value_num("g[1][1]", 5); }, R"({"g":[[],[null,5]]})"},
        {"an array on top", [](auto& w) { w.set_value_str("[1]", "x"); }, R"([null,"x"])"},
        {"an object wins", [](auto& w) { w.set_value_str("[0]", "x"), w.set_value_null("a"); },
         R"({"a":null})"},
        {"half a character", [](auto& w) { w.set_value_str("a", "\xe3\x81"), w.set_value_num("b", 1); },
         R"({"a":null,"b":1})"},
        {"the last value counts", [](auto& w) { w.set_value_num("a", 1), w.set_value_num("a", 2); },
         R"({"a":2})"},
    };
    for (const auto& c : cases) {
        kemoJsonWriter writer;
        c.set(writer);
        EXPECT_EQ(writer.get_jsondata(), c.text) << c.name;
    }
}

TEST(JsonLoader, ReadsValuesByTheirPaths)
{
    kemoJson::kemoJsonLoader loader;
    ASSERT_TRUE(
        loader.set_json(R"({"data": "abc", "encoded": true, "none": null, "long": 1e5, "below": -3.000,
                                    "a": [{"b": 1.0}, {"b": 2.50}], "grid": [[0, 1], [2, 3]]})"));
    const std::pair<const char*, const char*> cases[] = {
        {"data", "abc"},     {"encoded", "true"},       {"none", "null"},          {"long", "1e5"},
        {"below", "-3"},     {"a[0].b", "1"},           {"a[1].b", "2.50"},        {"a[2].b", "parseerror"},
        {"a", "parseerror"}, {"a[-1].b", "parseerror"}, {"missing", "parseerror"}, {"data.b", "parseerror"},
        {"grid[1][1]", "3"},
    };
    for (const auto& [path, value] : cases)
        EXPECT_EQ(loader.read_value(path), value) << path;

    EXPECT_FALSE(loader.set_json("{"));
    EXPECT_EQ(loader.read_value("data"), "abc") << "what it had";
    EXPECT_TRUE(loader.set_json("[2]"));
    EXPECT_EQ(loader.read_value("[0]"), "parseerror");
}

TEST(JsonObject, OutlivesItsAnswer)
{
    std::optional<kemoJson::kemoJsonObject::kemoValue> value;
    {
        const auto json = JSON::parse(R"({"b": [1, 2.5, null], "a": {"c": "d"}})");
        value = kemoJson::kemoJsonObject::yajlToKemoValue(json->getRoot());
    }
    ASSERT_TRUE(value);
    EXPECT_EQ(value->serialize(), R"({"a":{"c":"d"},"b":[1,2.5,null]})");
}
