#include "units/limitbreak/UnitLimitSimpleMenuLayer.h"

#include "engine/director/view.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"
#include "units/sprite/UnitLooks.h"
#include "units/sprite/UnitSpriteCreater.h"

#include <algorithm>
#include <cmath>

using namespace engine;

namespace {

constexpr int kFrameZ = 0, kItemFrameZ = 2, kCoinZ = 3, kTextZ = 4, kMenuZ = 5;

} // namespace

Ref<UnitLimitSimpleMenuLayer> UnitLimitSimpleMenuLayer::create(const UserCardInfo& unit,
                                                               const LimitBreakNeeds& needs, float tailX,
                                                               const Actions& actions)
{
    const Ref<UnitLimitSimpleMenuLayer> balloon = make<UnitLimitSimpleMenuLayer>();
    balloon->showMessage(unit, needs);
    balloon->showMaterials(needs, actions);
    const float lower = balloon->messageHeight_;

    UnitSpriteCreater coin(unit);
    coin.pointingType = UnitSpriteCreater::kLevelOfMax;
    coin.setSpecialAbilitySlotLabel(unit.specialAbilitySlotStatus);
    put(balloon.get(), coin.getThumbnail(), View::kCentre + Point{-117, 101 - lower}, Anchor::kCentre,
        kCoinZ);
    const Ref<MenuSpriteButtonKemo> menu = MenuSpriteButtonKemo::create();
    put(menu, MenuItemSpriteButton::create("unit_btn_show_detail.png", actions.showDetail),
        View::kCentre + Point{0, 31 - lower});
    balloon->addChild(menu, kMenuZ);
    balloon->createFrame(tailX);
    return balloon;
}

void UnitLimitSimpleMenuLayer::showMessage(const UserCardInfo& unit, const LimitBreakNeeds& needs)
{
    std::string text;
    if (unit.level != unit.maxLevel) text = "ユニットレベルがMAXではありません";
    if (!std::ranges::all_of(needs.materials, &GrowthMaterial::isEnough))
        text += std::string(text.empty() ? "" : "\n") + "必須アイテムが不足しています";
    const bool isReady = text.empty();
    if (isReady) text = "限界突破ができます";

    const Ref<KemoLabelTTF> message =
        KemoLabelTTF::create(text, {.size = 13, .colour = isReady ? UnitLooks::kValueBlue : UnitLooks::kRed});
    message->setStroke(kWhite, KemoLabelTTF::kStrokeSize);
    put(this, message, View::kCentre + Point{0, 140}, Anchor::kTop, kTextZ);
    messageHeight_ = message->contentSize().height;
}

void UnitLimitSimpleMenuLayer::showMaterials(const LimitBreakNeeds& needs, const Actions& actions)
{
    constexpr MaterialButton::Looks kSmall{
        .scale = 0.75f, .textSize = 8, .neededBelow = 28, .ownedBelow = 38};
    constexpr float kStep = 44;
    float x = 61;
    for (const GrowthMaterial& material : needs.materials)
        put(this,
            MaterialButton::create(material, kSmall,
                                   bind(this,
                                        [actions, item = material.item] {
                                            if (actions.showMaterial) actions.showMaterial(item);
                                        })),
            {x += kStep, 343 - messageHeight_}, Anchor::kCentre, kMenuZ);
}

/// Three parts, of which the middle one is stretched.
void UnitLimitSimpleMenuLayer::createFrame(float tailX)
{
    const Point middle = View::kCentre + Point{0, 74 - messageHeight_ / 2};
    const float height = std::floor(65 + messageHeight_), half = std::floor(height / 2);
    put(this, "zyn_ui_statusenemy_frame_top.png", middle + Point{0, half + 23}, Anchor::kCentre, kFrameZ);
    put(this, "zyn_ui_statusenemy_frame_middle.png", middle - Point{0.5f, 0}, Anchor::kCentre, kFrameZ)
        ->setScaleY(height);
    Sprite* foot = put(this, "zyn_ui_statusenemy_frame_under.png", middle - Point{0, half + 23},
                       Anchor::kCentre, kFrameZ);
    put(foot, "unit_balloon_skillinfo_0002.png", {tailX, -1}, Anchor::kCentre, 1);
    put(this, "unit_item_frame.png", View::kCentre + Point{33, 91 - messageHeight_}, Anchor::kCentre,
        kItemFrameZ);
}
