#include "Files.h"
#include "Json.h"
#include "makers/Makers.h"

#include "tests/support/TemporaryFolder.h"

#include <gmock/gmock.h>

#include <algorithm>
#include <filesystem>
#include <map>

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
    EXPECT_EQ(last["popup_view"].dump(), "false") << "its own rule goes before that of all commands";
    EXPECT_FALSE(made("skill_3005006.json"));
}

TEST(World, ABreakSkillsTextCountsAsTheMenusDo)
{
    EXPECT_EQ(made("anti_area_skill_10300002.json")["exponent"].text(),
              "ひそひそ霧の ききめを 2ターン へらす");
    EXPECT_EQ(made("anti_area_skill_10300003.json")["exponent"].text(),
              "ひそひそ霧の ききめを ∞ターン へらす");
    EXPECT_EQ(made("anti_area_skill_10100003.json")["exponent"].text(), "ぬかるみの ききめを 100% へらす");
}

TEST(World, ASkillCarriesTheGadgetThatItPlaces)
{
    const Json placed = made("skill_3007002.json")["gadget_data"].list().at(0);
    EXPECT_EQ(placed["gadget"].dump(), made("zyn_item_000101.json").dump());
    EXPECT_EQ(placed["gadget_attack_rate"].number(), 3.25);
}

// The page after their lesson says so.
TEST(World, RoundSkillsWorkForTheTeamAlone)
{
    constexpr int kTeam = 2;
    const Json table = Json::load("content/data/waves.json");
    for (const auto& [name, wave] : table["waves"].members()) {
        if (!wave["round_skill"]) continue;
        const Json skill = made("skill_" + wave["round_skill"].dump() + "001.json");
        EXPECT_EQ(skill["attack_area"]["target_side"].number(), kTeam) << name;
    }
}

/// Of two gifts of the same state, the later one takes the other's place.
TEST(World, ASwordOnTheFieldAddsToTheStrengthOfWhoHasRested)
{
    const auto stateOf = [](const Json& skill) {
        return skill["add_state_list"].list().at(0)["add_state_id"].number();
    };
    EXPECT_NE(stateOf(made("zyn_item_000026.json")["skills"].list().at(0)),
              stateOf(made("skill_4009001.json")));
}

TEST(World, AFrogTellsWhomItPromotes)
{
    const Json gachas = Json::load("content/data/gachas.json"), units = Json::load("content/data/units.json"),
               shops = Json::load("content/data/exchange_places.json");
    std::map<std::string, std::string> colours; // of the elements
    std::map<std::string, std::string> rows;    // what shops write on what they sell
    for (const Json& day : gachas["days"].list())
        colours[day.text().substr(0, day.text().find(' '))] = day.text().substr(day.text().find(' ') + 1);
    for (const Json& shop : shops["places"].list())
        for (const Json& offer : shop["offers"].list())
            rows[offer["get"].text()] = offer["row"]["item_name"].text();
    for (const Json& unit : units["units"].list()) {
        if (!unit["ranks"]) continue;
        const std::string number = unit["number"].dump(), colour = colours[unit["element"].text()];
        EXPECT_EQ(made("character_profile_" + number + ".json")["profile"].text(),
                  "強化の 素材に すると、" + colour + "属性の SRの ランクが 1 上がる。");
        EXPECT_EQ(made("character_serif_0000" + number + ".json").dump(),
                  made("character_serif_000007.json").dump())
            << "it speaks like any frog";
        if (const auto row = rows.find("unit " + number + " 1"); row != rows.end())
            EXPECT_EQ(row->second, "出世ガエル（" + colour + "SRの ランク+1）");
    }
}

TEST(World, IsRefusedWhenTheBattleWouldPassOverARule)
{
    struct Case {
        const char* table;
        std::string from, to, problem;
    };
    const Case kCases[] = {
        {"skills", R"("rules")", R"("rulse")", "skills.json, skill 3001: no skill has rulse"},
        {"skills", R"("add_state_list")", R"("add_state_lst")",
         "skills.json, skill 3005: the battle reads no add_state_lst"},
        {"skills", R"("area_type_w")", R"("area_type_width")",
         "skills.json, skill 3001: the battle reads no attack_area/area_type_width"},
        {"skills", R"([{"range": {"add")", R"([{"range": {"plus")",
         "skills.json, skill 4004: the battle reads no smash_effects/range/plus"},
        {"skills", R"("action_type": 24)", R"("action_type": 3111)",
         "skills.json, skill 4001: the battle knows no action_type 3111"},
        {"skills", R"("area_type": 29)", R"("area_type": 999)",
         "skills.json, skill 3002: the battle knows no area_type 999"},
        {"field", R"("effect_type": 37)", R"("effect_type": "heal")",
         "field.json, gadget 27: the battle knows no effect_type heal"},
        {"stages", R"("boss_before_event")", R"("opening_event": true, "boss_before_event")",
         "its opening scene would never play"},
        {"stages", R"("dialogue_id": 7)", R"("dialogue_id": 8)",
         "quest 1500101: there is no talks/dialogue_start_000008.json"},
    };
    for (const Case& c : kCases) {
        const TemporaryFolder folder;
        for (const char* part : {"data", "story"})
            std::filesystem::copy(std::string("content/") + part, folder / part,
                                  std::filesystem::copy_options::recursive);
        const std::string file = folder / "data/" + c.table + ".json";
        std::string text = readFile(file);
        const size_t place = text.find(c.from);
        ASSERT_NE(place, text.npos) << c.from;
        writeFile(file, text.replace(place, c.from.size(), c.to));
        EXPECT_EXIT(makeWorld(folder.path()), testing::ExitedWithCode(1), testing::HasSubstr(c.problem));
    }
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
