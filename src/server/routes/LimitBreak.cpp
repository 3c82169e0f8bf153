// A limit break raises the last level of a unit, and opens its ability or a slot.

#include "server/api/Route.h"
#include "server/rules/Deeds.h"
#include "server/rules/Materials.h"
#include "server/rules/Rewards.h"
#include "server/rules/Visits.h"

namespace server {

namespace {

enum Refused { kNoSuchUnit = 16101, kNothingToBreak, kLevelTooLow, kTooFewStones };

constexpr int kStonesPerBreak = 2, kRingsPerBreak = 1;

Reward priceOfNext(const Unit& unit)
{
    return {ContentType::kStone, UnitKind::kBreakStones.at(unit.limitBreaks), kStonesPerBreak};
}

bool isWhollyBroken(const Unit& unit)
{
    return unit.limitBreaks >= unit.kind->limitBreaks;
}

bool isAtLastLevel(const Unit& unit)
{
    return unit.level() == unit.lastLevel();
}

Unit afterNext(Unit unit)
{
    ++unit.limitBreaks;
    return unit;
}

/// What the next limit break of a unit needs, and what it will make of it.
Answer needs(Call& call)
{
    const std::optional<Unit> unit = loadUnit(call, call.option("master_user_card_id"));
    if (!unit) return fail(kNoSuchUnit, "ユニットが 見つかりません。");
    if (isWhollyBroken(*unit)) return fail(kNothingToBreak, "もう 限界突破 できません。");

    const Reward price = priceOfNext(*unit);
    const ItemKind& stone = *call.tables.item(price.type, price.id);
    const int64_t has = owned(call, price);
    return Object{
        {"materials", Array{Object{{"material_id", price.id},
                                   {"material_name", stone.name},
                                   {"current_material_quantity", has},
                                   {"need_material_quantity", price.quantity},
                                   {"sp_campaign", stone.line.getValue("keys/sp_campaign").asBoolean()},
                                   {"exchangeable", isExchangeable(call, stone)}}}},
        {"can_limit_break", int{isAtLastLevel(*unit) && has >= price.quantity}},
        {"after_master_user_card", describe(afterNext(*unit))},
        {"current_user", currentUser(call)}};
}

Answer breakLimit(Call& call)
{
    const std::optional<Unit> before = loadUnit(call, call.body.getValue("master_user_card_id").asInteger());
    if (!before) return fail(kNoSuchUnit, "ユニットが 見つかりません。");
    if (isWhollyBroken(*before)) return fail(kNothingToBreak, "もう 限界突破 できません。");
    if (!isAtLastLevel(*before)) return fail(kLevelTooLow, "レベルが まだ たりません。");
    const Reward price = priceOfNext(*before);
    if (!take(call, price)) return fail(kTooFewStones, "素材が たりません。");

    Unit after = afterNext(*before);
    saveUnit(call, after);
    noteDeed(call, Deed::BreakLimit);
    give(call, {ContentType::kRing, 0, kRingsPerBreak});
    return Object{{"before_master_user_card", describe(*before)},
                  {"after_master_user_card", describe(after)},
                  {"got_ring_quantity", kRingsPerBreak},
                  {"materials", Array{Object{{"material_id", price.id}}}}};
}

const Routes routes = {
    {"GET", "/composition_limit_breaks", needs},
    {"POST", "/composition_limit_breaks/execute", breakLimit},
};

} // namespace

} // namespace server
