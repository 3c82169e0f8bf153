#include "game/core/records/UserAction.h"

#include "game/core/json/kemoJsonWriter.h"

#include <algorithm>

namespace {

template <class T>
struct Field {
    const char* key;
    T UserAction::*member;
};

constexpr Field<bool> kFlags[] = {
    {"is_register_account", &UserAction::isRegisterAccount},
    {"is_first_unit_deck_edit", &UserAction::isFirstDeckEdit},
    {"is_first_unit_character_battle_deck_edit", &UserAction::isFirstCharacterBattleDeckEdit},
    {"is_first_unit_limit_visit", &UserAction::isFirstUnitLimitVisit},
    {"is_first_unit_ability_equipment_visit", &UserAction::isFirstUnitAbilityEquipmentVisit},
    {"is_first_ability_slot_lv_up", &UserAction::isFirstAbilitySlotLvUp},
    {"is_first_variable_slot", &UserAction::isFirstVariable},
    {"is_ability_help", &UserAction::isAbilityHelp},
    {"is_ability_slot_help", &UserAction::isAbilitySlotHelp},
    {"is_first_show_friend_bonus_help", &UserAction::isFirstShowFriendBonusHelp},
    {"is_character_battle_index_from_quest", &UserAction::isCharacterBattleIndexFromQuest},
    {"is_tower_battle_index_from_quest", &UserAction::isTowerBattleIndexFromQuest},
    {"is_antiareaskill_tab_tutorial", &UserAction::isAntiAreaSkillTabTutorial},
};

constexpr Field<int32_t> kNumbers[] = {
    {"current_deck_index", &UserAction::currentDeckIndex},
    {"current_character_battle_deck_index", &UserAction::characterBattleDeckIndex},
    {"current_tower_battle_deck_index", &UserAction::towerBattleDeckIndex},
    {"current_unit_table_sort_type", &UserAction::currentUnitTableSortType},
    {"unit_limit_break_table_type", &UserAction::unitLimitBreakTableType},
    {"unit_ability_sort_type", &UserAction::unitAbilitySortType},
    {"unit_comp_material_sort_type", &UserAction::unitCompMaterialSortType},
    {"unit_sell_sort_type", &UserAction::unitSellSortType},
    {"unit_equip_link_unit_sort_type", &UserAction::equipLinkUnitSortType},
    {"unit_variable_sort_type", &UserAction::variableUnitSortType},
    {"unit_equip_variable_gold_sort_type", &UserAction::equipVariableAbilityGoldSortType},
    {"unit_equip_variable_silver_sort_type", &UserAction::equipVariableAbilitySilverSortType},
    {"deck_unit_edit_type", &UserAction::deckUnitEditType},
    {"supporter_view_type", &UserAction::supporterSelectViewType},
    {"current_chapter", &UserAction::currentGlimrockAdventureChapter},
    {"current_section", &UserAction::currentGlimrockAdventureSection},
    {"current_difficulty", &UserAction::currentGlimrockAdventureDifficulty},
};

constexpr Field<int64_t> kTimes[] = {
    {"frog_retention_time", &UserAction::frogRetentionTime},
    {"random_quest_endat", &UserAction::randomQuestEndAt},
};

constexpr Field<uint64_t> kMasks[] = {
    {"unit_filter_type", &UserAction::unitFilterType},
    {"unit_limit_filter_type", &UserAction::unitLimitFilterType},
    {"unit_equip_ability_filter_type", &UserAction::unitEquipAbilityFilterType},
    {"unit_anti_area_skill_filter_type", &UserAction::unitAntiAreaSkillFilterType},
    {"unit_auto_sel_filter_type", &UserAction::unitAutoSellFilterType},
    {"unit_variable_filter_type", &UserAction::unitVariableFilterType},
    {"unit_eqyip_variable_gold_filter_type", &UserAction::unitEquipVariableAbilityGoldFilterType},
    {"unit_eqyip_variable_silver_filter_type", &UserAction::unitEquipVariableAbilitySilverFilterType},
};

constexpr std::pair<const char*, EventPeriod UserAction::*> kPeriods[] = {
    {"current_character_battle_period", &UserAction::characterBattlePeriod},
    {"current_tower_battle_period", &UserAction::towerBattlePeriod},
};

std::string element(const char* array, size_t index)
{
    return std::string(array) + "[" + std::to_string(index) + "]";
}

/// Elements that the row lacks keep their values; those that the array lacks are passed over.
template <class Array, class Read>
void readArray(JSON::Value json, Array& array, Read read)
{
    for (size_t i = 0; i < std::min(json.getLength(), array.size()); ++i)
        read(json.getValue(i), array[i]);
}

void readFlag(JSON::Value json, bool& flag)
{
    flag = json.asBoolean();
}
void readNumber(JSON::Value json, int32_t& number)
{
    number = JSON::getInteger32(json);
}

} // namespace

