// The two side maps: their stages, the glitter that hides in them, and the sheets that collect them.

#include "server/api/Route.h"
#include "server/data/Descriptions.h"
#include "server/routes/QuestFeatures.h"
#include "server/rules/Calendar.h"
#include "server/rules/Fountain.h"
#include "server/rules/Gifts.h"
#include "server/rules/Progress.h"
#include "server/rules/Rewards.h"

#include <algorithm>

namespace server {

namespace {

constexpr int kGlitterEvent = 1; // its type
constexpr int kAimsLeft = 1, kAllAimsMet = 2;

const StoreTables
    tables("side maps",
           {
               "CREATE TABLE found_glitters (player INTEGER, stage INTEGER, PRIMARY KEY (player, stage))",
               "CREATE TABLE completed_sheets (player INTEGER, sheet INTEGER, PRIMARY KEY (player, sheet))",
           });

ValueMediator listOf(const Call& call, const char* name)
{
    return call.tables.get("side_maps").getValue(name);
}

std::vector<const Stage*> stagesOf(const Call& call, ValueMediator map)
{
    std::vector<const Stage*> stages;
    for (const Stage& stage : call.tables.stages())
        if (stage.list == Stage::List::SideMap && stage.chapter == whole(map.getValue("chapter")))
            stages.push_back(&stage);
    return stages;
}

// --- Maps

Object describeStage(const Progress& progress, const Stage& stage)
{
    const bool isOpen = progress.isOpen(stage), isCleared = progress.isCleared(stage);
    const bool hasAllAims =
        std::ranges::all_of(stage.quests, [&](const Quest& quest) { return progress.hasAllAims(quest); });
    const bool hasClearedExtra = std::ranges::any_of(
        stage.quests, [&](const Quest& quest) { return quest.isExtra && progress.isCleared(quest.id); });
    Array times;
    if (progress.isOpenEarly(stage))
        times.push_back(Object{{"preceding_start_at", Calendar::endOfDay() - Calendar::kDay},
                               {"preceding_end_at", Calendar::endOfDay()}});
    return {{"id", stage.id},
            {"title", stage.title},
            {"published", true},
            {"preceding", !times.empty()},
            {"publications", std::move(times)},
            {"visible", isOpen},
            {"newer", isOpen && !isCleared},
            {"next", isOpen && !isCleared},
            {"cleared", isCleared},
            {"extra_cleared", hasClearedExtra},
            {"all_quest_reward_complete", hasAllAims ? kAllAimsMet : kAimsLeft}};
}

bool hasFoundGlitter(Call& call, int64_t stageId)
{
    return call.store.number("SELECT COUNT(*) FROM found_glitters WHERE player = ? AND stage = ?",
                             call.player.id, stageId) > 0;
}

/// One hides in each stage of the map.
Object describeGlitter(Call& call, ValueMediator map)
{
    Array found;
    int64_t left = 0;
    for (const Stage* stage : stagesOf(call, map)) {
        if (hasFoundGlitter(call, stage->id))
            found.push_back(stage->id);
        else
            ++left;
    }
    return {{"id", map.getValue("glitter/id").asInteger()},
            {"event_type", kGlitterEvent},
            {"data", Object{{"remaining_count", left}, {"achieved_stage_ids", std::move(found)}}}};
}

Object describeMap(Call& call, const Progress& progress, ValueMediator map)
{
    Array stages, events;
    for (const Stage* stage : stagesOf(call, map))
        stages.push_back(describeStage(progress, *stage));
    if (map.getValue("glitter")) events.push_back(describeGlitter(call, map));
    if (map.getValue("has_fountain").asBoolean()) events.push_back(describe(call, loadFountain(call)));
    return {{"id", map.getValue("id").asInteger()},
            {"stages", std::move(stages)},
            {"map_events", std::move(events)},
            {"notices", copyOf(map.getValue("notices"))},
            {"shortcuts", copyOf(map.getValue("shortcuts"))}};
}

Answer maps(Call& call)
{
    const Progress progress(call);
    Array all;
    for (ValueMediator map : listOf(call, "maps"))
        all.push_back(describeMap(call, progress, map));
    return {200, std::move(all)};
}

/// The stage is named in a text that is JSON itself.
Answer findGlitter(Call& call)
{
    gorvanBase::Data::yajlJson::Parser found;
    found.parse(call.body.getValue("event_data").asString());
    const Stage* stage = call.tables.stage(found.getRoot().getValue("stage_id").asInteger());
    for (ValueMediator map : listOf(call, "maps")) {
        const auto reward = call.tables.reward(map.getValue("glitter/reward"));
        if (!reward || std::ranges::count(stagesOf(call, map), stage) == 0) continue;
        if (!Progress(call).isOpen(*stage) || hasFoundGlitter(call, stage->id)) break;
        call.store.run("INSERT INTO found_glitters VALUES (?, ?)", call.player.id, stage->id);
        give(call, *reward);
        return Object{{"status", "ok"}};
    }
    return Object{{"status", "ng"}};
}

// --- Collection sheets

bool isCleared(const Call& call, const Progress& progress, ValueMediator stageId)
{
    const Stage* stage = call.tables.stage(stageId.asInteger());
    return stage && progress.isCleared(*stage);
}

Object describeSheet(const Call& call, const Progress& progress, ValueMediator sheet)
{
    Array stages, rewards;
    for (ValueMediator id : sheet.getValue("stages"))
        stages.push_back(Object{{"id", id.asInteger()}, {"cleared", isCleared(call, progress, id)}});
    if (const auto reward = call.tables.reward(sheet.getValue("reward")))
        rewards.push_back(describe(call.tables, *reward));
    return {{"id", sheet.getValue("id").asInteger()},
            {"stages", std::move(stages)},
            {"rewards", std::move(rewards)}};
}

Answer collectionSheets(Call& call)
{
    const Progress progress(call);
    Array all;
    for (ValueMediator sheet : listOf(call, "sheets"))
        all.push_back(describeSheet(call, progress, sheet));
    return {200, std::move(all)};
}

/// Sends the reward of a full sheet to the gift box. False when it isn't full, or has been paid before.
bool complete(Call& call, const Progress& progress, ValueMediator sheet)
{
    for (ValueMediator id : sheet.getValue("stages"))
        if (!isCleared(call, progress, id)) return false;
    const int64_t id = sheet.getValue("id").asInteger();
    if (call.store.number("SELECT COUNT(*) FROM completed_sheets WHERE player = ? AND sheet = ?",
                          call.player.id, id))
        return false;
    call.store.run("INSERT INTO completed_sheets VALUES (?, ?)", call.player.id, id);
    if (const auto reward = call.tables.reward(sheet.getValue("reward")))
        sendGift(call, *reward, "コレクション報酬");
    return true;
}

/// The result of a quest shows the sheet that its stage is on.
void stampSheet(Call& call, const Challenge& challenge, Answer& answer)
{
    for (ValueMediator sheet : listOf(call, "sheets")) {
        for (ValueMediator id : sheet.getValue("stages")) {
            if (id.asInteger() != challenge.quest->stage->id) continue;
            const Progress progress(call);
            Object& result = answer.body.object()["result"].object();
            result["collection_sheet"] = describeSheet(call, progress, sheet);
            result["collection_sheet_complete_now"] = complete(call, progress, sheet);
        }
    }
}

const RegisteredQuestFeature sheets({.finish = stampSheet});

const Routes routes = {
    {"GET", "/maps", maps},
    {"POST", "/map_events/1/achievement", findGlitter},
    {"GET", "/collection_sheets", collectionSheets},
};

} // namespace

} // namespace server
