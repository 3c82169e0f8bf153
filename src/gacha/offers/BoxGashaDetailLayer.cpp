#include "gacha/offers/BoxGashaDetailLayer.h"

#include "gacha/offers/GashaTextList.h"
#include "game/core/json/FieldReader.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"

using namespace engine;
using JSON::FieldReader;

namespace {

constexpr Size kSize{300, 410};
constexpr int kMargin = 10;
/// The middle of the screen, seen from an item of the list.
constexpr float kMiddle = 140;

void readRarity(JSON::Value json, BoxGashaDetailLayer::RarityProbabilityInfo& rarity)
{
    const FieldReader read(json);
    read("rarity", rarity.rarity);
    read("probability", rarity.probability);
}

void readBoxUnit(JSON::Value json, BoxGashaDetailLayer::BoxUnitInfo& unit)
{
    const FieldReader read(json);
    read("name", unit.name);
    read("get_count", unit.getCount);
    read("max_count", unit.maxCount);
    read("element", unit.element);
}

void readListedUnit(JSON::Value json, BoxGashaDetailLayer::UnitListInfo& unit)
{
    const FieldReader read(json);
    read("name", unit.name);
    read("element", unit.element);
}

/// As wide as the list.
Ref<Node> wideItem(float height)
{
    const Ref<Node> item = Node::create();
    item->setContentSize({kSize.width, height});
    return item;
}

Ref<Node> pictureItem(const std::string& picture, float height = 0)
{
    const Ref<Sprite> sprite = Sprite::createOrEmpty(picture);
    const Ref<Node> item = wideItem(height > 0 ? height : sprite->contentSize().height);
    put(item, sprite, {kMiddle, 0}, Anchor::kFoot);
    return item;
}

Ref<Node> remainingCountItem(int count)
{
    const Ref<Node> item = pictureItem("gasha_help_remnant_maisu.png", 50);
    put(item, KemoLabelTTF::create(std::to_string(count), {.font = "TT_TelopMin-H", .size = 17}),
        {kMiddle + 30, 15}, Anchor::kFoot);
    return item;
}

} // namespace

void BoxGashaDetailLayer::createGashaDetailData(JSON::Value answer)
{
    const FieldReader read(answer), box(answer.getValue("box_unit")), all(answer.getValue("unit_list"));
    hasData_ = static_cast<bool>(answer);
    read("rarity_probability", rarities_, readRarity);
    read("box_pickup_unit", pickUp_, readBoxUnit);
    box("ssr_unit", box_.ssr, readBoxUnit);
    box("sr_unit", box_.sr, readBoxUnit);
    box("r_unit", box_.r, readBoxUnit);
    all("ssr_unit", all_.ssr, readListedUnit);
    all("sr_unit", all_.sr, readListedUnit);
    all("r_unit", all_.r, readListedUnit);
}

BoxGashaDetailLayer::Popup BoxGashaDetailLayer::createGashaDetailPopup(int remainingCount,
                                                                       const Callback& reset) const
{
    constexpr float kRow = 9, kResetRow = 35;
    constexpr const char* kResetButton = "cmn_btn_box_reset_detail_on.png";
    GashaTextList text("box_gasha_details", {kSize, kSize.width - 2 * kMargin, kRow, kRow, kRow});
    if (!text || !hasData_) return {};

    text.add(pictureItem("gasha_help_box_ticket.png"));
    text.add(remainingCountItem(remainingCount));

    const Ref<Node> resetItem = wideItem(kResetRow);
    const Ref<MenuItemSpriteButton> button = MenuItemSpriteButton::create(kResetButton, reset);
    button->setPosition(kMiddle, 3 + button->contentSize().height / 2);
    const Ref<MenuSpriteButtonKemo> resetMenu = MenuSpriteButtonKemo::create({button});
    resetMenu->setEnabled(false);
    resetItem->addChild(resetMenu);
    text.add(resetItem);

    text.addRule();
    addRates(text);
    text.addRule();
    addBox(text);
    text.addBlank();
    text.add(pictureItem("gasha_help_remnant_targetunit.png", 50));
    text.addBlank();
    addPossibleUnits(text);
    return {text.build(kMargin), resetMenu.get()};
}

void BoxGashaDetailLayer::addRates(GashaTextList& text) const
{
    text.addLiteral("reality_headline", GashaTextList::kBold);
    for (const RarityProbabilityInfo& rarity : rarities_)
        text.addRarity(rarity.rarity, rarity.probability);
}

void BoxGashaDetailLayer::addBox(GashaTextList& text) const
{
    constexpr Colour kGone{153, 153, 153};
    const auto addUnits = [&](const char* heading, const std::vector<BoxUnitInfo>& units) {
        text.addUnits(heading, units, [&](const BoxUnitInfo& unit) {
            const bool isGone = unit.getCount > 0;
            text.addRow(unit.name, isGone ? "排出済" : "未排出", isGone ? kGone : kWhite);
        });
    };
    text.addLiteral("box_list_headline", GashaTextList::kBold);
    addUnits("目玉SSRユニット", pickUp_);
    addUnits("SSRユニット", box_.ssr);
    addUnits("SRユニット", box_.sr);
    addUnits("Rユニット", box_.r);
    text.addDashes();
    text.addBlank();
    text.addLiteral("box_caution_headline", GashaTextList::kBold);
    text.addLiteral("box_caution_description");
}

void BoxGashaDetailLayer::addPossibleUnits(GashaTextList& text) const
{
    const auto addUnits = [&](const char* heading, const std::vector<UnitListInfo>& units) {
        text.addUnits(heading, units, [&](const UnitListInfo& unit) { text.addRow(unit.name); });
    };
    text.addLiteral("list_headline", GashaTextList::kBold);
    addUnits("SSRユニット", all_.ssr);
    addUnits("SRユニット", all_.sr);
    addUnits("Rユニット", all_.r);
    text.addDashes();
    text.addBlank();
    text.addLiteral("list_caution_headline", GashaTextList::kBold);
    text.addLiteral("list_caution_description");
}
