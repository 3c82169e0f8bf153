#include "gacha/offers/GashaDetailLayer.h"

#include "gacha/offers/GashaTextList.h"
#include "game/core/json/FieldReader.h"
#include "game/core/text/fill.h"

using namespace engine;
using JSON::FieldReader;

namespace {

/// More would push the units out of sight.
constexpr size_t kMostRarities = 4;

void readRarity(JSON::Value json, GashaDetailLayer::RarityProbabilityInfo& rarity)
{
    const FieldReader read(json);
    read("rarity", rarity.rarity);
    read("probability", rarity.probability);
}

void readUnit(JSON::Value json, GashaDetailLayer::UnitProbabilityInfo& unit)
{
    const FieldReader read(json);
    read("name", unit.name);
    read("probability", unit.probability);
    read("element", unit.element);
}

void addUnits(GashaTextList& text, const char* heading, const GashaDetailLayer::Units& units)
{
    text.addUnits(heading, units, [&](const GashaDetailLayer::UnitProbabilityInfo& unit) {
        text.addRow(unit.name, GashaTextList::percentText(unit.probability));
    });
}

} // namespace

void GashaDetailLayer::createGashaDetailData(JSON::Value answer)
{
    if (!answer) return;
    const FieldReader read(answer);
    read("rarity_probability", rarities_, readRarity);
    read("first_time_rarity_bonus", hasFirstTimeBonus_);
    if (std::ranges::find(rarities_, "R", &RarityProbabilityInfo::rarity) == rarities_.end())
        rarities_.push_back({.rarity = "R"});

    const auto readUnits = [&](const char* draw, const char* rarity, Units& units) {
        const FieldReader readDraw(answer.getValue(draw));
        readDraw(rarity, units, readUnit);
    };
    readUnits("unit_probability", "ssr_unit", ssr_);
    readUnits("unit_probability", "sr_unit", sr_);
    readUnits("unit_probability", "r_unit", r_);
    readUnits("ssr_confirm", "ssr_unit", confirmedSsr_);
    readUnits("pickup", "ssr_unit", pickUpSsr_);
    readUnits("eye_catch", "ssr_unit", eyeCatchSsr_);
    readUnits("first_time_sr_ssr", "ssr_unit", firstTimeSsr_);
    readUnits("first_time_sr_ssr", "sr_unit", firstTimeSr_);
}

Ref<GXListView> GashaDetailLayer::createGashaDetailPopup() const
{
    constexpr int kMargin = 20;
    GashaTextList text("gasha_details", {.size = {300, 410}, .width = 280});
    if (!text || rarities_.empty()) return nullptr;

    text.addLiteral("caution_headline", GashaTextList::kBold);
    text.addLiteral("caution_description");
    addRarities(text);
    addAllUnits(text);
    if (hasFirstTimeBonus_) addSpecialDraw(text, "first_sr", firstTimeSsr_, firstTimeSr_);
    if (!confirmedSsr_.empty()) addSpecialDraw(text, "confirm_ssr", confirmedSsr_);
    if (!pickUpSsr_.empty()) addSpecialDraw(text, "pickup_ssr", pickUpSsr_);
    if (!eyeCatchSsr_.empty()) addSpecialDraw(text, "eye_catch_ssr", eyeCatchSsr_);
    return text.build(kMargin);
}

void GashaDetailLayer::addRarities(GashaTextList& text) const
{
    text.addRule();
    text.addLiteral("reality_headline", GashaTextList::kBold);
    if (rarities_.size() > kMostRarities) return;
    for (const RarityProbabilityInfo& rarity : rarities_)
        text.addRarity(rarity.rarity, rarity.probability);
}

/// The many common units are only counted.
void GashaDetailLayer::addAllUnits(GashaTextList& text) const
{
    text.addRule();
    text.addLiteral("unit_headline", GashaTextList::kBold);
    addUnits(text, "SSRユニット", ssr_);
    addUnits(text, "SRユニット", sr_);
    text.addBlank();
    text.addDashes();
    if (r_.empty()) return text.addLiteral("r_unit_not_exist_description");
    text.addLine(fill("Rユニット (%d種)", {r_.size()}));
    text.addLiteral("r_unit_description");
}

void GashaDetailLayer::addSpecialDraw(GashaTextList& text, const std::string& name, const Units& ssr,
                                      const Units& sr)
{
    text.addRule();
    text.addLiteral(name + "_headline", GashaTextList::kBold);
    text.addLiteral(name + "_description");
    addUnits(text, "SSRユニット", ssr);
    addUnits(text, "SRユニット", sr);
}
