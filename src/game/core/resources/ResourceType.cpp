/*
 * Translates between type numbers and folder names through one table, and works out a scenario's
 * chapter. The table is indexed by the enum's value, so a new type needs its name at the same
 * position in both, or all later types get a wrong folder.
 */
#include "game/core/resources/ResourceType.h"

#include <algorithm>
#include <array>

namespace Resource {

namespace {

/// By type.
constexpr std::array<std::string_view, kEveryType> kTypeNames = {
    "",
    "adventure",
    "adventure_common",
    "adventure_chapter_common",
    "anime_quest",
    "anti_area_skill",
    "area_skill",
    "bgm",
    "banner",
    "battle",
    "battle_animation",
    "battle_background",
    "battle_image",
    "battle_result_animation",
    "before_battle_animation",
    "before_start",
    "card_anti_area_skill",
    "config",
    "character",
    "character_battle",
    "gasha",
    "gasha_tvcm",
    "gasha_tvcm_character",
    "item_image",
    "ui",
    "quest_json",
    "se",
    "skill",
    "voice",
    "jingle",
    "unit",
    "unit_other",
};

} // namespace

std::string_view type2TypeName(int type)
{
    return type > 0 && type < kEveryType ? kTypeNames[static_cast<size_t>(type)] : std::string_view();
}

RESOURCE_TYPE typeName2Type(std::string_view name)
{
    const auto found = std::ranges::find(kTypeNames, name);
    // The empty name would match the unused place 0 of the table, which is no type.
    if (name.empty() || found == kTypeNames.end()) return kUnknownType;
    return static_cast<RESOURCE_TYPE>(found - kTypeNames.begin());
}

uint64_t scenarioId2ChepterCommonId(uint64_t scenarioId)
{
    constexpr uint64_t kScenariosOfChapter = 1'000, kLastChapter = 5;
    // Scenario 3012 gives chapter 3 and 5999 gives 5, while 999 gives 0 and 6000 gives 6, which is
    // cut to 0.
    const uint64_t chapter = scenarioId / kScenariosOfChapter;
    return chapter <= kLastChapter ? chapter : 0;
}

} // namespace Resource
