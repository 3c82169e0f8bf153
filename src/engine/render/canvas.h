#pragma once

#include "engine/render/renderer.h"
#include "engine/render/texture.h"

namespace engine {

/// A texture that can be drawn into. Transparent at first, and again after the GL context was lost.
class Canvas : public Texture {
public:
    /// In pixels.
    Canvas(int width, int height);
    ~Canvas() override;

    /// Whatever the renderer draws until `close` goes here. `toPixels` leads from the world to pixels from
    /// the lower left.
    void open(const Transform& toPixels);
    void close() { Renderer::get().popTarget(); }

protected:
    void send() override;

private:
    unsigned framebuffer();

    unsigned framebuffer_ = 0;
    uint32_t framebufferContext_ = 0; // the one that it belongs to
};

} // namespace engine
