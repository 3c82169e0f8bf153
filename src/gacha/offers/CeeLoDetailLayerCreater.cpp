#include "gacha/offers/CeeLoDetailLayerCreater.h"

#include "gacha/offers/GashaTextList.h"
#include "game/core/json/FieldReader.h"
#include "game/core/text/fill.h"

using namespace engine;
using JSON::FieldReader;

void CeeLoDetailLayerCreater::setDetailData(JSON::Value answer)
{
    const FieldReader read(answer);
    read("probabilities", probabilities_, [](JSON::Value json, Probability& probability) {
        const FieldReader read(json);
        read("text", probability.text);
        read("probability", probability.probability);
    });
    read("contents", units_, [](JSON::Value json, Unit& unit) {
        const FieldReader read(json);
        read("name", unit.name);
        read("element", unit.element);
    });
}

Ref<GXListView> CeeLoDetailLayerCreater::createLayer() const
{
    constexpr int kMargin = 5;
    GashaTextList text(
        "cee_lo_details",
        {.size = kSize, .width = kSize.width - 2 * kMargin, .row = 12, .blank = 9, .besideRule = 5});
    text.addLiteral("top_desc_title");
    text.addBlank();
    text.addText(fill(text.literal("top_desc_text"), {maxTime_, maxTime_, maxTime_}));

    text.addRule();
    text.addLiteral("probability_desc_title");
    for (const Probability& probability : probabilities_) {
        text.addBlank();
        text.addRow(probability.text, GashaTextList::percentText(probability.probability));
    }

    text.addRule();
    text.addLiteral("units_desc_title");
    text.addBlank();
    text.addText(fill(text.literal("units_desc_text"), {units_.size()}));
    text.addByElement(units_, [&](const Unit& unit) { text.addRow(unit.name); });
    return text.build(kMargin);
}
