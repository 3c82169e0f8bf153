/*
 * Gathers what still stands in the way of a limit break and hands it, with the coin, the materials
 * and the button leading on, to the general growth balloon.
 */
#include "units/limitbreak/UnitLimitSimpleMenuLayer.h"

#include "game/ui/button/MenuItemSpriteButton.h"
#include "units/sprite/UnitSpriteCreater.h"

#include <algorithm>

using namespace engine;

Ref<GrowthBalloon> UnitLimitSimpleMenuLayer::create(const UserCardInfo& unit, const LimitBreakNeeds& needs,
                                                    float tailX, const Actions& actions)
{
    // The two checks are independent: level 40 of 50 with one material short gives both messages.
    // An empty list of materials counts as enough. The button below is made whatever the obstacles
    // are.
    std::vector<std::string> obstacles;
    if (unit.level != unit.maxLevel) obstacles.push_back("ユニットレベルがMAXではありません");
    if (!std::ranges::all_of(needs.materials, &GrowthMaterial::isEnough))
        obstacles.push_back("必須アイテムが不足しています");

    UnitSpriteCreater coin(unit);
    coin.pointingType = UnitSpriteCreater::kLevelOfMax;
    coin.setSpecialAbilitySlotLabel(unit.specialAbilitySlotStatus);
    return GrowthBalloon::create(
        {.coin = coin.getThumbnail(),
         .obstacles = std::move(obstacles),
         .ready = "限界突破ができます",
         .materials = needs.materials,
         .showMaterial = actions.showMaterial,
         .button = MenuItemSpriteButton::create("unit_btn_show_detail.png", actions.showDetail)},
        tailX);
}
