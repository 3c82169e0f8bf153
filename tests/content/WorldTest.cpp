#include "Json.h"
#include "makers/Makers.h"

#include <gtest/gtest.h>

#include <algorithm>

// The files that follow from the master tables.

using namespace content;

namespace {

Json made(const std::string& name)
{
    static const std::vector<Product> products = makeWorld("content");
    const auto product = std::ranges::find(products, name, &Product::name);
    return product == products.end() ? Json() : Json::parse(product->make(), name);
}

TEST(World, EachLevelOfASkillHasItsPowerInRulesAndText)
{
    const Json first = made("skill_3005001.json"), last = made("skill_3005005.json");
    EXPECT_EQ(first["add_state_list"].list().at(0)["add_state_param"].number(), 0.5);
    EXPECT_EQ(last["add_state_list"].list().at(0)["add_state_param"].number(), 0.4);
    EXPECT_NE(last["exponent"].text().find("40%"), std::string::npos);
    EXPECT_EQ(last["action_rate"].number(), 100) << "or it would never act";
    EXPECT_EQ(last["time_type"].number(), 1) << "its own rule goes before that of all commands";
    EXPECT_FALSE(made("skill_3005006.json"));
}

TEST(World, ASkillCarriesTheGadgetThatItPlaces)
{
    const Json placed = made("skill_3007002.json")["gadget_data"].list().at(0);
    EXPECT_EQ(placed["gadget"].dump(), made("zyn_item_000101.json").dump());
    EXPECT_EQ(placed["gadget_attack_rate"].number(), 3.25);
}

TEST(World, HasTheFilesThatTheGameKnowsByNumber)
{
    for (const char* name :
         {"skill_5002001.json", "skill_6006001.json", "skill_1018001.json", "skill_8001101.json",
          "zyn_item_000025.json", "zyn_item_040001.json", "quest_000001000103.json",
          "quest_000000900011.json", "attribute_00930.json", "character_profile_6.json",
          "character_profile_0006.json", "character_serif_000077.json", "anti_area_skill_10100000.json",
          "anti_area_skill_10500003.json", "card_anti_area_skill_10030.json", "chronicle_chapter_1.json"})
        EXPECT_TRUE(made(name)) << name;
}

} // namespace
