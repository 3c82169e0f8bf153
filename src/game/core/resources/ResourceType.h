#pragma once

#include <cstdint>
#include <string_view>

/// The kinds of things that the game downloads after its installation.
namespace Resource {

/// A container holds one type; its name in the list is the folder where it lies.
enum RESOURCE_TYPE {
    kAdventure = 1,
    kAdventureCommon,
    kAdventureChapterCommon,
    kAnimeQuest,
    kAntiAreaSkill,
    kAreaSkill,
    kBgm,
    kBanner,
    kBattle,
    kBattleAnimation,
    kBattleBackground,
    kBattleImage,
    kBattleResultAnimation,
    kBeforeBattleAnimation,
    kBeforeStart, ///< what the title needs
    kCardAntiAreaSkill,
    kConfig,
    kCharacter,
    kCharacterBattle,
    kGasha,
    kGashaTvcm,
    kGashaTvcmCharacter,
    kItemImage,
    kUi,
    kQuestJson,
    kSe,
    kSkill,
    kVoice,
    kJingle,
    kUnit,
    kUnitOther,
    kEveryType, ///< only for choosing
    kUnknownType,
};

/// Empty for what no container has.
std::string_view type2TypeName(int type);
RESOURCE_TYPE typeName2Type(std::string_view name);

/// The chapter, 1 to 5, whose scenes share a container with the scenario's; 0 for other scenarios.
uint64_t scenarioId2ChepterCommonId(uint64_t scenarioId);

} // namespace Resource
