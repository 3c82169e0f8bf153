#pragma once

#include "engine/scene/layer.h"

#include <string>
#include <vector>

/// Plays a little animation wherever the player touches the screen. It takes no touch from anybody.
///
///     Ref<TouchEffectLayer> effect = TouchEffectLayer::create();
///     effect->setFistEffectSize({0, 0}, {320, 60});   // the season's own animation over the footer
///     addChild(effect, 11);
class TouchEffectLayer : public engine::Layer {
public:
    static const std::string DefaultTouchEffectFileName;
    static const std::string DataLoadingSceneTouchEffectFileName;

    static engine::Ref<TouchEffectLayer> create() { return engine::make<TouchEffectLayer>(); }

    /// From now on the same animation everywhere.
    void mSetEffectFile(const std::string& animation);

    // The areas with the season's animation
    void setFistEffectSize(engine::Point corner, engine::Size size) { fistAreas_.emplace_back(corner, size); }
    void popFistEffectSize();
    void resetFistEffectSize() { fistAreas_.clear(); }
    bool inFistEffectSize(engine::Point place) const;

    bool touchBegan(engine::Touch* touch) override;
    void onExit() override;

protected:
    bool init() override;

private:
    std::string effectAt(engine::Point place) const;

    std::vector<engine::Rect> fistAreas_;
    std::string customEffect_;
};
