#include "tests/battle/sweep/Sweep.h"

#include "battle/field/Field.h"
#include "battle/store/MasterTables.h"
#include "game/core/text/fill.h"
#include "tests/battle/sweep/Kinds.h"

#include <gmock/gmock.h>

#include <set>
#include <sstream>

using namespace Zyn;

namespace {

std::set<std::string> wordsOf(const std::string& text)
{
    std::istringstream words(text);
    return {std::istream_iterator<std::string>(words), {}};
}

} // namespace

size_t Sweep::wayOf(const std::string& kind, const std::vector<Way>& ways)
{
    size_t way = 0;
    for (size_t i = 1; i < ways.size(); ++i)
        if (wordsOf(ways[i].kinds).contains(kind)) way = i;
    return way;
}

void Sweep::expectEachActs(const std::string& family, const std::vector<int>& unused,
                           const std::vector<Way>& ways, const std::string& untold)
{
    std::vector<std::vector<std::string>> plain;
    for (const Way& way : ways) {
        looks = way.looks;
        plain.emplace_back();
        for (int kind : unused) {
            kind_ = kind;
            plain.back().push_back(tell(way.skills(kind)));
        }
    }
    const auto acts = [&](const NamedKind& kind, size_t way) {
        kind_ = kind.number;
        looks = ways[way].looks;
        return std::ranges::all_of(plain[way], [&](const std::string& story) {
            return differs(ways[way].skills(kind.number), story);
        });
    };

    const char* part = std::getenv("SWEEP");
    const bool searches = part != nullptr;
    int skipped = 0;
    std::map<size_t, std::string> found;
    std::set<std::string> silent;
    for (const NamedKind& kind : kindsOf(family)) {
        if (kind.name == "None") continue;
        if (searches) {
            size_t way = 0;
            if (!wordsOf(untold).contains(kind.name) || skipped++ % 3 != std::atoi(part)) continue;
            while (way < ways.size() && !acts(kind, way))
                ++way;
            found[way] += " " + kind.name;
            continue;
        }
        if (wordsOf(untold).contains(kind.name) || acts(kind, wayOf(kind.name, ways))) continue;
        silent.insert(kind.name);
    }
    for (const auto& [way, kinds] : found)
        std::cout << family << kinds << ": " << (way < ways.size() ? "with " + ways[way].kinds : "no way")
                  << "\n";
#ifndef __x86_64__
    // Box2D rounds otherwise, so the story takes another course, and some kinds find no occasion in it.
    if (!silent.empty()) GTEST_SKIP() << "no occasion for " << testing::PrintToString(silent);
#endif
    EXPECT_THAT(silent, testing::IsEmpty()) << "nothing comes of these";
}

void Sweep::giveAll(int state, float power, bool byOther, const std::string& skillJson, int turns)
{
    file(fileOf(given_), skillJson);
    const BattleSkillData* played = skillJson.empty() ? nullptr : gAddBattleSkillData(given_);
    for (ZynBattleData& one : battle().field.ordinary()) {
        ZynBattleData* other = one.mSide == kBattleSideId::Own
                                   ? &unit(one.card().name == "hero" ? "ogre" : "hero")
                                   : &unit(one.card().name == "ogre" ? "friend" : "ogre");
        one.states.mSetState(
            kBattleState{state},
            {.turns = turns, .giver = byOther ? other : &one, .power = power, .skillData = played});
    }
}

void Sweep::markAll()
{
    giveAll(numberOf(kBattleState::BattleEndMark), 1, false);
}

void Sweep::joinAll()
{
    CharacterGroups all;
    all.set();
    for (ZynBattleData& one : battle().field.ordinary())
        one.states.mAttribute.setGroups(all);
}

// --- Skills as their files have them

std::string skillOf(int actionType, const std::string& more)
{
    return fill(R"({"action_type": %d, "action_rate": 100%s})", {actionType, more});
}

std::string blast(int actionType, int param, int sub, const std::string& more)
{
    return skillOf(actionType,
                   fill(R"(, "action_type_param": %d, "action_type_param_sub": %d, "effect_type": 1,
        "damage_calc": 16, "damage_rate": 70, "time_type": 3, "use_count": 9, "attack_area": %s%s)",
                        {param, sub, kEverybody, more}));
}

std::string change(int actionType, int param, int sub, kEffectType effect)
{
    return skillOf(actionType,
                   fill(R"(, "action_type_param": %d, "action_type_param_sub": %d, "effect_type": %d,
        "damage_rate": 0.5)",
                        {param, sub, numberOf(effect)}));
}