UserAction UserAction::read(JSON::Value json)
{
    UserAction read;
    read.isFirstShowFriendBonusHelp = true; // rows from before there was this help
    for (const auto& [key, member] : kFlags)
        read.*member = JSON::getBool(json, key, read.*member);
    const auto has = [&](const char* key) { return json.getValue(key).isNumber(); };
    for (const auto& [key, member] : kNumbers) {
        if (has(key)) read.*member = JSON::getInteger32(json, key);
    }
    for (const auto& [key, member] : kTimes)
        read.*member = JSON::getInteger64(json, key);
    for (const auto& [key, member] : kMasks)
        read.*member = JSON::getUnsignedInteger64(json, key);
    for (const auto& [key, member] : kPeriods) {
        const std::string name = key;
        read.*member = {JSON::getInteger64(json, (name + "_start").c_str()),
                        JSON::getInteger64(json, (name + "_end").c_str())};
    }

    for (JSON::Value id : json.getValue("myPagePopupIds"))
        read.myPagePopupIds.push_back(id.asString());
    for (JSON::Value sale : json.getValue("diamondsale")) {
        read.diamondSales.push_back({JSON::getInteger32(sale, "saleid"), JSON::getInteger64(sale, "startat"),
                                     JSON::getInteger64(sale, "endat")});
    }
    readArray(json.getValue("disabled_scenario_skips"), read.scenarioSkips, readFlag);
    readArray(json.getValue("play_chapter_start_effects"), read.chapterStartEffects, readFlag);
    readArray(json.getValue("last_selected_stages"), read.lastSelectedStages, readNumber);
    readArray(json.getValue("tarot_card_no"), read.dailyMissionCards,
              [](JSON::Value number, DailyMissionCard& card) { readNumber(number, card.number); });
    readArray(json.getValue("difficult"), read.dailyMissionCards,
              [](JSON::Value number, DailyMissionCard& card) { readNumber(number, card.difficult); });
    return read;
}

void UserAction::write(kemoJson::kemoJsonWriter& json) const
{
    for (const auto& [key, member] : kFlags)
        json.set_value_bool(key, this->*member);
    for (const auto& [key, member] : kNumbers)
        json.set_value_num(key, this->*member);
    for (const auto& [key, member] : kTimes)
        json.set_value_num(key, this->*member);
    for (const auto& [key, member] : kMasks)
        json.set_value_num(key, static_cast<int64_t>(this->*member));
    for (const auto& [key, member] : kPeriods) {
        json.set_value_num(std::string(key) + "_start", (this->*member).start);
        json.set_value_num(std::string(key) + "_end", (this->*member).end);
    }

    for (size_t i = 0; i < myPagePopupIds.size(); ++i) {
        json.set_value_str(element("myPagePopupIds", i), myPagePopupIds[i]);
    }
    for (size_t i = 0; i < diamondSales.size(); ++i) {
        const std::string sale = element("diamondsale", i);
        json.set_value_num(sale + ".saleid", diamondSales[i].saleId);
        json.set_value_num(sale + ".startat", diamondSales[i].startAt);
        json.set_value_num(sale + ".endat", diamondSales[i].endAt);
    }
    for (size_t i = 0; i < scenarioSkips.size(); ++i) {
        json.set_value_bool(element("disabled_scenario_skips", i), scenarioSkips[i]);
    }
    for (size_t i = 0; i < chapterStartEffects.size(); ++i) {
        json.set_value_bool(element("play_chapter_start_effects", i), chapterStartEffects[i]);
    }
    for (size_t i = 0; i < lastSelectedStages.size(); ++i) {
        json.set_value_num(element("last_selected_stages", i), lastSelectedStages[i]);
    }
    for (size_t i = 0; i < dailyMissionCards.size(); ++i) {
        json.set_value_num(element("tarot_card_no", i), dailyMissionCards[i].number);
        json.set_value_num(element("difficult", i), dailyMissionCards[i].difficult);
    }
}
