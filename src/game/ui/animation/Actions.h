#pragma once

#include "engine/action/action.h"

// What the game's screens do beside the engine's actions.

/// Throws the node from one side of `origin` to the other every `period` frames, and ends at `origin`.
class ActionVibration : public engine::IntervalAction {
public:
    static engine::Ref<ActionVibration> create(float seconds, engine::Point origin, engine::Point amplitude,
                                               int period)
    {
        return engine::make<ActionVibration>(seconds, origin, amplitude, period);
    }
    ActionVibration(float seconds, engine::Point origin, engine::Point amplitude, int period);
    engine::Ref<engine::Action> copy() const override { return engine::make<ActionVibration>(*this); }

private:
    void onStep(float p) override;

    engine::Point origin_, amplitude_;
    int period_;
};

/// Scales the width alone; the height may be scaled by another action meanwhile.
struct NyScaleToX {
    static engine::Ref<engine::Action> create(float seconds, float scale);
};

/// Changes the content size, of a stretchable picture for example.
struct NySizeTo {
    static engine::Ref<engine::Action> create(float seconds, float size)
    {
        return create(seconds, size, size);
    }
    static engine::Ref<engine::Action> create(float seconds, float width, float height);
};
