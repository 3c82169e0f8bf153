/*
 * Answers true to touches that begin inside one settable rectangle and false to others.
 */
#pragma once

#include "engine/scene/layer.h"
#include "game/ui/bar/BarPriority.h"

/// Keeps touches around the option button of a list from the list.
class OptionTouchEnableLayer : public engine::Layer {
public:
    static engine::Ref<OptionTouchEnableLayer> create() { return engine::make<OptionTouchEnableLayer>(); }

    void setTouchRange(const engine::Rect& range) { range_ = range; }
    // The location is compared as it comes, not converted to this layer, so the range has to be in
    // the same coordinates as the touches.
    bool touchBegan(engine::Touch* touch) override { return range_.contains(touch->location()); }

protected:
    bool init() override
    {
        setTouchMode(engine::TouchMode::Single);
        setTouchPriority(BarPriority::kFootLine);
        setTouchable(true);
        return Layer::init();
    }

private:
    engine::Rect range_;
};
