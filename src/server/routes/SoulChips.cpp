// Soul chips are bought back with coins: one of a unit's, or all that several units have spent.

#include "server/api/Route.h"
#include "server/rules/Rewards.h"

#include <algorithm>

namespace server {

namespace {

using UnitRules::kMoneyPerLifePoint;

enum RefusalCode { kFullAlready = 13001, kTooLittleMoney = 13002, kUnitHasChanged = 13003 };

/// Nothing when the player has paid the price that they were shown.
std::optional<Answer> pay(Call& call, int64_t price)
{
    if (call.body.getValue("total_recover_life_point_money").asInteger() != price)
        return fail(kUnitHasChanged, "ユニットの じょうたいが かわりました。");
    if (!take(call, {ContentType::kMoney, 0, price})) return fail(kTooLittleMoney, "ゴールドが たりません。");
    return std::nullopt;
}

Answer recoverOne(Call& call)
{
    std::optional<Unit> unit = loadUnit(call, call.numbers[0]);
    if (!unit) return fail(kUnitHasChanged, "そのユニットは もう いません。");
    if (unit->spentLifePoints == 0) return fail(kFullAlready, "魂チップは へっていません。");
    if (const auto refusal = pay(call, kMoneyPerLifePoint)) return *refusal;
    --unit->spentLifePoints;
    saveUnit(call, *unit);
    return Object{{"recovery_result", Object{{"current_life_point", unit->lifePoints()},
                                             {"recover_life_point_money", kMoneyPerLifePoint},
                                             {"current_money", call.player.money}}}};
}

Answer recoverAll(Call& call)
{
    std::vector<Unit> units;
    int64_t price = 0;
    for (const ValueMediator id : call.body.getValue("user_card_ids")) {
        const std::optional<Unit> unit = loadUnit(call, id.asInteger());
        if (!unit || std::ranges::count(units, unit->id, &Unit::id) > 0)
            return fail(kUnitHasChanged, "そのユニットは もう いません。");
        price += unit->spentLifePoints * kMoneyPerLifePoint;
        units.push_back(*unit);
    }
    if (price == 0) return fail(kFullAlready, "魂チップは へっていません。");
    if (const auto refusal = pay(call, price)) return *refusal;

    Array recovered;
    for (Unit& unit : units) {
        unit.spentLifePoints = 0;
        saveUnit(call, unit);
        recovered.push_back(Object{{"user_card_id", unit.id}, {"current_life_point", unit.lifePoints()}});
    }
    return Object{{"recovery_result", Object{{"current_life_point_info", std::move(recovered)},
                                             {"current_money", call.player.money}}}};
}

const Routes routes = {
    {"PUT", "/user_cards/#/recover_life_point", recoverOne},
    {"PUT", "/user_cards/full_recover_life_point", recoverAll},
};

} // namespace

} // namespace server
