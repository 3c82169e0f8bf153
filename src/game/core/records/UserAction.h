#pragma once

#include "game/core/config/BattlePeriods.h"
#include "game/core/json/JSON.h"

#include <array>
#include <cstdint>
#include <string>
#include <vector>

namespace kemoJson {
class kemoJsonWriter;
}

/// The card of the daily missions that lies in a slot.
struct DailyMissionCard {
    int32_t number = 0;
    int32_t difficult = 100; ///< 0 upright, 1 reversed, 100 no card

    bool operator==(const DailyMissionCard&) const = default;
};
/// From left to right.
using DailyMissionSelectCardDifficult = std::array<DailyMissionCard, 3>;

/// A sale of the premium currency: it runs after `startAt` up to and with `endAt`.
struct DiamondSaleData {
    int32_t saleId = 0;
    int64_t startAt = 0;
    int64_t endAt = 0;

    bool runsAt(int64_t time) const { return startAt < time && time <= endAt; }
    bool operator==(const DiamondSaleData&) const = default;
};

/// What the game remembers of the player's doings: first visits, and how lists and teams were left.
struct UserAction {
    bool isRegisterAccount = false;
    bool isFirstDeckEdit = false;
    bool isFirstCharacterBattleDeckEdit = false;
    bool isFirstUnitLimitVisit = false;
    bool isFirstUnitAbilityEquipmentVisit = false;
    bool isFirstAbilitySlotLvUp = false;
    bool isFirstVariable = false;
    bool isAbilityHelp = false;
    bool isAbilitySlotHelp = false;
    bool isFirstShowFriendBonusHelp = false;
    bool isCharacterBattleIndexFromQuest = false;
    bool isTowerBattleIndexFromQuest = false;
    bool isAntiAreaSkillTabTutorial = false;

    int32_t currentDeckIndex = 0;
    // A team chosen for a character or tower battle counts only in the period it was chosen in.
    int32_t characterBattleDeckIndex = 0;
    EventPeriod characterBattlePeriod;
    int32_t towerBattleDeckIndex = 0;
    EventPeriod towerBattlePeriod;

    int32_t currentUnitTableSortType = 0;
    int32_t unitLimitBreakTableType = 0;
    int32_t unitAbilitySortType = 0;
    int32_t unitCompMaterialSortType = 0;
    int32_t unitSellSortType = 0;
    int32_t equipLinkUnitSortType = 0;
    int32_t variableUnitSortType = 0;
    int32_t equipVariableAbilityGoldSortType = 0;
    int32_t equipVariableAbilitySilverSortType = 0;
    int32_t deckUnitEditType = 0;
    int32_t supporterSelectViewType = 0;

    uint64_t unitFilterType = 0;
    uint64_t unitLimitFilterType = 0;
    uint64_t unitEquipAbilityFilterType = 0;
    uint64_t unitAntiAreaSkillFilterType = 0;
    uint64_t unitAutoSellFilterType = 0;
    uint64_t unitVariableFilterType = 0;
    uint64_t unitEquipVariableAbilityGoldFilterType = 0;
    uint64_t unitEquipVariableAbilitySilverFilterType = 0;

    int64_t frogRetentionTime = 0;
    int64_t randomQuestEndAt = 0;
    std::vector<std::string> myPagePopupIds;
    std::vector<DiamondSaleData> diamondSales;

    int32_t currentGlimrockAdventureChapter = 1;
    int32_t currentGlimrockAdventureSection = 0;
    int32_t currentGlimrockAdventureDifficulty = 1;
    std::array<bool, 5> scenarioSkips{};
    std::array<bool, 4> chapterStartEffects{true, true, true, true};
    std::array<int32_t, 15> lastSelectedStages = allUnselected();
    DailyMissionSelectCardDifficult dailyMissionCards;

    // Forgotten when the game ends.
    uint64_t unitAssistFilterType = 0;
    int32_t assistUnitSortType = 0;

    static UserAction read(JSON::Value json);
    void write(kemoJson::kemoJsonWriter& json) const;

private:
    static constexpr std::array<int32_t, 15> allUnselected()
    {
        std::array<int32_t, 15> stages;
        stages.fill(-1);
        return stages;
    }
};
