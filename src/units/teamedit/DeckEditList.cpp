#include "units/teamedit/DeckEditList.h"

#include "game/ui/animation/UIAnimation.h"
#include "game/ui/bar/BottomNavibarLayer.h"
#include "game/ui/button/MenuSpriteButtonKemo.h"
#include "game/ui/layer/put.h"
#include "units/teamedit/UnitDeckEditScene.h"

#include <map>

using namespace engine;

namespace {

using Makers = std::map<int, Ref<DeckEditList> (*)(UnitDeckEditScene&)>;

Makers& makers()
{
    static Makers all;
    return all;
}

} // namespace

void DeckEditList::add(Kind kind, Maker maker)
{
    makers()[kind] = maker;
}

Ref<DeckEditList> DeckEditList::create(Kind kind, UnitDeckEditScene& screen)
{
    return makers().at(kind)(screen);
}

void DeckEditList::teamsChanged()
{
    screen_.backToOverview();
}

void DeckEditList::showDecideButton(float x, const Callback& decided)
{
    constexpr int kTag = 9;
    removeChild(kTag);
    const Ref<Layer> bottom = make<Layer>();
    put(bottom, BottomNavibarLayer::createGround("cmn_bg_btnoverlay_dark.png"), {0, 0}, Anchor::kLowerLeft);
    const Ref<MenuSpriteButtonKemo> menu = MenuSpriteButtonKemo::create();
    put(menu, MenuItemSpriteButton::create("cmn_decision.png", decided), {x, 88});
    bottom->addChild(menu);
    UIAnimation::grow(bottom);
    addChild(bottom, 1, kTag);
}

void DeckEditList::leave()
{
    UIAnimation::slidOut(this, {});
    UIAnimation::fadeOutAll(this);
}
