#include "game/ui/layer/MainFrame.h"

#include "game/ui/bar/GlobalFooter.h"
#include "game/ui/bar/GlobalHeader.h"
#include "game/ui/layer/TouchEffectLayer.h"

using namespace engine;

void MainFrame::build(gorvanBase::GXSceneBaseLayer* screen, BG_IMAGE ground, FooterView::kTag tab)
{
    constexpr Size kFooter{320, 60};

    screen->addChild(BackgroundLayer::create(ground), 0);
    Ref<TouchEffectLayer> effect = TouchEffectLayer::create();
    effect->setFistEffectSize({0, 0}, kFooter);
    screen->addChild(effect, kTouchEffectZ);
    screen->addChild(GlobalHeader::create(screen), kBarsZ, kHeaderTag);
    screen->addChild(GlobalFooter::create(screen, tab), kBarsZ, kFooterTag);
}
