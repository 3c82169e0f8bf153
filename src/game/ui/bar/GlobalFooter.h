#pragma once

#include "engine/input/touch.h"
#include "game/core/screen/GXSceneBaseScene.h"
#include "game/ui/bar/FooterView.h"

/// The bar at the foot of every main screen, with the way to the five main places:
///
///     addChild(GlobalFooter::create(this, FooterView::kUnits), 2, kFooterTag);
///
/// It also looks after the time: when the game's day is over, or the server wants all players to start anew,
/// it tells the player so and leads back to the title.
class GlobalFooter : public engine::Layer {
public:
    /// A footer without a screen leads nowhere and doesn't look at the time.
    static engine::Ref<GlobalFooter> create(gorvanBase::GXSceneBaseLayer* screen, FooterView::kTag tab)
    {
        return engine::make<GlobalFooter>(screen, tab);
    }
    GlobalFooter(gorvanBase::GXSceneBaseLayer* screen, FooterView::kTag tab) : screen_(screen), tab_(tab) {}

    FooterView* getView() const { return child<FooterView>(kViewTag); }
    void setForceButton(FooterView::kTag tab) { getView()->setForceTouch(tab); }
    /// For a screen on which the end of the day has to wait.
    void stopSurveillance();
    /// Whether the player has been told so. Nothing else should be shown then.
    bool startsAnew() const { return startsAnew_; }
    /// Looks at the day, as it does by itself twice a second.
    void executeDateLineSurveillance();
    /// The game's day is over: logs in again from the title on.
    static void gotoStartScene();
    /// Whether a finger is on it.
    bool isTouched() const { return finger_; }
    /// Takes the badges away.
    void setEnableBadge() { getView()->removeBadges(); }

    bool touchBegan(engine::Touch* touch) override;
    void touchMoved(engine::Touch* touch) override;
    void touchEnded(engine::Touch* touch) override;
    void touchCancelled(engine::Touch* touch) override;

protected:
    bool init() override;

private:
    static constexpr int kViewTag = 1;

    void letGo();
    void executeReloadSurveillance();
    void startAnew(const std::string& message);
    void showDialogSurveillance(const std::string& message);

    engine::Weak<gorvanBase::GXSceneBaseLayer> screen_;
    FooterView::kTag tab_;
    engine::Ref<engine::Touch> finger_; ///< the first one on it; others do nothing
    bool startsAnew_ = false;
};
