/*
 * Reads what a unit's slots can rise to and works out what the chosen levels bring and take.
 * `levels` is indexed by the level itself, and lookups by level go through `at`. The totals aren't
 * stored but worked out from each slot's `added` at every call, so they follow a change at once.
 */
#include "units/slots/AbilitySlotLvUpData.h"

#include "game/core/text/fill.h"
#include "units/sprite/UnitSkillIconCreater.h"

#include <algorithm>

namespace {

using Data = AbilitySlotLvUpData;

/// Of the things that a level lists the last one counts.
JSON::Value lastOf(JSON::Value materials)
{
    // For an empty list `count - 1` would wrap round to a huge index.
    const size_t count = materials.getLength();
    return count > 0 ? materials.getValue(count - 1) : JSON::Value();
}

LimitBreakerInfo readStone(JSON::Value json)
{
    LimitBreakerInfo stone;
    stone.limitBreakerId = JSON::getInteger32(json, "material_id");
    stone.name = JSON::getString(json, "material_name");
    stone.quantity = JSON::getInteger32(json, "current_material_quantity");
    stone.exchangeable = JSON::getBool(json, "exchangeable");
    return stone;
}

std::vector<Data::EachLevelInfo> readLevels(JSON::Value json)
{
    // The empty entry for level 0 makes index and level agree. It also shifts the materials: level
    // 3 is read while `levels` has 3 entries, and takes list 2.
    std::vector<Data::EachLevelInfo> levels(1);
    const JSON::Value materials = json.getValue("materials");
    for (JSON::Value level : json.getValue("levels")) {
        const JSON::Value material = lastOf(materials.getValue(levels.size() - 1));
        levels.push_back({.inheritanceRate = JSON::getInteger32(level, "inheritance_rate"),
                          .cost = JSON::getInteger32(level, "cost"),
                          .charge = JSON::getInteger32(level, "charge"),
                          .material = JSON::getInteger32(material, "need_material_quantity")});
    }
    return levels;
}

// Adds up each level that is passed, without the present one: from level 2 with 3 added, levels 3,
// 4 and 5.
template <class Part>
int32_t sumOverNewLevels(const Data& data, Part part)
{
    int32_t sum = 0;
    for (const Data::Slot& slot : data.slots)
        for (int step = 1; step <= slot.added; ++step)
            sum += data.at(slot.level + step).*part;
    return sum;
}

// A cost isn't summed over levels; the level reached replaces the one before. `added` is a switch:
// 0 counts the present levels, 1 the chosen ones.
int32_t costOfSlots(const Data& data, int32_t added)
{
    int32_t cost = 0;
    for (const Data::Slot& slot : data.slots)
        cost += data.at(slot.level + added * slot.added).cost;
    return cost;
}

} // namespace

AbilitySlotLvUpData AbilitySlotLvUpData::read(JSON::Value json, const UserCardInfo& unit)
{
    AbilitySlotLvUpData data;
    data.unit = unit;
    data.levels = readLevels(json);
    // Name and stock come from the first level's material and stand for all levels.
    data.material = readStone(lastOf(json.getValue("materials").getValue(0)));
    // Slots that aren't in the answer are skipped, so `slots` has no gaps.
    for (int slot = 1; slot <= sMaxAbilitySlotAmount; ++slot)
        if (JSON::Value level = json.getValue(fill("ability_slot_levels/slot_%d", {slot})))
            data.slots.push_back({.level = JSON::getInteger32(level)});
    data.defaultUnitCost = JSON::getInteger32(json, "default_unit_cost");
    // Missing or negative means no limit. A 0 is kept, and then any added cost is too much.
    if (const JSON::Value left = json.getValue("deck_use_remaining_cost");
        left && JSON::getInteger32(left) >= 0)
        data.costLeftInTeam = JSON::getInteger32(left);
    return data;
}

int AbilitySlotLvUpData::placeOf(size_t slot) const
{
    // With three slots, slot 2 then moves to the last place, while 0 and 1 stay.
    const bool hasLastSlot =
        unit.specialAbilitySlotStatus == UserCardInfo::kSpecialSlotOpen || unit.isAssistAbilitySlotChanged;
    return hasLastSlot && slot + 1 == slots.size() ? sMaxAbilitySlotAmount - 1 : static_cast<int>(slot);
}

int AbilitySlotLvUpData::lastLevel() const
{
    return std::min(kHighestLevel, static_cast<int>(levels.size()) - 1);
}

AbilitySlotLvUpData::EachLevelInfo AbilitySlotLvUpData::at(int level) const
{
    // A level outside the table gives an empty entry, so callers needn't check.
    return level >= 0 && level < std::ssize(levels) ? levels[static_cast<size_t>(level)] : EachLevelInfo();
}

bool AbilitySlotLvUpData::isChanged() const
{
    return std::ranges::any_of(slots, [](const Slot& slot) { return slot.added > 0; });
}

bool AbilitySlotLvUpData::isWhollyRaised() const
{
    // Counts the chosen levels as reached, and is true without slots.
    return std::ranges::all_of(slots, [this](const Slot& slot) { return slot.target() >= lastLevel(); });
}

void AbilitySlotLvUpData::reset()
{
    for (Slot& slot : slots)
        slot.added = 0;
}

int32_t AbilitySlotLvUpData::unitCost() const
{
    return defaultUnitCost + costOfSlots(*this, 1);
}

int32_t AbilitySlotLvUpData::addedCost() const
{
    return costOfSlots(*this, 1) - costOfSlots(*this, 0);
}

int32_t AbilitySlotLvUpData::totalGold() const
{
    return sumOverNewLevels(*this, &EachLevelInfo::charge);
}

int32_t AbilitySlotLvUpData::totalMaterial() const
{
    return sumOverNewLevels(*this, &EachLevelInfo::material);
}

bool AbilitySlotLvUpData::isTeamTooCostly() const
{
    // With 3 left, adding 3 is fine and 4 is too much.
    return costLeftInTeam && addedCost() > 0 && addedCost() > *costLeftInTeam;
}
