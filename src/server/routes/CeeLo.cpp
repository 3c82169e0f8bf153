// The gacha's game of dice: three of a kind win a unit, all other throws a ticket.

#include "framework/core/util/Random.h"
#include "server/api/Route.h"
#include "server/routes/Gachas.h"
#include "server/rules/Deeds.h"
#include "server/rules/DrawnUnits.h"
#include "server/rules/Rewards.h"
#include "server/rules/Visits.h"

#include <algorithm>
#include <array>
#include <utility>

namespace server {

namespace {

using Pips = std::array<int, 3>;

/// The best comes first. The game tells what is to come by these numbers, too.
enum class Throw { Triple, FourFiveSix, Pair, Nothing };

struct Prize {
    const char* name;
    int64_t ticket; ///< 0: a unit
    int hostMood;   ///< numbers of the animations before the dice
    int light;
};
constexpr std::array<Prize, 4> kPrizes = {{
    {"ゾロ目：SR以上のユニット", 0, 3, 2},
    {"4・5・6：金のサイコロ券", 5, 3, 1},
    {"2つ そろう：銀のサイコロ券", 4, 2, 1},
    {"そろわない：銅のサイコロ券", 3, 1, 1},
}};

const Prize& prizeFor(Throw dice)
{
    return kPrizes.at(static_cast<size_t>(dice));
}

Throw worthOf(Pips pips)
{
    std::ranges::sort(pips);
    if (pips[0] == pips[2]) return Throw::Triple;
    if (pips == Pips{4, 5, 6}) return Throw::FourFiveSix;
    return pips[0] == pips[1] || pips[1] == pips[2] ? Throw::Pair : Throw::Nothing;
}

/// Of all throws that there are.
double percentOf(Throw wanted)
{
    int all = 0, found = 0;
    for (int a = 1; a <= 6; ++a)
        for (int b = 1; b <= 6; ++b)
            for (int c = 1; c <= 6; ++c, ++all)
                if (worthOf({a, b, c}) == wanted) ++found;
    return 100.0 * found / all;
}

std::vector<const UnitKind*> unitsToWin(const Tables& tables)
{
    std::vector<const UnitKind*> units = gachaUnits(tables, UnitKind::kSSR);
    std::ranges::copy(gachaUnits(tables, UnitKind::kSR), std::back_inserter(units));
    std::ranges::stable_sort(units, {}, &UnitKind::elementNumber);
    return units;
}

Answer details(Call& call)
{
    Array rates, units;
    for (size_t i = 0; i < kPrizes.size(); ++i)
        rates.push_back(Object{{"text", kPrizes.at(i).name}, {"probability", percentOf(Throw(i))}});
    for (const UnitKind* unit : unitsToWin(call.tables))
        units.push_back(Object{{"name", unit->name}, {"element", unit->elementNumber}});
    return Object{{"probabilities", std::move(rates)}, {"contents", std::move(units)}};
}

void giveUnit(Call& call, Object& answer)
{
    const std::vector<const UnitKind*> units = unitsToWin(call.tables);
    if (units.empty()) return;
    const int chosen = gorvanBase::Random::between(0, static_cast<int>(units.size()) - 1);
    answer["user_get_cards"] = giveDrawn(call, {units[static_cast<size_t>(chosen)]}).cards;
    noteDeed(call, Deed::DrawGacha);
}

Answer throwDice(Call& call)
{
    const std::optional<Gacha> gacha = findGacha(call.tables, call.numbers[0]);
    if (!gacha || gacha->listed != "cee_lo") return refuseDraw();
    if (const std::string whyNot = whyNotDrawn(call, *gacha); !whyNot.empty()) return refuseDraw(whyNot);
    if (!payDraw(call, *gacha, call.body.getValue("transaction_id").asInteger())) return refuseOffer();

    Pips pips{};
    for (int& die : pips)
        die = gorvanBase::Random::between(1, 6);
    const Prize& prize = prizeFor(worthOf(pips));
    Object answer = {
        {"pips", Array(pips.begin(), pips.end())}, {"ssd_type1", prize.hostMood}, {"ssd_type2", prize.light}};
    if (prize.ticket == 0) {
        giveUnit(call, answer);
    } else {
        give(call, {ContentType::kExchangeItem, prize.ticket});
        answer["quest_exchange_items"] = Array{Object{{"item_type", prize.ticket}, {"quantity", 1}}};
    }
    answer["current_user"] = currentUser(call);
    return answer;
}

const Routes routes = {
    {"GET", "/ceelos/#/detail", details},
    {"POST", "/ceelos/#/execution", throwDice},
};

} // namespace

} // namespace server
