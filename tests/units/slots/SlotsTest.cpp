#include "units/slots/AbilitySlotLvUpData.h"
#include "units/slots/SlotChange.h"

#include <gmock/gmock.h>

namespace {

using testing::ElementsAre;

struct Suits {
    const char* who;
    bool assist, variable;
    void (*change)(UserCardInfo& unit);
};
const Suits kSuits[] = {
    {"a gold SR, its limits broken", true, true, [](UserCardInfo&) {}},
    {"the last SSR", true, true, [](UserCardInfo& unit) { unit.rarity = 499; }},
    {"too common", false, false, [](UserCardInfo& unit) { unit.rarity = 299; }},
    {"rarer than any", false, false, [](UserCardInfo& unit) { unit.rarity = 500; }},
    {"a frog", false, false, [](UserCardInfo& unit) { unit.character.isFrog = true; }},
    {"one that never fights", false, false, [](UserCardInfo& unit) { unit.onlySupport = true; }},
    {"one limit left", false, true, [](UserCardInfo& unit) { unit.limitBreakCount = 3; }},
    {"a special slot in the place", false, true,
     [](UserCardInfo& unit) { unit.specialAbilitySlotStatus = UserCardInfo::kSpecialSlotLocked; }},
    {"a red one", true, false, [](UserCardInfo& unit) { unit.mainElementNumber = 5; }},
    {"its assist slot is open", false, true,
     [](UserCardInfo& unit) { unit.isAssistAbilitySlotChanged = true; }},
    {"it's variable already", true, false, [](UserCardInfo& unit) { unit.isVariableChanged = true; }},
};

UserCardInfo readyUnit()
{
    UserCardInfo unit;
    unit.rarity = 300;
    unit.mainElementNumber = 7;
    unit.limitBreakCount = unit.limitBreakMaxCount = 4;
    return unit;
}

TEST(SlotChange, IsOfferedToUnitsThatCanHaveIt)
{
    for (const Suits& row : kSuits) {
        UserCardInfo unit = readyUnit();
        row.change(unit);
        EXPECT_EQ(SlotChange::kAssist.suits(unit), row.assist) << row.who;
        EXPECT_EQ(SlotChange::kVariable.suits(unit), row.variable) << row.who;
    }
}

SlotChangeNeeds needs(const char* answer)
{
    return SlotChangeNeeds::read(SlotChange::kVariable, JSON::parse(answer)->getRoot());
}

TEST(SlotChange, TellsAllThatIsInItsWay)
{
    const auto enough = needs(R"({"need_cost": 500, "current_user": {"current_money": 500},
        "materials": [{"material_id": 72, "current_material_quantity": 2, "need_material_quantity": 2}]})");
    EXPECT_THAT(enough.obstacles(readyUnit()), ElementsAre());
    EXPECT_EQ(enough.materials[0].item.picture, "item_variable_gold_02.png");

    const auto nothing = needs(R"({"need_cost": 500, "current_user": {"current_money": 499},
        "materials": [{"material_id": 72, "need_material_quantity": 1}]})");
    UserCardInfo unit = readyUnit();
    unit.limitBreakCount = 3;
    EXPECT_THAT(
        nothing.obstacles(unit),
        ElementsAre("最終限界突破をしていません", "必須アイテムが不足しています", "所持金が不足しています"));
}

TEST(SlotChange, TellsWhichElementsASlotTakesIn)
{
    UserCardInfo unit = readyUnit();
    EXPECT_THAT(SlotChange::kVariable.outcome(unit), testing::HasSubstr("\n緑・青・赤・金の\n"));
    unit.mainElementNumber = 8;
    EXPECT_THAT(SlotChange::kVariable.outcome(unit), testing::HasSubstr("\n白・黒・銀の\n"));
}

// --- Levels

/// Three slots; each level costs more than the one before.
const char* const kLevels = R"({
    "levels": [{"inheritance_rate": 2, "cost": 0, "charge": 100}, {"inheritance_rate": 4, "cost": 1, "charge": 200},
               {"inheritance_rate": 7, "cost": 3, "charge": 400}],
    "materials": [[{"material_id": 5, "material_name": "stone", "current_material_quantity": 4,
                    "need_material_quantity": 1}],
                  [{"material_id": 5, "need_material_quantity": 2}], [{"material_id": 5, "need_material_quantity": 3}]],
    "ability_slot_levels": {"slot_1": 1, "slot_2": 0, "slot_4": 2},
    "default_unit_cost": 10, "deck_use_remaining_cost": 3})";

AbilitySlotLvUpData read(const char* json, const UserCardInfo& unit = {})
{
    return AbilitySlotLvUpData::read(JSON::parse(json)->getRoot(), unit);
}

TEST(AbilitySlotLevels, CostWhatAllNewLevelsCostTogether)
{
    AbilitySlotLvUpData data = read(kLevels);
    EXPECT_EQ(data.unitCost(), 11);
    EXPECT_FALSE(data.isChanged());

    data.slots[0].added = 2;
    data.slots[1].added = 1;
    EXPECT_EQ(data.totalGold(), 200 + 400 + 100);
    EXPECT_EQ(data.totalMaterial(), 2 + 3 + 1);
    EXPECT_EQ(data.unitCost(), 14);
    EXPECT_TRUE(data.isMaterialShort());
    EXPECT_FALSE(data.isGoldShort(700));
    EXPECT_TRUE(data.isGoldShort(699));
    EXPECT_FALSE(data.isTeamTooCostly());
    data.slots[2].added = 1;
    EXPECT_TRUE(data.isTeamTooCostly());
    data.costLeftInTeam.reset();
    EXPECT_FALSE(data.isTeamTooCostly()) << "it stands in no team";
    EXPECT_EQ(read(R"({"deck_use_remaining_cost": 0})").costLeftInTeam, 0) << "a team may be full";

    data.reset();
    EXPECT_EQ(data.totalGold(), 0);
}

TEST(AbilitySlotLevels, EndWhereTheServersDo)
{
    AbilitySlotLvUpData data = read(kLevels);
    EXPECT_EQ(data.lastLevel(), 3);
    data.slots[0].added = 2;
    data.slots[1].added = 3;
    EXPECT_FALSE(data.isWhollyRaised());
    data.slots[2].added = 1;
    EXPECT_TRUE(data.isWhollyRaised());

    const AbilitySlotLvUpData nothing = read("{}");
    EXPECT_EQ(nothing.unitCost(), 0);
    EXPECT_EQ(nothing.lastLevel(), 0);
    EXPECT_EQ(read(R"({"ability_slot_levels": {"slot_1": 2147483647}})").totalGold(), 0) << "no such level";
}

TEST(AbilitySlotLevels, KeepTheFourthPlaceForTheSpecialSlot)
{
    UserCardInfo unit;
    const auto placesOf = [&] {
        const AbilitySlotLvUpData data = read(kLevels, unit);
        return std::vector{data.placeOf(0), data.placeOf(1), data.placeOf(2)};
    };
    EXPECT_THAT(placesOf(), ElementsAre(0, 1, 2));
    unit.specialAbilitySlotStatus = UserCardInfo::kSpecialSlotOpen;
    EXPECT_THAT(placesOf(), ElementsAre(0, 1, 3));
    unit.specialAbilitySlotStatus = UserCardInfo::kNoSpecialSlot;
    unit.isAssistAbilitySlotChanged = true;
    EXPECT_THAT(placesOf(), ElementsAre(0, 1, 3));
}

} // namespace
