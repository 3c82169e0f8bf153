// The maps and lists of stages.

#include "server/api/Route.h"
#include "server/routes/QuestFeatures.h"
#include "server/rules/Calendar.h"
#include "server/rules/Progress.h"
#include "server/rules/Rewards.h"
#include "server/rules/Tickets.h"

#include <algorithm>
#include <span>

namespace server {

namespace {

using List = Stage::List;

/// How a stage stands, and the aims of its quests.
constexpr int kClosed = 10, kOpen = 11, kCleared = 12;
constexpr int kAimsLeft = 1, kAllAimsMet = 2;

constexpr int kCharacterBattle = 1; // a stage's kind of team
constexpr int kLastPlace = 1000;
/// The list shows how hard a quest is; this much strength makes one star.
constexpr int kStrengthPerStar = 400;

/// In regulations the game counts elements, rarities and groups in an order of its own.
using RegulationId = std::pair<std::string_view, int>;
constexpr RegulationId kElementIds[] = {{"red", 1},   {"blue", 2}, {"green", 3}, {"white", 4},
                                        {"black", 5}, {"gold", 7}, {"silver", 8}};
constexpr RegulationId kRarityIds[] = {{"N", 1}, {"R", 2}, {"SR", 3}, {"SSR", 4}};
constexpr RegulationId kGroupIds[] = {{"vampire", 11},    {"ripple", 12},       {"lumen_user", 13},
                                      {"harrowgate", 14}, {"bellamont", 15},    {"obelith_men", 16},
                                      {"gang", 17},       {"dunmoor_team", 18}, {"hushwing_team", 19}};

Array regulationOf(const std::vector<std::string>& words, std::span<const RegulationId> known)
{
    Array ids;
    for (const auto& [word, id] : known)
        if (std::ranges::count(words, word)) ids.push_back(id);
    return ids;
}

Object describeListing(Call& call, const Progress& progress, const Quest& quest)
{
    const QuestRecord record = progress.record(quest);
    Object file = describe(call.tables, quest);
    Object listing = overlaid(
        {
            {"quest_id", quest.id},
            {"stage_id", quest.stage->id},
            {"player_id", file["player_id"]},
            {"boss_image_number", file["boss_image_number"]},
            {"difficulty_level", std::max(quest.strength / kStrengthPerStar, 1)},
            {"extra_quest", quest.isExtra},
            {"not_continue", file["continue_limit_enabled"].getBoolean()},
            {"color_regulation_ids", regulationOf(quest.elements, kElementIds)},
            {"rarity_regulation_ids", regulationOf(quest.rarities, kRarityIds)},
            {"attribute_regulation_ids", regulationOf(quest.groups, kGroupIds)},
            {"locked", !progress.isOpen(quest)},
            {"cleared", record.clears > 0},
            {"cleared_count", record.clears},
            {"target_droped", record.hasTarget},
            {"stamina_reduce_coefficient", progress.staminaFactor(quest)},
        },
        copyOf(quest.line.getValue("listing")));
    for (const QuestFeature& feature : RegisteredQuestFeature::all())
        if (feature.listQuest) feature.listQuest(call, quest, listing);
    return listing;
}

/// What is the same for every player.
Object describePlace(const Tables& tables, const Stage& stage)
{
    const UnitKind* boss = stage.lastQuest() ? stage.lastQuest()->boss() : nullptr;
    const UnitKind* face = boss ? boss : tables.unit(stage.line.getValue("sleepers").getValue(0).asInteger());
    Object spot = {
        {"stage_id", stage.id},
        {"title", stage.title},
        {"description", stage.line.getValue("description").asString()},
        // The game shows the last one at the top of a list.
        {"order", stage.list == List::Special ? kLastPlace - stage.order : stage.order},
        {"chapter_id", stage.chapter},
        {"section_id", whole(stage.line.getValue("section"))},
        {"subsection_id", whole(stage.line.getValue("row"))},
        {"difficulty_level", stage.difficulty},
        {"background_id", stage.background},
        {"background_image_id", stage.background},
        {"boss_image_number", face ? face->number : 0},
        {"card_number", face ? face->number : 0},
        {"drop_complete_disabled", !stage.targetsReward},
    };
    if (stage.reward) spot["stage_clear_reward"] = describe(tables, *stage.reward);
    if (stage.targetsReward) spot["complete_reward"] = describe(tables, *stage.targetsReward);
    return overlaid(std::move(spot), copyOf(stage.line.getValue("spot")));
}

Object describeSpot(Call& call, const Progress& progress, const Stage& stage)
{
    Object spot = describePlace(call.tables, stage);
    const bool hasAllAims =
        std::ranges::all_of(stage.quests, [&](const Quest& quest) { return progress.hasAllAims(quest); });
    spot["visible"] = true;
    spot["status"] = !progress.isOpen(stage) ? kClosed : progress.isCleared(stage) ? kCleared : kOpen;
    spot["drop_completed"] = progress.hasAllTargets(stage);
    if (stage.list != List::Ticket) // the ticket's terms stand where the chest would
        spot["all_quest_reward_complete"] = hasAllAims ? kAllAimsMet : kAimsLeft;
    const bool isCharacterBattle = whole(stage.line.getValue("spot/deck_type")) == kCharacterBattle;
    for (const Quest& quest : stage.quests) {
        spot["quests"].array().push_back(describeListing(call, progress, quest));
        if (isCharacterBattle && !progress.isOpen(quest)) break; // of its locked ranks only the next is shown
    }
    for (const QuestFeature& feature : RegisteredQuestFeature::all())
        if (feature.listStage) feature.listStage(call, stage, spot);
    return spot;
}

/// A window that lasts as long as this game day.
Object describeToday(const Stage& stage, double staminaFactor)
{
    const int64_t end = Calendar::endOfDay();
    return {{"stage_id", stage.id},
            {"title", stage.title},
            {"start_at", end - Calendar::kDay},
            {"closing_limit", end},
            {"closing_limit_color", "FFFFFF"},
            {"closing_limit_shadow_color", "1B1636"},
            {"notice_color", "FFF3B0"},
            {"stamina_reduce_coefficient", staminaFactor},
            {"min_level", 1},
            {"max_level", 9999}};
}

void addCheapDay(const Progress& progress, const Stage& stage, Array& conditions)
{
    constexpr int kChangesStamina = 1;
    if (progress.staminaFactor(stage) == 1) return;
    Object window = describeToday(stage, progress.staminaFactor(stage));
    window.merge(Object{{"kind", kChangesStamina},
                        {"notice", "行動力半分の日"},
                        {"notice_start_at", window["start_at"]},
                        {"notice_end_at", window["closing_limit"]},
                        {"notice_shadow_color", "1B1636"}});
    conditions.push_back(std::move(window));
}

/// The story's map gets a tab for each section and difficulty that it hears of, so it only hears of those
/// that the player has reached.
bool isReached(const Tables& tables, const Progress& progress, const Stage& stage)
{
    const auto mapOf = [](const Stage& one) {
        return std::tuple(one.list, one.chapter, whole(one.line.getValue("section")), one.difficulty);
    };
    return stage.list != List::Story || std::ranges::any_of(tables.stages(), [&](const Stage& other) {
               return mapOf(other) == mapOf(stage) && progress.isOpen(other);
           });
}

template <List... kLists>
Answer stageMap(Call& call)
{
    const Progress progress(call);
    Array conditions, spots;
    for (const Stage& stage : call.tables.stages()) {
        if (((stage.list != kLists) && ...) || !isReached(call.tables, progress, stage)) continue;
        spots.push_back(describeSpot(call, progress, stage));
        addCheapDay(progress, stage, conditions);
    }
    return Object{{"stage_map", Object{{"conditions", std::move(conditions)}, {"spots", std::move(spots)}}}};
}

/// Then one stage isn't enough: the game asks for all of them again.
bool hasOpenedAnother(const Tables& tables, const Progress& progress, const Stage& stage)
{
    return std::ranges::any_of(tables.stages(), [&](const Stage& other) {
        const Quest* before = tables.quest(other.line.getValue("after").asInteger());
        return before && before->stage == &stage && other.list == stage.list && progress.isOpen(other) &&
               !progress.isCleared(other);
    });
}

Answer oneStage(Call& call)
{
    const Stage* stage = call.tables.stage(call.numbers[0]);
    if (!stage) return Object{{"deleted", true}};
    const Progress progress(call);
    if (hasOpenedAnother(call.tables, progress, *stage)) return Object{{"reacquire", true}};
    Array conditions;
    addCheapDay(progress, *stage, conditions);
    return Object{{"stage_map", Object{{"conditions", std::move(conditions)},
                                       {"spot", describeSpot(call, progress, *stage)}}}};
}

/// Without a window the game lists no lottery. Without a spot it offers the next draw, or tells that there is
/// none left today.
Object describe(Call& call, const Progress& progress, const Lottery& lottery)
{
    Json window = nullptr, spot = nullptr;
    if (lottery.stage && progress.isOpen(*lottery.stage)) window = describeToday(*lottery.stage, 1);
    if (!window.isNull() && lottery.quest) {
        const Object listing = overlaid(describeListing(call, progress, *lottery.quest),
                                        Object{{"stage_id", lottery.stage->id}, {"locked", false}});
        spot = Object{{"status", kOpen}, {"title", lottery.stage->title}, {"quests", Array{listing}}};
    }
    return {{"remaining_lottery_times", lottery.drawsLeft},
            {"stage_map", Object{{"conditions", window}, {"spots", spot}}}};
}

Answer randomStage(Call& call)
{
    return describe(call, Progress(call), loadLottery(call));
}

/// Without a draw left, the quest stays what it is.
Answer drawRandomStage(Call& call)
{
    const Progress progress(call);
    Lottery lottery = loadLottery(call);
    if (lottery.stage && progress.isOpen(*lottery.stage) && draw(call.tables, lottery))
        saveLottery(call, lottery);
    return describe(call, progress, lottery);
}

const Routes routes = {
    {"GET", "/stage_maps", stageMap<List::Story, List::SideMap>},
    {"GET", "/stage_maps/special", stageMap<List::Special>},
    {"GET", "/stage_maps/ticket", stageMap<List::Ticket>},
    {"GET", "/stage_maps/#", oneStage},
    {"GET", "/stage_maps/random_stage_and_lottery_times_info", randomStage},
    {"GET", "/stage_maps/random", drawRandomStage},
};

} // namespace

} // namespace server
