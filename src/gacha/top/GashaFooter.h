#pragma once

#include "game/ui/bar/GlobalFooter.h"

/// The footer of the gacha's top, which looks after the time itself. It takes every finger on its strip,
/// since the list goes on behind it, but none on the part of the marked tab that rises above.
class GashaFooter : public GlobalFooter {
public:
    static engine::Ref<GashaFooter> create(gorvanBase::GXSceneBaseLayer* screen)
    {
        return engine::make<GashaFooter>(screen, FooterView::kGasha);
    }
    using GlobalFooter::GlobalFooter;

    /// Whether a finger is on it.
    bool isTouched() const { return isTouched_; }

    bool touchBegan(engine::Touch* touch) override
    {
        if (isTouched_ || toLocal(touch->location()).y >= FooterView::footerSize().height) return false;
        GlobalFooter::touchBegan(touch);
        isTouched_ = true;
        return true;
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
        setTouchPriority(-1); // before the buttons in the list
        return true;
    }

private:
    bool isTouched_ = false;
};
