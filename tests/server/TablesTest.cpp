#include "server/data/Tables.h"

#include "framework/core/io/File.h"
#include "server/rules/Customisation.h"
#include "server/rules/Deeds.h"
#include "server/rules/Units.h"
#include "tests/support/TemporaryFolder.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <functional>
#include <set>
#include <utility>

namespace server {
namespace {

TEST(MasterTables, EveryUnitIsWhole)
{
    const Tables tables("content/data");
    ASSERT_GT(tables.get("units").getValue("units").getLength(), 0u);
    for (const ValueMediator entry : tables.get("units").getValue("units")) {
        const UnitKind* kind = tables.unit(entry.getValue("number").asInteger());
        ASSERT_TRUE(kind);
        for (const int value :
             {kind->elementNumber, kind->hitPoint, kind->attack, kind->reach, kind->tapActionRange,
              kind->cost, kind->maxLevel, kind->price, kind->size, kind->weight, kind->velocity})
            EXPECT_GT(value, 0) << kind->name;
    }
}

/// What its own ability costs with one in each slot that the unit can ever open, and these the dearest that
/// others of its element lend.
int costOfFullSlots(const Tables& tables, const UnitKind& kind)
{
    const auto costOf = [](const UnitKind& giver) {
        return Unit{.kind = &giver, .limitBreaks = 1}.abilityCost();
    };
    std::vector<int> costs;
    for (const auto& [number, other] : tables.units())
        if (number != kind.number && other.element == kind.element && other.ability && !other.enemySkill)
            costs.push_back(costOf(other));
    std::ranges::sort(costs, std::greater());

    const Unit grown = {
        .kind = &kind, .limitBreaks = kind.limitBreaks, .hasAssistSlot = kind.rarity >= UnitKind::kSR};
    int cost = costOf(kind);
    size_t filled = 0;
    for (int slot = 1; slot <= UnitRules::kLastSlot; ++slot)
        if (grown.isSlotOpen(slot)) cost += costs.at(filled++);
    return cost;
}

TEST(MasterTables, EachSlotThatAUnitCanOpenHasRoomForAnAbility)
{
    const Tables tables("content/data");
    for (const auto& [number, kind] : tables.units()) {
        if (kind.isFood || kind.onlySupport) continue;
        const int needed = costOfFullSlots(tables, kind);
        if (!isCustom(tables, kind)) {
            EXPECT_GE(kind.capacity, needed) << kind.name;
            continue;
        }
        // Its player makes the room, and pays for none that stays empty.
        const ValueMediator room = parameterLine(tables, Customisation::kCapacity);
        const int steps = mostSteps(room, whole(room.getValue("limit_breaks")));
        EXPECT_EQ(kind.capacity + steps * whole(room.getValue("gain")), needed) << kind.name;
        EXPECT_EQ(room.getValue("highest").asInteger(), needed) << kind.name;
    }
}

TEST(MasterTables, HoldTogether)
{
    EXPECT_EQ(Tables("content/data").problems(), std::vector<std::string>());
}

TEST(MasterTables, WhoJoinsInTheStoryBelongsToThatChapter)
{
    constexpr int kSplitChapter = 3; // the map shows each of its sections as a chapter
    const Tables tables("content/data");
    int joining = 0;
    for (const Stage& stage : tables.stages()) {
        if (stage.list != Stage::List::Story) continue;
        const int section = whole(stage.line.getValue("section"), 1);
        const int chapter = stage.chapter == kSplitChapter ? stage.chapter + section - 1 : stage.chapter;
        for (const Quest& quest : stage.quests) {
            std::vector<Reward> rewards = quest.firstRewards;
            if (quest.target) rewards.push_back(*quest.target);
            for (const Reward& reward : rewards) {
                if (reward.type != ContentType::kUnit || tables.unit(reward.id)->isFood) continue;
                EXPECT_EQ(tables.unit(reward.id)->chapter, chapter) << tables.unit(reward.id)->name;
                ++joining;
            }
        }
    }
    EXPECT_GT(joining, 0);
}

TEST(MasterTables, AskOnlyForDeedsThatAreCounted)
{
    const Tables tables("content/data");
    const auto check = [](ValueMediator task) {
        const std::string deed = task.getValue("deed").asString();
        EXPECT_TRUE(task.getValue("cleared") || deedNamed(deed)) << deed;
    };
    for (const ValueMediator mission : tables.get("missions").getValue("missions"))
        check(mission);
    for (const ValueMediator card : tables.get("fortune_cards").getValue("cards"))
        for (const char* side : {"upright", "reversed"})
            check(card.getValue(side));
}

/// The events' exchanges have a tab for what is special there. What any quest brings as well isn't.
TEST(MasterTables, NoQuestBringsWhatAnEventSellsAsSpecial)
{
    const Tables tables("content/data");
    std::set<std::pair<std::string, int64_t>> special;
    for (const ValueMediator event : tables.get("point_events").getValue("events"))
        for (const ValueMediator line : event.getValue("exchange"))
            if (const auto reward = tables.reward(line.getValue("reward"));
                reward && line.getValue("is_special").asBoolean())
                special.emplace(reward->type, reward->id);
    EXPECT_FALSE(special.empty());
    for (const Stage& stage : tables.stages())
        for (const Quest& quest : stage.quests)
            for (const Reward& drop : quest.possibleDrops())
                EXPECT_FALSE(special.contains({drop.type, drop.id})) << quest.id << " brings " << drop.id;
}

/// What is wrong with the sample game's tables once `from` reads `to` in one of them.
std::vector<std::string> problemsWith(const std::string& table, std::string_view from, const char* to)
{
    const TemporaryFolder folder;
    std::filesystem::copy("content/data", folder.path(), std::filesystem::copy_options::recursive);
    const std::string file = folder / (table + ".json");
    std::string text = gorvanBase::IO::File::read(file).value();
    const size_t place = text.find(from);
    if (place == text.npos) return {"the table doesn't hold " + std::string(from)};
    gorvanBase::IO::File::write(file, text.replace(place, from.size(), to));
    return Tables(folder.path()).problems();
}

TEST(MasterTables, TellOfReferencesThatLeadNowhere)
{
    struct Case {
        const char* table;
        const char* from;
        const char* to;
        const char* problem;
    };
    const Case kCases[] = {
        {"stages", R"("boss": 61)", R"("boss": 60)", "quest 1000103: there is no unit 60"},
        {"stages", "pair pair_apart drowsy_trio", "pair quartet", "quest 1100101: there is no wave quartet"},
        {"stages", "unit 16 1", "stone 9 1", "quest 1100101: there is no reward stone 9 1"},
        {"stages", R"("after": 1000103)", R"("after": 1100103)", "quest 1100201: there is no quest 1100103"},
        {"stages", R"("after": 1100203)", R"("after": 1100202)",
         "stage 11003 opens before stage 11002 is cleared"},
        {"stages", R"("id": 900011)", R"("id": 1100101)", "quest 1100101 is there twice"},
        {"stages", R"("guest": 5)", R"("guest": 55)", "quest 7000201: there is no guest 55"},
        {"stages", R"("fixed_tips_id": 11)", R"("fixed_tips_id": 111)", "quest 1100102: there is no tip 111"},
        {"stages", R"("after": 1000103, "draws")", R"("after": 10001, "draws")",
         "stage 99001: there is no quest 10001"},
        {"stages", R"({"waves": "trio big", "target": "unit 46 1", "drops": {"stone 5 1": 100}})", "",
         "stage 41001: there is no quest in it"},
        {"waves", R"("leaves": 25)", R"("leaves": 24)", "wave snack: there is no 24 among the gadgets"},
        {"units", R"("enemy_skill": 7001)", R"("enemy_skill": 7999)", "unit 61: there is no skill 7999"},
        {"units", R"("limit_breaks": 5)", R"("limit_breaks": 6)",
         "unit 77: there is no stone for limit break 6"},
        {"skills", R"("gadget": 101)", R"("gadget": 100)", "skill 3007: there is no 100 among the gadgets"},
        {"supporters", R"("unit": 31, "unit_level")", R"("unit": 78, "unit_level")",
         "supporter 6: there is no unit 78"},
        {"supporters", R"("asks_after": 11002)", R"("asks_after": 11012)",
         "supporter 106: there is no stage 11012"},
        {"supporters", R"("after": 1500101)", R"("after": 15001)", "supporter 21: there is no quest 15001"},
        {"honours", R"("gift": 1})", R"("gift": 4})", "honour 7: there is no item honour 4"},
        {"honours", R"("after": 11001)", R"("after": 1100101)", "honour 2: there is no stage 1100101"},
        {"banners", R"("after": 1100203)", R"("after": 11002)",
         "banner bnr_event_0004.png: there is no quest 11002"},
        {"banners", R"("with_event": 2)", R"("with_event": 22)",
         "banner bnr_event_0018.png: there is no point event 22"},
        {"campaigns", "great_fusion", "grand_fusion", "campaigns.json: there is no great_fusion"},
        {"exchange_places", R"("get": "unit 45 1", )", "",
         "exchange offer 101: there is no thing that it gives"},
        {"exchange_places", R"(, "for": "exchange 1 2")", "", "exchange offer 101: there is no price"},
        {"exchange_places", R"("gacha": 141)", R"("gacha": 140)",
         "exchange offer 201: there is no gacha 140"},
        {"exchange_places", R"("id": 501)", R"("id": 101)", "exchange offer 101 is there twice"},
        {"exchange_places", R"("gacha_ticket 1", "for": "exchange 4 1")",
         R"("exchange 3 1", "for": "exchange 4 1")",
         "exchange offer 313: the dice's shop can't count tickets that it gives"},
        {"exchange_places", R"(, "item_image": "ring_unit_039.png")", "",
         "exchange offer 702: there is no picture for its row"},
        {"exchange_places", R"("help_id": 14)", R"("help_id": 41)", "exchange place 7: there is no help 41"},
        {"exchange_places", R"("quest_exchange_item_id": 7)", R"("quest_exchange_item_id": 17)",
         "exchange place 5: there is no item that it takes"},
        {"item_exchange", R"("id": 2,)", R"("id": 1,)", "exchange of items 1 is there twice"},
        {"custom", R"("type": 7)", R"("type": 8)", "the unit to build: there is no parameter 8"},
        {"diamonds", R"("id": 2,)", R"("id": 1,)", "diamond goods 1 is there twice"},
        {"diamonds", R"("diamonds_30_for_600)", R"("festival_diamonds_45_for_600)",
         "product festival_diamonds_45_for_600 is there twice"},
        {"diamonds", R"("price": 1800)", R"("price": 1500)",
         "product diamonds_100_for_1800: the store takes another price"},
        {"diamonds", R"("sale": 1)", R"("sale": 2)",
         "product festival_diamonds_45_for_600: there is no sale 2"},
        {"missions", R"("id": 14)", R"("id": 15)", "mission 15 is there twice"},
        {"missions", R"("parent": 42)", R"("parent": 48)", "mission 43: there is no mission 48"},
        {"missions", R"("cleared": 11005)", R"("cleared": 11006)", "mission 5: there is no stage 11006"},
        {"gachas", R"("rates": "friends")", R"("rates": "fiends")",
         "gacha 161: there is no list of rates fiends"},
        {"gachas", R"("favourites": [6)", R"("favourites": [78)", "gacha 104: there is no unit 78"},
        {"gachas", "black 黒", "blank 黒", "gachas.json, days: there is no element blank"},
        {"gachas", R"("exchange_place": 5)", R"("exchange_place": 15)",
         "gachas.json, own_tabs: there is no exchange place 15"},
        {"gachas", "star_fair", "star_fare", "gacha 103: there is no campaign star_fare"},
        {"count_events", R"({"at": 7,)", R"({"at": 7, "again_every": 7,)",
         "count_events.json, clears: there is no reward of the player's own that comes again"},
        {"gachas", "friend_points 500", "friend_points 400", "gacha 162: the game says that it costs 500"},
        {"gachas", "gacha_ticket 10", "gacha_ticket 8", "gacha 172: the game says that it costs 10"},
        {"gachas", R"("bought_diamonds 15")", R"("bought_diamonds 5")",
         "gacha 152: the game says that it costs 15"},
        {"items", R"("event_total", "id": 4)", R"("event_total", "id": 5)",
         "point event 4: there is no item event_total 4"},
        {"side_maps", "3701, 3702,", "3701, 3712,", "the sheets of the side maps: there is no stage 3712"},
        {"service", R"("newcomer": "new")", R"("newcomer": "newt")", "service.json: there is no player newt"},
        {"players/pinched", "ready", "steady", "players/pinched: there is no player steady"},
    };
    for (const Case& c : kCases)
        EXPECT_EQ(problemsWith(c.table, c.from, c.to), std::vector<std::string>{c.problem});
}

TEST(MasterTables, LetASpecialStageOpenInTheMiddleOfAnother)
{
    EXPECT_EQ(
        problemsWith("stages", R"("カエルの池", "after": 1000103)", R"("カエルの池", "after": 1100202)"),
        std::vector<std::string>());
}

TEST(MasterTables, ABrokenOneIsEmpty)
{
    const TemporaryFolder folder;
    gorvanBase::IO::File::write(folder / "units.json", R"({"units": [{"number": )");
    gorvanBase::IO::File::write(folder / "tips.json", R"({"tips": []})");
    const Tables tables(folder.path());
    EXPECT_FALSE(tables.get("units"));
    EXPECT_TRUE(tables.get("tips"));
    EXPECT_FALSE(tables.get("nothing"));
    EXPECT_EQ(tables.unit(1), nullptr);
}

} // namespace
} // namespace server
