/*
 * Adds the shared parts to a screen as its children, at fixed depths, and finds header, footer,
 * title and foot again by their tags. build lays the ground and then calls addBars; title and foot
 * are added separately, as a screen needs them. No state is kept here: the screen owns the parts.
 */
#include "game/ui/layer/MainFrame.h"

#include "game/ui/animation/UIAnimation.h"
#include "game/ui/bar/BottomNavibarLayer.h"
#include "game/ui/bar/GlobalFooter.h"
#include "game/ui/bar/GlobalHeader.h"
#include "game/ui/bar/NavibarLayer.h"
#include "game/ui/layer/TouchEffectLayer.h"
#include "game/ui/layer/put.h"

using namespace engine;

namespace {

void surround(MainFrame::Screen* screen, const Ref<BackgroundLayer>& ground, FooterView::kTag tab)
{
    screen->addChild(ground, 0);
    MainFrame::addBars(screen, tab);
}

void pop(MainFrame::Screen* screen)
{
    // The screen leaves first, as it may be released once it's popped.
    screen->leave();
    // The full name is needed: a plain pop would find the function above, which takes a screen.
    gorvanBase::GXSceneBaseScene::pop();
}

} // namespace

void MainFrame::addBars(Screen* screen, FooterView::kTag tab)
{
    constexpr Size kFooter{320, 60};

    Ref<TouchEffectLayer> effect = TouchEffectLayer::create();
    // A touch at (100, 30) lies in this area over the footer and may get the themed animation; one
    // at (100, 200) gets the default.
    effect->setFistEffectSize({0, 0}, kFooter);
    screen->addChild(effect, kTouchEffectZ);
    screen->addChild(GlobalHeader::create(screen), kBarsZ, kHeaderTag);
    screen->addChild(GlobalFooter::create(screen, tab), kBarsZ, kFooterTag);
}

void MainFrame::build(Screen* screen, BG_IMAGE ground, FooterView::kTag tab)
{
    surround(screen, BackgroundLayer::create(ground), tab);
}

void MainFrame::build(Screen* screen, const std::string& groundPicture, FooterView::kTag tab)
{
    surround(screen, BackgroundLayer::create(groundPicture), tab);
}

NavibarLayer* MainFrame::showTitle(Screen* screen, const std::string& title)
{
    // Without this a second call would leave two bars with the same tag, and title() could find
    // the old one.
    screen->removeChild(kTitleTag);
    Ref<NavibarLayer> bar = NavibarLayer::create();
    bar->showTitle(title);
    UIAnimation::rollDown(bar);
    screen->addChild(bar, kNavibarZ, kTitleTag);
    // The screen's own reference keeps the bar alive when the local one ends.
    return bar;
}

BottomNavibarLayer* MainFrame::showFoot(Screen* screen, const std::string& group, const std::string& name,
                                        const Callback& back)
{
    BottomNavibarLayer* bar = showBareFoot(screen);
    // A callback that is given replaces the pop entirely, so it has to leave the screen itself if
    // that's wanted.
    bar->showBackButton(back ? back : bind(screen, [screen] { pop(screen); }));
    bar->showMarquee(group, name);
    return bar;
}

BottomNavibarLayer* MainFrame::showBareFoot(Screen* screen)
{
    screen->removeChild(kFootTag);
    Ref<BottomNavibarLayer> bar = BottomNavibarLayer::create();
    bar->showBackGround();
    UIAnimation::grow(bar);
    screen->addChild(bar, kNavibarZ, kFootTag);
    return bar;
}

Ref<Sprite> MainFrame::createTallGround()
{
    return BottomNavibarLayer::createGround("cmn_bg_btnoverlay.png");
}

BottomNavibarLayer* MainFrame::showTallFoot(Screen* screen, const Callback& back)
{
    // Put in before the bar at the same depth, so that the bar and its back button come after it.
    UIAnimation::grow(put(screen, createTallGround(), {0, 0}, Anchor::kLowerLeft, kNavibarZ));

    BottomNavibarLayer* bar = showBareFoot(screen);
    // showBareFoot has just given the bar its usual ground, and the tall one stands in for that.
    bar->removeBackGround();
    bar->showBackButton(back ? back : bind(screen, [screen] { pop(screen); }));
    return bar;
}

GlobalHeader* MainFrame::header(const Screen* screen)
{
    return screen->child<GlobalHeader>(kHeaderTag);
}

GlobalFooter* MainFrame::footer(const Screen* screen)
{
    return screen->child<GlobalFooter>(kFooterTag);
}

NavibarLayer* MainFrame::title(const Screen* screen)
{
    return screen->child<NavibarLayer>(kTitleTag);
}

BottomNavibarLayer* MainFrame::foot(const Screen* screen)
{
    return screen->child<BottomNavibarLayer>(kFootTag);
}
