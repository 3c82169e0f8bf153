#pragma once

#include "game/ui/bar/GlobalFooter.h"

/// The footer of the gacha's top, which looks after the time itself. Only the strip takes fingers, not the
/// part of the marked tab that rises above it.
class GashaFooter : public GlobalFooter {
public:
    static engine::Ref<GashaFooter> create(gorvanBase::GXSceneBaseLayer* screen)
    {
        return engine::make<GashaFooter>(screen, FooterView::kGasha);
    }
    using GlobalFooter::GlobalFooter;

    /// Whether the finger on the footer landed in the strip.
    bool isTouched() const { return isTouched_; }

    bool touchBegan(engine::Touch* touch) override
    {
        isTouched_ = toLocal(touch->location()).y < FooterView::footerSize().height;
        return isTouched_ && GlobalFooter::touchBegan(touch);
    }
    void touchEnded(engine::Touch* touch) override
    {
        isTouched_ = false;
        GlobalFooter::touchEnded(touch);
    }
    void touchCancelled(engine::Touch* touch) override
    {
        isTouched_ = false;
        GlobalFooter::touchCancelled(touch);
    }

protected:
    bool init() override
    {
        if (!GlobalFooter::init()) return false;
        stopSurveillance();
        return true;
    }

private:
    bool isTouched_ = false;
};
