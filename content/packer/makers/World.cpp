#include "makers/World.h"

#include "Files.h"
#include "makers/Makers.h"

#include "server/data/Descriptions.h"
#include "server/data/Levels.h"
#include "server/rules/Campaigns.h"

#include <array>
#include <cstdio>
#include <filesystem>
#include <set>

namespace content {

using server::Array;
using server::Object;
using server::Tables;
using server::ValueMediator;

namespace {

/// Its own lines, then those of its role, then those of its animal.
Object linesOf(const Tables& tables, const server::UnitKind& unit)
{
    Object lines;
    for (const char* key : {"name", "role", "animal"})
        if (const ValueMediator more = tables.get("lines").getMember(unit.line.getValue(key).asString()))
            lines.merge(server::copyOf(more).getObject());
    if (lines.empty()) fail("lines.json has nothing for " + unit.name);
    return lines;
}

void addCharacter(const Tables& tables, const server::UnitKind& unit, std::vector<Product>& products)
{
    const int64_t id = unit.number;
    Object lines = linesOf(tables, unit);
    const ValueMediator rarity = tables.get("kinds").getValue("rarities").getValue(unit.rarity - 1);
    // A limit break sounds like the unit's element.
    const Object profile =
        server::overlaid({{"profile", lines["profile"]}, {"limit_break_effect_type_id", unit.elementNumber}},
                         server::copyOf(rarity.getValue("companion")));
    // The battle fills the id up to four digits; the unit's detail doesn't.
    addFile(products, "character", "character_profile_%04lld.json", id, profile);
    if (id < 1000) addFile(products, "character", "character_profile_%lld.json", id, profile);
    lines.erase("profile");
    addFile(products, "character", "character_serif_%06lld.json", id, lines);
    addFile(products, "character", "attribute_%05lld.json", id, {{unit.group, true}});
}

/// How the top of the gacha advertises a unit that can be drawn there.
void addRecommendation(const server::UnitKind& unit, std::vector<Product>& products)
{
    constexpr int kRare = 3, kRarest = 4;
    if (unit.rarity < kRare || unit.line.getValue("role")) return;
    const std::string number = std::to_string(unit.number);
    std::array<char, 32> name;
    std::snprintf(name.data(), name.size(), "cmn_charaname_%06lld.png", static_cast<long long>(unit.number));
    const auto show = [&](const char* animation) {
        return Object{
            {"ssd_name", animation},
            {"texture_list",
             Array{Object{{"replace", "unit_" + number + ".png"}, {"dummy", "gasha_panel_unit_dummy.png"}},
                   Object{{"replace", "zyn_piece_" + number + ".png"},
                          {"dummy", "gasha_panel_piece_dummy.png"}},
                   Object{{"replace", name.data()}, {"dummy", "gasha_panel_name_dummy.png"}}}}};
    };
    addFile(products, "gasha", "gasha_recommend_%06lld.json", unit.number,
            {{"menuscript", show(unit.rarity == kRarest ? "gasha_panel_menu_ssr_anime.ssd"
                                                        : "gasha_panel_menu_sr_anime.ssd")},
             {"cutin", show("gasha_panel_unit_anime.ssd")},
             {"command_skill", show("gasha_panel_skill_anime.ssd")}});
}

void addUnits(const Tables& tables, std::vector<Product>& products)
{
    constexpr int kFirstBreakSkillTable = 10000;
    Array frogs, goldFrogs, rankUpFrogs;
    for (const auto& [number, unit] : tables.units()) {
        addCharacter(tables, unit, products);
        addRecommendation(unit, products);
        Array breakSkills;
        for (const server::BreakSkillKind* skill : unit.breakSkills)
            breakSkills.push_back(Object{{"id", skill->number}, {"max_level", skill->levels}});
        addFile(products, "card_anti_area_skill", "card_anti_area_skill_%lld.json",
                kFirstBreakSkillTable + number, {{"anti_area_skills", breakSkills}});
        if (unit.isFood) frogs.push_back(number);
        if (unit.isFood && unit.line.getValue("price")) goldFrogs.push_back(number); // it's there to be sold
        if (unit.foodRanks > 0) rankUpFrogs.push_back(number);
    }
    addFile(
        products, "character", "unit_frog_info.json", 0,
        {{"frog_numbers", frogs}, {"gold_frog_numbers", goldFrogs}, {"rankup_frog_numbers", rankUpFrogs}});
}

/// What each level takes, from which the game foretells a fusion. The last one has no end.
void addLevels(std::vector<Product>& products, const char* name, int levels, int64_t (*expOf)(int level))
{
    Object table;
    for (int level = 1; level <= levels; ++level) {
        Object line = {{"id", level}};
        for (const std::string rarity : {"n", "r", "sr", "ssr"}) {
            line[rarity + "_min_exp"] = expOf(level);
            line[rarity + "_max_exp"] = level < levels ? expOf(level + 1) - 1 : INT32_MAX;
        }
        std::array<char, 8> key;
        std::snprintf(key.data(), key.size(), "%03d", level);
        table[key.data()] = std::move(line);
    }
    addFile(products, "character", name, 0, table);
}

void addAllLevels(const Tables& tables, std::vector<Product>& products)
{
    constexpr int kMostLevels = 100; // as many as the game looks at
    addLevels(products, "card_levels.json", kMostLevels, server::UnitRules::expOfLevel);
    int commandLevels = 1;
    for (const auto& [number, unit] : tables.units())
        if (unit.command) commandLevels = std::max(commandLevels, unit.command->levels);
    addLevels(products, "command_skill_level.json", commandLevels, server::UnitRules::commandExpOfLevel);
}

void addQuests(const Tables& tables, std::vector<Product>& products)
{
    std::map<int, Array> chronicles; // by chapter
    for (const server::Stage& stage : tables.stages()) {
        for (const server::Quest& quest : stage.quests)
            addFile(products, "quest_json", "quest_%012lld.json", quest.id,
                    {{"quest", describe(tables, quest)}});
        if (stage.list == server::Stage::List::Story && stage.difficulty == 1)
            chronicles[stage.chapter].push_back(Object{{"stage_id", stage.id},
                                                       {"chapter_id", stage.chapter},
                                                       {"order", stage.order},
                                                       {"text", stage.title}});
    }
    for (const auto& [chapter, stages] : chronicles)
        addFile(products, "quest_json", "chronicle_chapter_%lld.json", chapter, {{"stage_list", stages}});
}

/// What the game calls the things that its shops take.
void addExchangeItems(const Tables& tables, std::vector<Product>& products)
{
    Object names;
    for (const server::ItemKind& item : tables.items()) {
        if (item.type != server::ContentType::kExchangeItem) continue;
        std::array<char, 32> key;
        std::snprintf(key.data(), key.size(), "name%02lld", static_cast<long long>(item.id));
        names[key.data()] = item.name;
    }
    addFile(products, "DATA", "literals_quest_exchange_item_names.json", 0, names);
}

/// The times of a campaign for years ahead, each with `more` keys.
Array timesOf(const Tables& tables, const char* campaign, const Object& more = {})
{
    using namespace server::Calendar;
    constexpr int64_t kFirstDay = 20454, kLastDay = 24836; // of 2026, and of 2037
    Array times;
    for (int64_t day = kFirstDay; day < kLastDay; ++day)
        if (server::runsCampaign(tables, campaign, day)) {
            const int64_t end = endOfDay(day * kDay);
            times.push_back(server::overlaid(more, Object{{"start_at", end - kDay}, {"end_at", end}}));
        }
    return times;
}

/// The units' menu announces them without asking the server.
void addCampaigns(const Tables& tables, std::vector<Product>& products)
{
    constexpr int kGreatSuccess = 1;
    addFile(products, "DATA", "bonus_increases.json", 0,
            {{"bonus_increases", timesOf(tables, "great_fusion", {{"bonus_kind", kGreatSuccess}})}});
    addFile(products, "DATA", "item_exchange_discount.json", 0,
            {{"item_exchange_discount", timesOf(tables, "cheap_exchange")}});
}

} // namespace

void addFile(std::vector<Product>& products, const char* pack, const char* pattern, long long number,
             const Object& json)
{
    std::array<char, 64> name;
    std::snprintf(name.data(), name.size(), pattern, number);
    const std::string bytes = server::Json(json).serialize().value_or("");
    if (bytes.empty()) fail(std::string(name.data()) + " can't be written as JSON");
    products.push_back({name.data(), pack, bytes, [bytes] { return bytes; }});
}

/// The talks before and after a quest's battle, by the names of their files.
std::vector<std::string> talksOf(const server::Quest& quest)
{
    std::vector<std::string> names;
    const auto add = [&](const char* moment, ValueMediator talk) {
        const std::string sixDigits =
            std::to_string(1'000'000 + talk.getValue("dialogue_id").asInteger()).substr(1);
        names.push_back(std::string("dialogue_") + moment + sixDigits + ".json");
    };
    const ValueMediator talks = quest.line.getValue("start/dialogue");
    if (const ValueMediator start = talks.getValue("battle_start")) add("start_", start);
    for (const ValueMediator finish : talks.getValue("battle_finish"))
        add("finish_", finish);
    return names;
}

/// A quest names its story scenes by a number and by the moments at which they play.
std::vector<std::string> problemsOfStories(const Tables& tables, const std::string& contentFolder)
{
    std::vector<std::string> problems;
    std::set<std::string> unplayed;
    for (const std::filesystem::path path : filesBelow(contentFolder + "/story", ".story"))
        unplayed.insert(path.stem());
    const std::set<std::string> stories = unplayed;
    for (const server::Stage& stage : tables.stages())
        for (const server::Quest& quest : stage.quests) {
            const std::string where = "quest " + std::to_string(quest.id) + ": ";
            for (const std::string& scene : quest.scenes()) {
                if (!stories.contains(scene))
                    problems.push_back(where + "there is no story/" + scene + ".story");
                unplayed.erase(scene);
            }
            for (const std::string& talk : talksOf(quest))
                if (!std::filesystem::exists(contentFolder + "/data/talks/" + talk))
                    problems.push_back(where + "there is no talks/" + talk);
            const ValueMediator file = quest.line.getValue("file");
            if (file.getValue("opening_event").asBoolean() && file.getValue("boss_before_event").asBoolean())
                problems.push_back(where + "its opening scene would never play, since that of its boss does");
        }
    for (const std::string& story : unplayed)
        problems.push_back("no quest plays story/" + story + ".story");
    return problems;
}

std::vector<Product> makeWorld(const std::string& contentFolder)
{
    const Tables tables(contentFolder + "/data");
    failOver(tables.problems(), "the tables in data/ don't hold together:");
    failOver(problemsOfStories(tables, contentFolder), "stages.json and story/ don't hold together:");

    std::vector<Product> products;
    addUnits(tables, products);
    addAllLevels(tables, products);
    addQuests(tables, products);
    addExchangeItems(tables, products);
    addCampaigns(tables, products);
    addBattleFiles(tables, products);
    addFirstBattles(tables, products);
    return products;
}

} // namespace content
