// The slots of a unit, which hold the abilities of others: a potion makes them variable, a book opens one
// more, and stones raise their levels.

#include "server/api/Route.h"
#include "server/rules/Deeds.h"
#include "server/rules/Materials.h"
#include "server/rules/Rewards.h"
#include "server/rules/SlotChanges.h"
#include "server/rules/Teams.h"
#include "server/rules/Visits.h"

#include <algorithm>
#include <charconv>

namespace server {

namespace {

using namespace ContentType;

enum Refused { kNoSuchUnit = 16401, kNotReady, kTooLittle, kLevelTooHigh, kTooCostly };

Answer noSuchUnit()
{
    return fail(kNoSuchUnit, "ユニットが 見つかりません。");
}

// --- Variable slots, and the assist slot

Reward coinsFor(const SlotChange& change)
{
    return {kMoney, 0, change.coins};
}

/// What the change asks for.
template <const SlotChange& change>
Answer needs(Call& call)
{
    const std::optional<Unit> unit = loadUnit(call, call.option("master_user_card_id"));
    if (!unit || !change.suits(*unit)) return noSuchUnit();

    const Reward price = change.material(*unit);
    const int64_t has = owned(call, price);
    const bool canPay = has >= price.quantity && owned(call, coinsFor(change)) >= change.coins;
    return Object{{"materials", Array{Object{{"material_id", price.id},
                                             {"name", call.tables.item(price.type, price.id)->name},
                                             {"filter", unit->kind->element},
                                             {"current_material_quantity", has},
                                             {"need_material_quantity", price.quantity}}}},
                  {"need_cost", change.coins},
                  {change.isPossible, int{canPay && change.fits(*unit)}},
                  {"current_user", currentUser(call)}};
}

template <const SlotChange& change>
Answer make(Call& call)
{
    std::optional<Unit> unit = loadUnit(call, call.body.getValue("master_user_card_id").asInteger());
    if (!unit || !change.suits(*unit)) return noSuchUnit();
    if (!change.fits(*unit)) return fail(kNotReady, "この ユニットには つかえません。");
    const Reward price = change.material(*unit);
    if (!take(call, price) || !take(call, coinsFor(change)))
        return fail(kTooLittle, "アイテムか ゴールドが たりません。");

    (*unit).*change.done = true;
    saveUnit(call, *unit);
    noteDeed(call, change.deed);
    return Object{{"materials", Array{Object{{"material_id", price.id}, {"filter", unit->kind->element}}}},
                  {"current_user", currentUser(call)}};
}

// --- Levels

using UnitRules::kHighestSlotLevel;
using UnitRules::kLastSlot;

constexpr int64_t kCoinsPerLevel = 2000;

/// One for each level.
Reward stonesFor(int levels)
{
    constexpr int64_t kSlotStone = 5;
    return {kStone, kSlotStone, levels};
}

std::string keyOf(int slot)
{
    return "slot_" + std::to_string(slot);
}

/// How much more the unit may cost in the tightest of its teams; nothing when it stands in none.
std::optional<int64_t> costLeft(Call& call, const Unit& unit)
{
    std::optional<int64_t> least;
    for (const Team& team : loadTeams(call)) {
        if (std::ranges::find(team.members, unit.id, &Member::unit) == team.members.end()) continue;
        const int64_t left = std::max<int64_t>(call.player.maxTeamCost() - costOf(call, team), 0);
        least = std::min(least.value_or(left), left);
    }
    return least;
}

Answer slotLevels(Call& call)
{
    const std::optional<Unit> unit = loadUnit(call, call.numbers[0]);
    if (!unit) return noSuchUnit();

    const Reward stone = stonesFor(1);
    const ItemKind& kind = *call.tables.item(stone.type, stone.id);
    const Object material = {{"material_id", stone.id},
                             {"material_name", kind.name},
                             {"current_material_quantity", owned(call, stone)},
                             {"need_material_quantity", stone.quantity},
                             {"exchangeable", isExchangeable(call, kind)}};
    Array levels, materials;
    for (int level = 1; level <= kHighestSlotLevel; ++level) {
        levels.push_back(Object{{"inheritance_rate", UnitRules::inheritanceRate(level)},
                                {"cost", UnitRules::slotCost(level)},
                                {"charge", kCoinsPerLevel}});
        materials.push_back(Array{material});
    }
    Object open;
    for (int slot = 1; slot <= kLastSlot; ++slot)
        if (unit->isSlotOpen(slot)) open[keyOf(slot)] = unit->slotLevels[slot];

    Object answer = {{"levels", std::move(levels)},
                     {"materials", std::move(materials)},
                     {"ability_slot_levels", std::move(open)},
                     {"default_unit_cost", unit->kind->cost},
                     {"current_user", currentUser(call)}};
    if (const std::optional<int64_t> left = costLeft(call, *unit)) answer["deck_use_remaining_cost"] = *left;
    return answer;
}

/// The game sends the number as a text. Nothing when it's none.
std::optional<int> levelsMore(Call& call, int slot)
{
    const std::string text = call.body.getValue(keyOf(slot)).asString("0");
    int levels = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), levels);
    if (error != std::errc() || end != text.data() + text.size() || levels < 0) return std::nullopt;
    return std::min(levels, kHighestSlotLevel + 1);
}

Answer raiseSlots(Call& call)
{
    std::optional<Unit> unit = loadUnit(call, call.numbers[0]);
    if (!unit) return noSuchUnit();

    const int costBefore = unit->cost();
    const std::optional<int64_t> left = costLeft(call, *unit);
    int all = 0;
    for (int slot = 1; slot <= kLastSlot; ++slot) {
        const std::optional<int> levels = levelsMore(call, slot);
        if (!levels || (*levels > 0 && !unit->isSlotOpen(slot))) return badRequest();
        unit->slotLevels[slot] += *levels;
        all += *levels;
        if (unit->slotLevels[slot] > kHighestSlotLevel)
            return fail(kLevelTooHigh, "スロットの レベルは もう 最大です。");
    }
    if (all == 0) return badRequest();
    const int dearer = unit->cost() - costBefore;
    if (left && dearer > 0 && dearer > *left) return fail(kTooCostly, "チームの コストが 上限を こえます。");

    if (!take(call, stonesFor(all)) || !take(call, {kMoney, 0, kCoinsPerLevel * all}))
        return fail(kTooLittle, "アイテムか ゴールドが たりません。");
    saveUnit(call, *unit);
    noteDeed(call, Deed::RaiseSlot, all);
    return Object{{"current_user", currentUser(call)}};
}

const Routes routes = {
    {"GET", "/variable_ability_slots", needs<kVariableSlots>},
    {"POST", "/variable_ability_slots/execute", make<kVariableSlots>},
    {"GET", "/assist_ability_slots", needs<kAssistSlot>},
    {"POST", "/assist_ability_slots/execute", make<kAssistSlot>},
    {"GET", "/user_cards/#/ability_slots", slotLevels},
    {"PUT", "/user_cards/#/ability_slots/enhanced", raiseSlots},
};

} // namespace

} // namespace server
