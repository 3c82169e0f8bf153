#pragma once

#include "engine/input/touch.h"
#include "game/core/screen/GXSceneBaseScene.h"
#include "game/ui/bar/HeaderView.h"

/// The bar at the top of every main screen. It shows the player's numbers, tells on a tap how far the next
/// rank is, and leads to the shop.
///
///     addChild(GlobalHeader::create(this), 2, kHeaderTag);
class GlobalHeader : public engine::Layer {
public:
    /// A header without a screen leads nowhere.
    static engine::Ref<GlobalHeader> create(gorvanBase::GXSceneBaseLayer* screen)
    {
        return engine::make<GlobalHeader>(screen);
    }
    explicit GlobalHeader(gorvanBase::GXSceneBaseLayer* screen) : hasScreen_(screen != nullptr) {}

    HeaderView* getView() const { return child<HeaderView>(kViewTag); }
    /// Whether the plate of diamonds leads to the shop.
    void pointAddEnable(bool enable) { getView()->pointAddVisible(enable); }

    bool touchBegan(engine::Touch* touch) override;
    void touchEnded(engine::Touch* touch) override;
    void touchCancelled(engine::Touch* touch) override;

protected:
    bool init() override;

private:
    static constexpr int kViewTag = 1;

    bool hasScreen_;
    engine::Ref<engine::Touch> finger_; ///< the first one on it; others do nothing
    bool landedOnPoints_ = false;
};
