// What players can know before a draw: how likely each unit is, and what their box still holds.

#include "server/api/Route.h"
#include "server/routes/Gachas.h"
#include "server/rules/GachaBox.h"

#include <algorithm>
#include <array>
#include <map>

namespace server {

namespace {

constexpr int kNothingTaken = 11006, kHasNoBox = 11007;

constexpr std::array<const char*, UnitKind::kRarities.size()> kLists = {"", "n_unit", "r_unit", "sr_unit",
                                                                        "ssr_unit"};

struct Entry {
    const UnitKind* unit;
    Object more; ///< beside its name and element
};

Array describe(std::vector<Entry> entries)
{
    // The game writes a heading wherever the element changes.
    std::ranges::stable_sort(entries, {}, [](const Entry& entry) { return entry.unit->elementNumber; });
    Array units;
    for (Entry& entry : entries) {
        entry.more["name"] = entry.unit->name;
        entry.more["element"] = entry.unit->elementNumber;
        units.push_back(std::move(entry.more));
    }
    return units;
}

/// A list for each rarity: "ssr_unit" and so on.
Object byRarity(const std::vector<Entry>& entries)
{
    std::map<int, std::vector<Entry>> groups;
    for (const Entry& entry : entries)
        groups[entry.unit->rarity].push_back(entry);
    Object lists;
    for (auto& [rarity, units] : groups)
        lists[kLists.at(rarity)] = describe(std::move(units));
    return lists;
}

Array describeRarities(const Chances& chances)
{
    std::map<int, double, std::greater<>> percents;
    for (const Chances::Chance& chance : chances.all())
        percents[chance.unit->rarity] += chances.percentOf(chance);
    Array rarities;
    for (const auto& [rarity, percent] : percents)
        rarities.push_back(Object{{"rarity", UnitKind::kRarities.at(rarity)}, {"probability", percent}});
    return rarities;
}

Object describeUnits(const Chances& chances)
{
    std::vector<Entry> entries;
    for (const Chances::Chance& chance : chances.all())
        entries.push_back({chance.unit, {{"probability", chances.percentOf(chance)}}});
    return byRarity(entries);
}

/// What the player's next draw is made by. The last of ten units has chances of its own.
Answer rates(Call& call)
{
    const std::optional<Gacha> gacha = findGacha(call.tables, call.numbers[0]);
    if (!gacha) return refuseDraw();
    const Chances chances = chancesOf(call, *gacha);
    Object answer = {{"rarity_probability", describeRarities(chances)},
                     {"unit_probability", describeUnits(chances)}};
    const Chances ofLast = chancesOf(call, *gacha, gacha->units - 1);
    switch (promiseOf(call, *gacha)) {
    case Promise::PickUp: answer["pickup"] = describeUnits(ofLast); break;
    case Promise::SSR: answer["ssr_confirm"] = describeUnits(ofLast); break;
    case Promise::Favourite: answer["eye_catch"] = describeUnits(ofLast); break;
    case Promise::None:
        if (ofLast.all().size() == chances.all().size()) break;
        answer["first_time_rarity_bonus"] = true;
        answer["first_time_sr_ssr"] = describeUnits(ofLast);
    }
    return answer;
}

// --- The box

std::optional<Gacha> findBoxGacha(Call& call)
{
    std::optional<Gacha> gacha = findGacha(call.tables, call.numbers[0]);
    if (gacha && !gacha->isFromBox) gacha.reset();
    return gacha;
}

/// Each unit as often as it is in the box; the rarest are what players hope for.
Answer boxDetails(Call& call)
{
    const std::optional<Gacha> gacha = findBoxGacha(call);
    if (!gacha) return refuseDraw();
    std::vector<Entry> rarest, others, possible;
    for (const GachaBox::Entry& entry : loadBox(call).entries)
        for (int64_t i = 0; i < entry.all; ++i)
            (entry.unit->rarity == UnitKind::kSSR ? rarest : others)
                .push_back({entry.unit, {{"get_count", int{i < entry.taken}}, {"max_count", 1}}});
    for (const int rarity : {UnitKind::kR, UnitKind::kSR, UnitKind::kSSR})
        for (const UnitKind* unit : gachaUnits(call.tables, rarity))
            possible.push_back({unit, {}});
    return Object{{"rarity_probability", describeRarities(chancesOf(call, *gacha))},
                  {"box_pickup_unit", describe(std::move(rarest))},
                  {"box_unit", byRarity(others)},
                  {"unit_list", byRarity(possible)}};
}

/// Only a box that has been drawn from is filled anew, so nobody leafs through the boxes.
Answer resetBox(Call& call)
{
    if (!findBoxGacha(call)) return fail(kHasNoBox, "BOXが ありません。");
    const GachaBox box = loadBox(call);
    if (box.left() == box.size()) return fail(kNothingTaken, "まだ引いていないBOXは リセットできません。");
    refillBox(call);
    return Object{{"gasha_box_count", loadBox(call).left()}};
}

const Routes routes = {
    {"GET", "/gashas/#/draw_probability", rates},
    {"GET", "/gashas/#/user_gasha_box", boxDetails},
    {"PUT", "/gashas/#/gasha_box_reset", resetBox},
};

} // namespace

} // namespace server
