#include "events/festival/FestivalDeckEditLayer.h"

#include "engine/director/view.h"
#include "game/core/text/fill.h"
#include "game/ui/bar/BarPriority.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/label/KemoLabelTTF.h"
#include "game/ui/layer/put.h"
#include "units/sprite/UnitSpriteCreater.h"

using namespace engine;

FestivalDeckEditLayer::FestivalDeckEditLayer(const FestivalTeam& team, int32_t mostCost, PlaceTapped tapped,
                                             const Callback& decided)
    : tapped_(std::move(tapped))
{
    put(this, "festival_unit_base_charalist.png", View::kCentre);
    const Ref<MenuSpriteButtonKemo> menu = MenuSpriteButtonKemo::create();
    for (int place = 0; place < FestivalTeam::kPlaces; ++place) {
        const auto member = team.members.find(place);
        showUnit(*menu, member == team.members.end() ? nullptr : &member->second, place);
    }
    put(menu, MenuItemSpriteButton::create("cmn_ok_btn.png", decided), {220, 108});
    menu->setTouchPriority(BarPriority::kFootButtons); // the one to decide stands on the bar's edge
    addChild(menu);
    put(this, KemoLabelTTF::create(fill("%d/%d", {team.cost(), mostCost}), {.size = 10}), {284, 383});
}

void FestivalDeckEditLayer::showUnit(MenuSpriteButtonKemo& menu, const UserCardInfo* unit, int place)
{
    constexpr float kDistance = 85;
    const float x = View::kCentre.x + static_cast<float>(place - 1) * kDistance;
    const Ref<Sprite> coin =
        unit ? UnitSpriteCreater(*unit).getThumbnail() : Sprite::createOrEmpty("zyn_piece_blank.png");
    put(&menu, MenuItemSpriteButton::create(coin, bind(this, [this, place] { tapped_(place); })), {x, 320});
    put(this, unit ? UnitSpriteCreater(*unit).getMultiParam() : Sprite::createOrEmpty("unit_base_status.png"),
        {x, 254});
}
