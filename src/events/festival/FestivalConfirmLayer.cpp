#include "events/festival/FestivalConfirmLayer.h"

#include "engine/director/view.h"
#include "game/core/text/fill.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"
#include "units/sprite/UnitSpriteCreater.h"
#include "units/sprite/UnitSpriteCreaterLarge.h"

using namespace engine;

namespace {

constexpr Point kMiddle = View::kCentre;
constexpr float kWidth = View::kDesign.width, kTop = View::kDesign.height;

} // namespace

FestivalConfirmLayer::FestivalConfirmLayer(const FestivalTeam& team, const Callback& confirmed)
{
    showConfirmLayer();
    showUnit(team);
    const auto confirm = MenuItemSpriteButton::create("festival_btn_0004.png", confirmed);
    confirm->setPosition(kMiddle.x, 115);
    addChild(MenuSpriteButtonKemo::create({confirm}), 4);
}

void FestivalConfirmLayer::showConfirmLayer()
{
    put(this, "festival_bg_0003.jpg", kMiddle);
    put(this, "festival_bg_charaname_leader.png", {kMiddle.x, kTop - 80}, Anchor::kCentre, 2);
    put(this, "festival_bg_charaname_enemy.png", {kMiddle.x, 190}, Anchor::kCentre, 2);
    put(this, "festival_char_vorn_0002.png", {0.75f * kWidth, kMiddle.y - 65}, Anchor::kCentre, 2);
    put(this, "festival_txt_vs.png", kMiddle - Point{0, 35}, Anchor::kCentre, 2);
    put(this, "festival_chip_quantity.png", {0.75f * kWidth, kTop - 150}, Anchor::kCentre, 2);
    put(this, KemoLabelTTF::create("ヤミ", {.size = 14}), {8, 186}, Anchor::kLeft, 3);
}

/// Who leads, and how many soul chips each of them can spend.
void FestivalConfirmLayer::showUnit(const FestivalTeam& team)
{
    if (team.members.empty()) return;
    const UserCardInfo& leader = team.members.begin()->second;
    put(this, UnitSpriteCreaterLarge(leader).showFrame().getThumbnail(), {kWidth / 4 - 3, kMiddle.y + 60},
        Anchor::kCentre, 1)
        ->setScale(0.45f);
    put(this, KemoLabelTTF::create(leader.name, {.size = 14}), {8, kTop - 84}, Anchor::kLeft, 3);

    Point place = kMiddle + Point{30, 82};
    for (const auto& [index, unit] : team.members) {
        const std::string rarity = UnitSpriteCreater::createRarityStringLowerCase(unit.rarity);
        put(this, fill("zyn_kindpiece_%s_%04d.png", {rarity, 1}), place, Anchor::kCentre, 2)->setScale(0.6f);
        put(this, KemoLabelTTF::create(fill("%d 個", {unit.lifePoint}), {.size = 13}), place - Point{0, 37},
            Anchor::kCentre, 3);
        place.x += 50;
    }
}
