#pragma once

#include "engine/scene/layer.h"

/// An unseen layer that keeps touches from everything below it.
class TouchInterceptLayer : public engine::Layer {
public:
    static constexpr int kPriority = -997;
    static constexpr int kOverlayPriority = -999;

    static engine::Ref<TouchInterceptLayer> create() { return engine::make<TouchInterceptLayer>(); }

    /// An overlay also comes before other layers of this kind.
    void setIsOverlay(bool isOverlay) { setTouchPriority(isOverlay ? kOverlayPriority : kPriority); }
    /// Covers the node.
    void sneakInView(engine::Node* node, int priority = kPriority);

    /// For a bar or a heading: what scrolls by behind it takes no taps there. Buttons that are put on it
    /// later do.
    static void cover(engine::Node* ground);

    bool touchBegan(engine::Touch* touch) override;

protected:
    bool init() override;
};
