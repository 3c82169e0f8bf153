#include "units/fusion/UnitCompConfirmLayer.h"

#include "engine/action/actions.h"
#include "game/core/text/fill.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"
#include "game/ui/sprite/ColorBlendSpriteKemo.h"
#include "units/sprite/UnitCoinMenu.h"
#include "units/sprite/UnitSpriteCreater.h"

using namespace engine;

namespace {

constexpr const char* kEmptyPlace = "zyn_piece_blank.png";
constexpr Point kBasePlace{40, 350}, kExecutePlace{160, 113}, kLimitBreakPlace{236, 331};
constexpr float kValuesRight = 312;
constexpr FontDefinition kValue{.size = 13};

Ref<MenuItemSpriteButton> makeCoinButton(const Ref<Node>& coin, const Callback& tapped)
{
    Ref<MenuItemSpriteButton> button = MenuItemSpriteButton::create(coin, tapped);
    button->setAnimKind(MenuItemSpriteButton::AnimKind::WhiteFlash);
    return button;
}

/// It calls for a unit.
Ref<Node> makePulsingPlace()
{
    constexpr float kSeconds = 1;
    Ref<ColorBlendSpriteKemo> place = ColorBlendSpriteKemo::create(kEmptyPlace);
    const auto blend = [place = place.get()](float from, float to) {
        return call(bind(place, [=] { place->setBlendColorAnim({kWhite, from}, {kWhite, to}, kSeconds); }));
    };
    place->run(forever(sequence({blend(0, 0.3f), delay(kSeconds), blend(0.3f, 0), delay(kSeconds)})));
    return place;
}

Ref<Node> makeCoin(UnitSpriteCreater creater)
{
    creater.setSpecialAbilitySlotLabel(creater.cardInfo.specialAbilitySlotStatus);
    return creater.getThumbnail();
}

Ref<Node> makeBaseCoin(const UserCardInfo& unit)
{
    UnitSpriteCreater creater(unit);
    creater.displayFlags =
        UnitSpriteCreater::kRank | UnitSpriteCreater::kRarityFrame | UnitSpriteCreater::kBlendableParam;
    return makeCoin(creater);
}

bool needsLimitButton(const UserCardInfo& unit)
{
    return unit.level >= unit.maxLevel && unit.limitBreakCount < unit.limitBreakMaxCount;
}

} // namespace

UnitCompConfirmLayer::UnitCompConfirmLayer(const Fusion& fusion, const Buttons& buttons)
{
    put(this, "unit_base_enhance_0001.png", {160, 273});
    showMasterCard(fusion, buttons);
    showSlaveCard(fusion, buttons.material);
    showButton(fusion, buttons.execute);
    showCost(fusion);
}

void UnitCompConfirmLayer::showMasterCard(const Fusion& fusion, const Buttons& buttons)
{
    const UserCardInfo& base = fusion.base;
    const bool isChosen = base.userCardId != 0;
    if (isChosen) {
        const Fusion::Forecast forecast = fusion.forecast();
        put(this, KemoLabelTTF::create(base.name, kValue), {84, 381}, Anchor::kLeft)->shortenWidth(225);
        Ref<Sprite> numbers = UnitSpriteCreater(base).getMultiParamsLabelForCompConfirm(
            forecast.levels, forecast.commandSkillLevels);
        numbers->setPosition(112, 332);
        addChild(numbers, 2);
        if (needsLimitButton(base)) {
            const Ref<MenuItemSpriteButton> limitBreak =
                MenuItemSpriteButton::create("cmn_btn_limitbreak_232x70.png", buttons.limitBreak);
            limitBreak->setPosition(kLimitBreakPlace);
            addChild(MenuSpriteButtonKemo::create({limitBreak}), 1);
        } else {
            showExpParts(base, forecast.exp);
        }
    }
    const Ref<MenuItemSpriteButton> coin =
        makeCoinButton(isChosen ? makeBaseCoin(base) : makePulsingPlace(), buttons.base);
    coin->setPosition(kBasePlace);
    const Ref<UnitCoinMenu> menu = UnitCoinMenu::create({coin});
    if (isChosen) menu->setUnitLongTouchCallback(buttons.baseHeld);
    addChild(menu);
}

