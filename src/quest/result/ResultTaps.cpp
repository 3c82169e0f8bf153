#include "quest/result/ResultTaps.h"

#include "game/ui/tutorial/Guide.h"
#include "quest/result/ResultMotions.h"

using namespace engine;
using namespace ResultMotions;

void ResultTaps::addNextFullScreenTap(const Callback& tapped)
{
    addTap(tapped, {{}, View::kDesign});
}

void ResultTaps::addNextHalfScreenTap(const Callback& tapped)
{
    addTap(tapped, {0, -100, 320, 200});
}

void ResultTaps::addTap(const Callback& tapped, const Rect& area)
{
    deleteNextFullScreenTap();
    const auto once = [this, tapped] {
        deleteNextFullScreenTap();
        tapped();
    };
    const Ref<Layer> button = Guide::createPageTurner(bind(this, once), area);
    addChild(button);
    button_ = button;
}

void ResultTaps::deleteNextFullScreenTap()
{
    if (button_) button_->remove();
    button_ = nullptr;
}

void ResultTaps::showNextResultTab()
{
    if (triangle_) return;
    triangle_ = playForever(this, {"cmn_next_triangle_anime.ssd", {300, 40}});
    fadeInAfter(triangle_, 0);
}

void ResultTaps::hideNextResultTab()
{
    if (triangle_) triangle_->stopActions();
    fadeAway(triangle_, 0.5f);
    triangle_ = nullptr;
}
