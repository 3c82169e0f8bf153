/*
 * Describes two changes to a unit's slots as data: which flag records them, which units they suit,
 * and what they cost. fits() applies the same test to both through their pointers.
 */
#include "server/rules/SlotChanges.h"

namespace server {

namespace {

constexpr int kGold = 7, kSilver = 8; // elements
constexpr int64_t kOnlyBook = 11;

bool isRare(const Unit& unit)
{
    return unit.kind->rarity >= UnitKind::kSR && !unit.kind->isFood && !unit.kind->onlySupport;
}

} // namespace

// The extern declaration in the header makes this visible to other files; constexpr alone would
// keep it in this one.
constexpr SlotChange kVariableSlots = {
    .done = &Unit::hasVariableSlots,
    .suits =
        [](const Unit& unit) {
            return isRare(unit) && (unit.kind->elementNumber == kGold || unit.kind->elementNumber == kSilver);
        },
    .material =
        [](const Unit& unit) {
            // Element 7 needs potion 71, element 8 potion 81.
            return Reward{ContentType::kPotion, unit.kind->elementNumber * 10 + 1};
        },
    .coins = 5000,
    .isPossible = "can_ability_slot_variable",
    .deed = Deed::MakeSlotsVariable,
};
constexpr SlotChange kAssistSlot = {
    .done = &Unit::hasAssistSlot,
    .suits = [](const Unit& unit) { return isRare(unit) && !unit.kind->hasSpecialSlot; },
    .material =
        [](const Unit&) {
            return Reward{ContentType::kBook, kOnlyBook};
        },
    .coins = 10000,
    .isPossible = "can_ability_slot_assist_nize",
    .deed = Deed::OpenAssistSlot,
};

bool SlotChange::fits(const Unit& unit) const
{
    // `done` points to a member of Unit, so a change already made to this unit rules it out.
    return suits(unit) && unit.limitBreaks >= unit.kind->limitBreaks && !(unit.*done);
}

} // namespace server