void UnitCompConfirmLayer::showExpParts(const UserCardInfo& base, int32_t gain)
{
    constexpr Colour kRest{166, 166, 166}, kGain{255, 153, 0};
    constexpr Point kGauge{161, 333};
    constexpr float kGaugeWidth = 150;
    constexpr int kPaleOpacity = 128;

    const bool isGrowing = base.level < base.maxLevel;
    const Node* next = put(
        this, KemoLabelTTF::create(isGrowing ? std::to_string(base.levelUpNeedExp - base.exp) : "--", kValue),
        {kValuesRight, 345}, Anchor::kRight);
    put(this, KemoLabelTTF::create("あと", {.size = 12, .colour = kRest}),
        {kValuesRight - next->contentSize().width - 10, 345}, Anchor::kRight);
    put(this,
        KemoLabelTTF::create(gain > 0 ? fill("+ %d", {gain}) : std::to_string(gain),
                             {.size = 13, .colour = gain > 0 ? kGain : kWhite}),
        {kValuesRight, 320}, Anchor::kRight);

    put(this, "unit_base_enhance_exp.png", {236, 331}, Anchor::kCentre, 2);
    const auto addGauge = [&](const char* picture, int64_t exp) {
        Sprite* gauge = put(this, picture, kGauge, Anchor::kLeft, 2);
        gauge->setScaleX(getGaugeRatio(exp, base.currentLevelStartExp, base.levelUpNeedExp) / 100 *
                         kGaugeWidth / gauge->contentSize().width);
        return gauge;
    };
    if (gain >= 0)
        addGauge("unit_gauge_enhance_0002.png", int64_t{base.exp} + gain)->setOpacity(kPaleOpacity);
    addGauge("unit_gauge_enhance.png", base.exp);
}

void UnitCompConfirmLayer::showSlaveCard(const Fusion& fusion, const Callback& tapped)
{
    constexpr size_t kColumns = 5;
    constexpr Point kFirst{34, 232}, kStep{62, -60};
    constexpr float kScale = 0.88f;

    const Ref<MenuSpriteButtonKemo> menu = MenuSpriteButtonKemo::create();
    for (size_t i = 0; i < Fusion::kMostMaterials; ++i) {
        Ref<Node> coin = ColorBlendSpriteKemo::create(kEmptyPlace);
        if (i < fusion.materials.size()) coin = makeCoin(UnitSpriteCreater(fusion.materials[i]));
        const Ref<MenuItemSpriteButton> button = makeCoinButton(coin, tapped);
        button->setScale(kScale);
        put(menu, button,
            {kFirst.x + kStep.x * static_cast<float>(i % kColumns),
             kFirst.y + kStep.y * static_cast<float>(i / kColumns)});
    }
    addChild(menu, 1);
}

void UnitCompConfirmLayer::showButton(const Fusion& fusion, const Callback& tapped)
{
    if (!fusion.validateExecute()) {
        put(this, "unit_btn_enhance_off.png", kExecutePlace);
        return;
    }
    const Ref<MenuItemSpriteButton> execute = MenuItemSpriteButton::create("unit_btn_enhance_on.png", tapped);
    execute->setPosition(kExecutePlace);
    addChild(MenuSpriteButtonKemo::create({execute}), 1);
}

void UnitCompConfirmLayer::showCost(const Fusion& fusion)
{
    constexpr Colour kTooMuch{255, 0, 0};
    put(this, "cmn_box_money.png", {320, 117}, Anchor::kRight);
    if (fusion.materials.empty()) return;
    put(this,
        KemoLabelTTF::create(
            std::to_string(fusion.unitTotalCost()),
            {.size = 12, .colour = fusion.money < fusion.unitTotalCost() ? kTooMuch : kWhite}),
        {315, 114}, Anchor::kRight, 2);
}
