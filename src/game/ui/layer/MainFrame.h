#pragma once

#include "game/core/screen/GXSceneBaseScene.h"
#include "game/ui/bar/FooterView.h"
#include "game/ui/layer/BackgroundLayer.h"

class BottomNavibarLayer;
class GlobalFooter;
class GlobalHeader;
class NavibarLayer;

/// What surrounds every main screen: its ground, the header, the footer, and the sparkle under a finger. Most
/// have a title and a way back, too.
///
///     MainFrame::build(this, BG_IMAGE::kMenu, FooterView::kMenu);
///     MainFrame::showTitle(this, "プレゼント");
///     MainFrame::showFoot(this, "menu", "present");
struct MainFrame {
    using Screen = gorvanBase::GXSceneBaseLayer;

    static constexpr int kHeaderTag = 1000;
    static constexpr int kFooterTag = 1001;
    static constexpr int kTitleTag = 1002;
    static constexpr int kFootTag = 1003;

    // Where things stand: the screen's own content between ground and bars, title and foot bars at kNavibarZ.
    static constexpr int kNavibarZ = 1;
    static constexpr int kBarsZ = 2;
    static constexpr int kTouchEffectZ = 11;

    /// `tab` is the place that the screen belongs to; with kNone the player stays in the last one.
    static void build(Screen* screen, BG_IMAGE ground, FooterView::kTag tab);
    static void build(Screen* screen, const std::string& groundPicture, FooterView::kTag tab);
    /// All but the ground, for a screen that draws its own.
    static void addBars(Screen* screen, FooterView::kTag tab);

    // Each of these two moves in, and takes the place of the one before.
    static NavibarLayer* showTitle(Screen* screen, const std::string& title);
    /// The back button, and the line of advice of that name in "navigation_text_GROUP.json". Without `back`
    /// the button pops the screen.
    static BottomNavibarLayer* showFoot(Screen* screen, const std::string& group, const std::string& name,
                                        const engine::Callback& back = {});
    /// Only the bar's ground, for a screen that chooses what stands on it.
    static BottomNavibarLayer* showBareFoot(Screen* screen);
    /// Higher, for large buttons beside the one that leads back: they stand above kNavibarZ.
    static BottomNavibarLayer* showTallFoot(Screen* screen, const engine::Callback& back = {});
    /// Its ground alone. What scrolls by below it takes no taps there.
    static engine::Ref<engine::Sprite> createTallGround();

    // Null where the screen has none.
    static GlobalHeader* header(const Screen* screen);
    static GlobalFooter* footer(const Screen* screen);
    static NavibarLayer* title(const Screen* screen);
    static BottomNavibarLayer* foot(const Screen* screen);
};
