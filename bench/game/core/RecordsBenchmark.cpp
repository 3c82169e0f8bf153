#include "game/core/records/UnitCacheController.h"
#include "game/core/text/fill.h"

#include <benchmark/benchmark.h>
#include <yajl/yajl_tree.h>

#include <algorithm>
#include <random>

// How long it takes to read all of a player's units when they log in. The yardstick is the bare parser's tree
// of the same text, from which not one field has been read.

namespace {

constexpr const char* kNumbers[] = {"card_id",
                                    "number",
                                    "level",
                                    "max_level",
                                    "rank",
                                    "rarity",
                                    "cost",
                                    "hit_point",
                                    "attack",
                                    "defense",
                                    "inherited_hit_point",
                                    "inherited_attack",
                                    "technique",
                                    "critical",
                                    "luck",
                                    "reach",
                                    "tap_action_range",
                                    "charm",
                                    "remaining_charm",
                                    "support_limit",
                                    "max_support_limit",
                                    "exp",
                                    "level_up_need_exp",
                                    "current_level_start_exp",
                                    "increase_exp",
                                    "limit_break_count",
                                    "life_point",
                                    "current_life_point",
                                    "recover_life_point_money",
                                    "full_recover_life_point_money",
                                    "available_day",
                                    "updated_day",
                                    "disposal_ring",
                                    "disposal_money",
                                    "anti_area_skill_id_1",
                                    "anti_area_skill_id_2",
                                    "special_ability_slot_status",
                                    "event_point_card_type",
                                    "main_element_number"};
constexpr const char* kFlags[] = {"only_support", "has_rank_up_effect", "custom_unit", "is_variable_changed",
                                  "is_assist_ability_slot_changed"};

std::string skill(int id)
{
    return fill(
        R"({"skill_id": %d, "enabled": true, "special": false, "icon_number": 12, "movement_kind": "button",
                    "effect_kind": "attack", "action_kind": "tap", "skill_kind": "command", "exp": 100, "level": 5,
                    "cost": 3, "name": "疾風の一閃", "description": "触れた敵に攻撃力の%d%%のダメージを与える"})",
        {1000000 + id, 100 + id % 50});
}

/// The members of each unit come in the same order, as from any server; not in the one they are read in.
std::string makeAnswer(int units)
{
    std::vector<std::string> members = {
        R"("name": "剣士ルカ")",
        R"("full_name": "月下の剣士ルカ")",
        R"("main_element": "red")",
        R"("limit_break_max_count": 4)",
        R"("character": {"character_id": 12, "chapter": 2, "label": "luca", "is_frog": false})",
        R"("ability_slot_0": {"current_level": 3, "inheritance_rate": 20, "user_card_id": 7, "special": false})",
        R"("skill_info": {"command_skill_exp": 5, "command_skill_level": 2})"};
    for (const char* key : kNumbers)
        members.push_back(fill(R"("%s": 1234)", {key}));
    for (const char* key : kFlags)
        members.push_back(fill(R"("%s": false)", {key}));
    for (const char* key : {"leader_skill", "command_skill", "support_skill"})
        members.push_back(fill(R"("%s": %s)", {key, skill(static_cast<int>(members.size()))}));
    std::shuffle(members.begin(), members.end(), std::mt19937(1));

    std::string unit;
    for (const std::string& member : members)
        unit += ", " + member;
    std::string answer = R"({"user_cards": [)";
    for (int i = 0; i < units; ++i)
        answer += fill(i ? R"(, {"user_card_id": %d)" : R"({"user_card_id": %d)", {i + 1}) + unit + "}";
    return answer + "]}";
}

void parseWithYajl(benchmark::State& state)
{
    const std::string text = makeAnswer(static_cast<int>(state.range()));
    for (auto _ : state) {
        yajl_val tree = yajl_tree_parse(text.c_str(), nullptr, 0);
        benchmark::DoNotOptimize(tree);
        yajl_tree_free(tree);
    }
    state.SetBytesProcessed(static_cast<int64_t>(text.size()) * state.iterations());
}

void parse(benchmark::State& state)
{
    const std::string text = makeAnswer(static_cast<int>(state.range()));
    for (auto _ : state)
        benchmark::DoNotOptimize(JSON::parse(text));
    state.SetBytesProcessed(static_cast<int64_t>(text.size()) * state.iterations());
}

/// The answer is parsed on the worker thread; this is what the frame thread does with it.
void readIntoRecords(benchmark::State& state)
{
    const auto answer = JSON::parse(makeAnswer(static_cast<int>(state.range())));
    for (auto _ : state) {
        UnitCacheController cache;
        cache.updateCache(answer->getRoot());
        if (cache.getCache()->size() != static_cast<size_t>(state.range()))
            state.SkipWithError("units are missing");
    }
}

BENCHMARK(parseWithYajl)->Arg(2000)->Unit(benchmark::kMillisecond);
BENCHMARK(parse)->Arg(2000)->Unit(benchmark::kMillisecond);
BENCHMARK(readIntoRecords)->Arg(2000)->Unit(benchmark::kMillisecond);

} // namespace
