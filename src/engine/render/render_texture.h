#pragma once

#include "engine/sprite/sprite.h"

namespace engine {

class Canvas;

/// A picture that nodes are drawn into, and a sprite that shows it. It's transparent at first, and again
/// after the GL context was lost.
class RenderTexture : public Sprite {
public:
    /// In points; each has two pixels.
    static Ref<RenderTexture> create(Size size);
    explicit RenderTexture(Size size);

    /// Draws the node and all below it as if the texture's lower left were its parent's origin. The node may
    /// be anywhere, also in the running scene, and stays there.
    void draw(const Ref<Node>& node);
    /// The picture as it is now: to be saved, or to be put into the texture cache.
    Image image();

protected:
    using Sprite::draw;

private:
    Canvas& canvas();
};

} // namespace engine
