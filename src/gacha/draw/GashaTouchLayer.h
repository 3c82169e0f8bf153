#pragma once

#include "engine/base/callback.h"
#include "engine/scene/layer.h"
#include "game/ui/tutorial/Guide.h"

/// Takes every touch while a draw is shown: a tap anywhere moves it on, and so does the back key.
class GashaTouchLayer : public engine::Layer {
public:
    static engine::Ref<GashaTouchLayer> create(engine::Callback tapped)
    {
        return engine::make<GashaTouchLayer>(std::move(tapped));
    }
    explicit GashaTouchLayer(engine::Callback tapped) : tapped_(std::move(tapped))
    {
        setTouchMode(engine::TouchMode::Single);
        setTouchable(true);
        setHearsBackKey(true);
    }

    bool touchBegan(engine::Touch*) override { return true; }
    void touchEnded(engine::Touch*) override { tapped_(); }
    std::string_view purposeAt(engine::Point) const override { return Guide::kTurnPage; }
    bool backKey() override
    {
        tapped_();
        return true;
    }

private:
    engine::Callback tapped_;
};
