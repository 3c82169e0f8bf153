#pragma once

#include "engine/scene/layer.h"
#include "framework/animation/GXSSPlayerKemo.h"
#include "framework/ui/GXInteractionControl.h"

/// Plays one animation in the middle of the window while nothing below takes touches; then everything is as
/// before, and the layer is gone. A missing animation ends on the next frame.
class SSPlayLayer : public engine::Layer {
public:
    static engine::Ref<SSPlayLayer> create() { return engine::make<SSPlayLayer>(); }
    static engine::Ref<SSPlayLayer> create(const std::string& path, int loop,
                                           const GXSSTextureChangeDataKemo* change = nullptr);

    /// Called at the end with this layer.
    void setTarget(engine::Callback callback) { finished_ = std::move(callback); }
    /// Adds the layer to the parent, and locks the parent and all below it but the layers tagged
    /// kStaysTouchable.
    void show(engine::Node* parent, int z, int tag);

    static constexpr int kStaysTouchable = -100000;

private:
    void didFinishAnimationCallback();

    gorvanBase::GXInteractionControl<> touchStates_;
    engine::Callback finished_;
};
