#include "units/growth/Presentation.h"

#include "engine/action/actions.h"
#include "engine/director/view.h"
#include "game/ui/layer/put.h"
#include "game/ui/tutorial/Guide.h"

#include <utility>

using namespace engine;

void Presentation::endExecute()
{
    const Ref<Presentation> alive = this;
    std::exchange(ended_, {})();
}

Ref<GXSSPlayerKemo> Presentation::tapNavigationIcon()
{
    return GXSSPlayerKemo::create("cmn_next_triangle_anime.ssd", 0);
}

GXSSPlayerKemo* Presentation::play(const std::string& animation, const GXSSTextureChangeDataKemo* change,
                                   const Callback& ended)
{
    GXSSPlayerKemo* player = put(this, GXSSPlayerKemo::create(animation, 1, change), View::kCentre);
    player->setCallbackForEndOfAnimation(ended);
    return player;
}

void Presentation::showStatusArea(const Callback& next)
{
    Sprite* plate = put(this, "unit_limitbreak_anime_statusarea.png", {-200, 75}, Anchor::kCentre, kPlateZ);
    plate->run(sequence({delay(0.5f), moveTo(0.1f, {160, 75}), delay(0.2f), call(next)}));
}

void Presentation::addFullScreenButton(const Callback& tapped, NextMark mark)
{
    removeFullScreenButton();
    const Ref<Node> button = Node::create();
    button->addChild(Guide::createTapArea(tapped));
    if (mark == NextMark::Shown) put(button, tapNavigationIcon(), {300, 20});
    addChild(button, kButtonZ);
    button_ = button;
}

void Presentation::removeFullScreenButton()
{
    if (button_) button_->remove();
}
