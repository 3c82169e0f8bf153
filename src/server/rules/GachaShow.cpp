/*
 * Turns drawn units into the lists of animations and pictures that the game plays. describeShow()
 * chooses them from the table "gacha_show" by rarity and by the number of units, partly at random,
 * so two calls for the same units can differ. "effects" and "texture_change_images" run side by
 * side: entry i of one belongs to entry i of the other. describeRise() does the simpler job for
 * ranks, without chance.
 */
#include "server/rules/GachaShow.h"

#include "framework/core/util/Random.h"

#include <algorithm>
#include <string>

namespace server {

namespace {

const char* rarityOf(const UnitKind& unit)
{
    return UnitKind::kRarities.at(unit.rarity);
}

/// One of the ways to show a unit of that rarity.
Array waysOf(ValueMediator ways)
{
    const auto count = static_cast<int>(ways.getLength());
    // Without this an empty list would ask for a number between 0 and -1.
    if (count == 0) return {};
    const int chosen = gorvanBase::Random::between(0, count - 1);
    return copyOf(ways.getValue(chosen)).getArray();
}

/// In the places of "gasha_dummy_filenames": the ground, and the shadow that the rarest send ahead.
Array picturesOf(const UnitKind& unit)
{
    std::string ground = rarityOf(unit);
    // Setting this bit makes capital ASCII letters small, so "SSR" gives "unit_bg_ssr.png".
    std::ranges::transform(ground, ground.begin(), [](char c) { return static_cast<char>(c | 0x20); });
    Array pictures = {"unit_bg_" + ground + ".png"};
    if (unit.rarity == UnitKind::kSSR)
        pictures.push_back("gasha_shadow_" + std::to_string(unit.number) + ".png");
    return pictures;
}

/// All units together.
std::string sheetFor(ValueMediator show, size_t units)
{
    constexpr int kFewest = 2;
    // The list begins with the sheet for two units, so ten units read entry 8. A single unit must
    // not come here.
    return show.getValue("sheets").getValue(static_cast<int>(units) - kFewest).asString();
}

} // namespace

Object describeShow(const Tables& tables, const std::vector<const UnitKind*>& units, ShowOrder order)
{
    const ValueMediator show = tables.get("gacha_show");
    Array ids, effects, pictures;
    for (const UnitKind* unit : units)
        ids.push_back(unit->number);
    // Has to stand before the search for the rarest, whose result is dereferenced.
    if (units.empty()) return {};

    // The beginning promises the rarest of them.
    const UnitKind& rarest = **std::ranges::max_element(units, {}, &UnitKind::rarity);
    const std::string beginning = show.getValue("beginnings").getMember(rarityOf(rarest)).asString();
    const bool isOne = units.size() == 1;
    // A single unit is shown by itself in either order, and gets no sheet.
    if (order == ShowOrder::OneByOne || isOne) {
        for (const UnitKind* unit : units) {
            Array animations = waysOf(show.getValue("units").getMember(rarityOf(*unit)));
            // Only the first unit's animations start with the beginning, as nothing is in
            // "effects" before it.
            if (effects.empty()) animations.insert(animations.begin(), beginning);
            effects.push_back(std::move(animations));
            pictures.push_back(picturesOf(*unit));
        }
    }
    // Three units one by one make four entries, the last with the sheet; together they make one.
    if (!isOne) {
        Array together = {sheetFor(show, units.size())};
        // One by one, the beginning has been played with the first unit already.
        if (order == ShowOrder::Together)
            together.insert(together.begin(),
                            {beginning, show.getValue("shower").getMember(rarityOf(rarest)).asString()});
        effects.push_back(std::move(together));
        // The sheet changes no pictures, but needs its empty place to keep both lists equally
        // long.
        pictures.push_back(Array());
    }
    return {{"get_card_ids", std::move(ids)},
            {"effects", std::move(effects)},
            {"texture_change_images", std::move(pictures)}};
}

Array describeRise(const Tables& tables, int ranks)
{
    const ValueMediator steps = tables.get("gacha_show").getValue("rank_ups");
    Array effects;
    // Ends with the shorter of the two: with more ranks than the table has steps, the rest goes
    // unshown. No ranks give an empty list.
    for (int step = 0; step < ranks && step < static_cast<int>(steps.getLength()); ++step)
        effects.push_back(Array{steps.getValue(step).asString()});
    return effects;
}

} // namespace server
