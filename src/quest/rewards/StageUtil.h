#pragma once

#include "battle/store/DungeonData.h"
#include "engine/scene/layer.h"
#include "engine/sprite/sprite.h"
#include "game/core/records/UserDeckInfo.h"
#include "quest/map/StageMapInfo.h"

#include <bitset>
#include <string>

/// What several of the quests' screens need.
namespace StageUtil {

// --- Which units may enter a quest (StageUtil_regulations.cpp). With a `count` of 0 all of them may.

struct RegulationRarity {
    int count = 0;
    std::bitset<4> allowed; ///< N, R, SR, SSR
    int atLeast = 0;        ///< 2 to 4 for "R or above" and so on; comes before `allowed`
};
struct RegulationElement {
    int count = 0;
    std::bitset<7> allowed; ///< red, green, blue, white, black, gold, silver
};
struct RegulationAttribute {
    int count = 0;
    std::bitset<5> parts; ///< of the story
    CharacterGroups groups;
};
struct Regulation {
    RegulationRarity rarity;
    RegulationElement element;
    RegulationAttribute attribute;
};

Regulation createQuestRegulation(const StageMapQuestInfo& quest);

/// What speaks against a unit or a team.
struct kBattleTypeRegulationResult {
    bool failsElement = false;
    bool failsRarity = false;
    bool failsAttribute = false;

    bool isValid() const { return !failsElement && !failsRarity && !failsAttribute; }
};

/// `rank` is 1 for N to 4 for SSR.
bool isCardRegulationRarity(const RegulationRarity& regulation, int rank);
kBattleTypeRegulationResult isValidCardBattleTypeRegulation(const UserCardInfo& unit,
                                                            const Regulation& regulation);
/// Empty places don't count, and neither does an empty `supporter`.
kBattleTypeRegulationResult isValidDeckBattleTypeRegulation(const UserDeckInfo& team,
                                                            const UserCardInfo& supporter,
                                                            const StageMapQuestInfo& quest);

/// Lists the conditions that a team fails.
std::string regulationMessage(const kBattleTypeRegulationResult& result);

/// "このクエストは赤属性ユニットが突入可能ッ！"; empty when all may enter.
std::string createQuestRegulationExplanation(const StageMapQuestInfo& quest);
// Its pieces
std::string createQuestRegulationRarityExplanation(const RegulationRarity& regulation);
std::string createQuestRegulationElementExplanation(const RegulationElement& regulation);
std::string createQuestRegulationAttributeExplanation(const RegulationAttribute& regulation);

// --- Rewards (StageUtil_icons.cpp)

/// The coin of a unit that isn't the player's yet.
engine::Ref<engine::Sprite> createUnitCoin(int32_t number, int32_t rarity, const std::string& mainElement);
/// Of diamonds, rings and money; null for any other type.
const char* currencyPicture(std::string_view contentType);
/// A sprite without a size, with the icon around its position; nothing is on it for a type that has no icon.
/// `size` is told how large the icon is.
engine::Ref<engine::Sprite> createRewardIconSprite(const ItemBase& item, engine::Size* size = nullptr);
/// Puts the aim's first reward at height `y` around the parent's x = 0; with its amount the two are `size`
/// wide.
void showRewardIcon(engine::Node* parent, const DungeonData::QuestMissionRewardInfo& mission,
                    engine::Size size, float y, int iconZ, int labelZ);

// --- The buttons of special stages (StageUtil_help.cpp)

/// What a sash is called in the names of pictures: "special_time".
std::string getSashName(int sashNumber);
std::string getSashFileName(int sashNumber);
/// The list that explains their colours and tags, for the part that was shown last; to lie on a help page.
engine::Ref<engine::Layer> createHelpView();

} // namespace StageUtil
