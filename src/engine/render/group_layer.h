#pragma once

#include "engine/scene/layer.h"

namespace engine {

class Canvas;

/// A layer that fades as one picture. Were each of its parts to fade by itself, what lies behind a part would
/// shine through it.
class GroupLayer : public Layer {
public:
    GroupLayer();
    ~GroupLayer() override;

    /// It holds for everything in the layer.
    bool hasOpacity() const override { return true; }
    void visit(Renderer& renderer) override;

private:
    void drawFaded(Renderer& renderer);

    Ref<Canvas> picture_; ///< while it fades
};

} // namespace engine
