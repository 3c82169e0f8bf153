#pragma once

#include "framework/ui/GXListView.h"
#include "game/core/json/JSON.h"

#include <string>
#include <vector>

/// What the dice may bring: the chance of each throw, and the units that can be won.
///
///     CeeLoDetailLayerCreater details;
///     details.setDetailData(answer);
///     popup->setLayer(details.createLayer(), details.getHeight(), {details.getX(), 52});
class CeeLoDetailLayerCreater {
public:
    struct Probability {
        std::string text;
        float probability = 0;
    };
    struct Unit {
        std::string name;
        int element = 0;
    };

    void setDetailData(JSON::Value answer);
    /// How often the dice can be thrown.
    void setMaxTime(int64_t times) { maxTime_ = times; }

    engine::Ref<GXListView> createLayer() const;
    static constexpr float getX() { return (320 - kSize.width) / 2; }
    static constexpr float getHeight() { return kSize.height; }

private:
    static constexpr engine::Size kSize{290, 380};

    std::vector<Probability> probabilities_;
    std::vector<Unit> units_;
    int64_t maxTime_ = 0;
};
