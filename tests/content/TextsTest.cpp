#include "Files.h"
#include "Json.h"
#include "Recipe.h"

#include "server/rules/Fountain.h"
#include "server/rules/Player.h"
#include "server/rules/Units.h"

#include <gmock/gmock.h>

#include <algorithm>
#include <cctype>
#include <cmath>
#include <map>
#include <regex>
#include <set>
#include <sstream>

// Numbers and names that stand in a table or rule, and again in a text or picture. Who changes the one learns
// here which text to change as well.

using namespace content;

namespace {

const char kContent[] = "content";

/// What stands at a path like "gachas/gachas/141/most": a table, then keys. Below a list it's the "id" or
/// "number" of a line, else its place.
Json valueAt(const std::string& path)
{
    std::istringstream steps(path);
    std::string step;
    std::getline(steps, step, '/');
    Json value = Json::load(std::string(kContent) + "/data/" + step + ".json");
    while (std::getline(steps, step, '/')) {
        const std::vector<Json>& lines = value.list();
        const auto named = std::ranges::find_if(lines, [&](const Json& line) {
            return line["id"].dump() == step || line["number"].dump() == step;
        });
        const size_t place = lines.empty() ? 0 : std::stoul(step);
        const Json next = named != lines.end() ? *named : place < lines.size() ? lines[place] : value[step];
        value = next;
    }
    return value;
}

/// As a text says it: how many lines a list has, and the 30 of "diamonds 30".
std::string said(const std::string& path)
{
    static const std::map<std::string, int64_t> kRules = {
        {"minutes of a stamina point", server::PlayerRules::kSecondsPerStamina / 60},
        {"hours of a frog", server::Fountain::kInterval / 3600},
        {"highest rank", server::UnitRules::kHighestRank},
        {"weeks between fairs", std::lround(valueAt("campaigns/calendar/star_fair/every").number() / 7)},
    };
    if (const auto rule = kRules.find(path); rule != kRules.end()) return std::to_string(rule->second);
    const Json value = valueAt(path);
    if (value.kind() == Json::Kind::List) return std::to_string(value.list().size());
    if (value.kind() != Json::Kind::Text) return value.dump();
    const std::string text = value.text(), last = text.substr(text.rfind(' ') + 1);
    return std::ranges::all_of(last, [](unsigned char letter) { return std::isdigit(letter); }) ? last : text;
}

TEST(Texts, SayWhatTablesAndRulesHold)
{
    const std::pair<const char*, std::string> kTexts[] = {
        // what draws cost and bring
        {"data/help.json",
         "SSR {gachas/rates/stars/SSR}%、SR {gachas/rates/stars/SR}%、R {gachas/rates/stars/R}%"},
        {"data/help.json", "ランク{highest rank}の あとは リング"},
        {"data/texts/literals_gasha_top.json", "ランク{highest rank}まで"},
        {"data/stages.json", "10連が ダイヤ{gachas/gachas/141/price}こ"},
        {"data/texts/literals_stage_list.json", "ダイヤ{gachas/gachas/141/price}こで 10連"},
        {"data/gachas.json",
         "{gachas/gachas/104/ssr_at/0}回め SSR、{gachas/gachas/104/favourite_at/0}回め 目玉SSR、"
         "{gachas/gachas/104/free_every}回め ただ"},
        {"art/captions.json", "{gachas/gachas/101/free_every}回めは ダイヤなし"},
        {"art/captions.json", "{gachas/gachas/102/pick_up_every}セットごとに来る"},
        {"art/captions.json", "買ったダイヤ{gachas/gachas/131/price}個で"},
        {"art/captions.json", "1週間に {gachas/gachas/131/most}回まで"},
        {"art/captions.json", "\\nダイヤ{gachas/gachas/151/price}個で\\n{gachas/gachas/151/units}体とも"},
        {"art/captions.json", "買ったダイヤ{gachas/gachas/152/price}個で\\n{gachas/gachas/152/units}体とも"},
        // times
        {"data/help.json", "{minutes of a stamina point}分に 1つずつ"},
        {"data/tips.json", "{minutes of a stamina point}分に 1つずつ"},
        {"data/texts/navigation_text_common.json", "カエルは {hours of a frog}時間に 1ぴき"},
        {"data/items.json", "まぼろし夜店が {items/items/41002/minutes}分"},
        {"data/field.json", "{field/zones/3/turns}ターン コマンドスキルを つかえない"},
        {"data/texts/dictionary_common.json", "{weeks between fairs}週に 1度の「星まつりガシャ」"},
        // events
        {"data/texts/stage_help_guide.json",
         "イベントポイントが {stages/special/40010/event_points_factor}倍"},
        {"art/captions.json", "夜店は {point_events/events}日に 1度"},
        {"art/captions.json", "工房は {point_events/events}日に 1度"},
        {"art/captions.json", "{custom/cost}で ひとつ 強くなります"},
        {"art/captions.json", "{rankings/groups}つの 組"},
        // names
        {"art/captions.json", R"("bnr_event_0001": "{stages/special/40010/title}")"},
        {"art/captions.json", R"("bnr_event_0002": "{stages/special/40001/title}")"},
        {"art/captions.json", R"("unit_btn_top_tb_id1": "{stages/special/50001/title}")"},
        {"art/captions.json", R"("unit_btn_top_tb_id2": "{stages/special/50002/title}")"},
        {"art/captions.json", R"("bnr_event_0014": "{count_events/clears/name}")"},
        {"art/captions.json", R"("stage_clear_count_header_bg_0011": "{count_events/clears/name}")"},
        {"art/captions.json", R"("bnr_event_0019": "{count_events/defeats/name}")"},
        {"art/captions.json", R"("cpn_bg_defeat_0001": "{count_events/defeats/name}")"},
        {"art/captions.json", R"("ranking_event_toppage_soulpoker": "{rankings/kinds/0/name}")"},
        {"art/captions.json", R"("ranking_event_toppage": "{rankings/kinds/1/name}")"},
        {"art/pictures/ranking.json", "{rankings/groups/0/name}組"},
        {"art/pictures/ranking.json", "{rankings/groups/1/name}組"},
        {"art/pictures/ranking.json", "{rankings/groups/2/name}組"},
        {"data/items.json", R"("id": 1, "name": "{honours/honours/7/title}")"},
        {"data/items.json", R"("id": 2, "name": "{honours/honours/8/title}")"},
        {"data/items.json", R"("id": 3, "name": "{honours/honours/9/title}")"},
        {"data/items.json", "{stages/ticket/41001/title}のチケット"},
        {"data/items.json", "{stages/ticket/41002/title}のチケット"},
        {"data/items.json", "{units/units/77/name}の {units/units/77/limit_breaks}回めの 限界突破"},
        {"data/items.json", "{units/units/79/name}の 能力"},
        {"data/items.json", "リンクスキル「{skills/skills/9105/name}」"},
        {"data/texts/navigation_text_menu.json", "{supporters/adventurers/102/name}の IDは 900000102"},
        {"data/texts/navigation_text_unit.json", "おまもりは {stages/special/40002/title}で"},
    };
    for (auto [file, text] : kTexts) {
        for (size_t place = text.find('{'); place != text.npos; place = text.find('{')) {
            const size_t end = text.find('}', place);
            text.replace(place, end + 1 - place, said(text.substr(place + 1, end - place - 1)));
        }
        EXPECT_TRUE(readFile(std::string(kContent) + "/" + file).find(text) != text.npos)
            << file << " doesn't say: " << text;
    }
}

/// Such as a mission's title, which tells how often something has to be done, and what a login brings.
void expectItsNumber(const Json& line, const std::string& path)
{
    std::string words;
    for (const char* text : {"title", "name", "text", "description"})
        words += line[text].text() + "\n";
    words = std::regex_replace(words, std::regex("(\\d),(\\d{3})"), "$1$2");
    for (const char* count : {"times", "quantity", "usual_points", "points"})
        if (line[count] && std::regex_search(words, std::regex("\\d"))) {
            const std::regex number("(^|\\D)" + line[count].dump() + "(\\D|$)");
            EXPECT_TRUE(std::regex_search(words, number))
                << path << " has " << count << " " << line[count].dump() << ", but says " << words;
            break;
        }
    for (const Json& item : line.list())
        expectItsNumber(item, path);
    for (const auto& [key, value] : line.members())
        expectItsNumber(value, path);
}

TEST(Texts, OfALineSayTheNumberThatItHolds)
{
    for (const char* table : {"missions", "fortune_cards", "login_bonuses", "diamonds"})
        expectItsNumber(valueAt(table), std::string(table) + ".json");
}

TEST(Texts, OnTheMapsCallStagesByTheirNames)
{
    std::set<std::string> titles;
    const Json stages = valueAt("stages");
    for (const char* list : {"story", "side_maps"})
        for (const Json& stage : stages[list].list())
            titles.insert(stage["title"].text());
    const std::regex title(R"(qst\d+_title_\d+|qst_\dselect_ttl_\d+|qst_4collection_stage_.*)");
    const Json captions = Json::load(std::string(kContent) + "/art/captions.json");
    for (const auto& [picture, caption] : captions.members())
        if (std::regex_match(picture, title))
            EXPECT_TRUE(titles.contains(caption.text())) << picture << ": " << caption.text();
}

TEST(Texts, ThePicturesInTheShopsForRingsShowWhoIsSold)
{
    std::map<std::string, std::string> shown; // units by picture
    for (const Recipe& recipe : readRecipes(kContent))
        if (recipe.family == "unit offer")
            shown[recipe.name] = "unit " + recipe.values["heroes"].list().front()["number"].dump() + " 1";
    const Json places = valueAt("exchange_places/places");
    for (const Json& place : places.list())
        for (const Json& offer : place["offers"].list())
            if (const Json& picture = offer["row"]["item_image"])
                EXPECT_EQ(shown[picture.text()], offer["get"].text()) << picture.text();
}

} // namespace
