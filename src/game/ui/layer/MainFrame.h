#pragma once

#include "game/core/screen/GXSceneBaseScene.h"
#include "game/ui/bar/FooterView.h"
#include "game/ui/layer/BackgroundLayer.h"

/// What surrounds every main screen: its ground, the header, the footer, and the sparkle under a finger.
///
///     MainFrame::build(this, BG_IMAGE::kMenu, FooterView::kMenu);
struct MainFrame {
    static constexpr int kHeaderTag = 1000;
    static constexpr int kFooterTag = 1001;

    // Where things stand: the screen's own content between ground and bars, title and foot bars at kNavibarZ.
    static constexpr int kNavibarZ = 1;
    static constexpr int kBarsZ = 2;
    static constexpr int kTouchEffectZ = 11;

    /// A screen without a tab of its own has kNone.
    static void build(gorvanBase::GXSceneBaseLayer* screen, BG_IMAGE ground, FooterView::kTag tab);
};
