#pragma once

#include "engine/sprite/sprite.h"

namespace engine {

/// A sprite whose four corners lie anywhere, in its own space. It has no content size, and nothing but
/// `setCorners` moves them; at first they lie where the picture's would.
class FreeQuad : public Sprite {
public:
    /// Null when there's no such picture.
    static Ref<FreeQuad> create(const std::string& picture) { return make<FreeQuad>(picture); }
    static Ref<FreeQuad> create(const std::string& picture, const Rect& rect)
    {
        return make<FreeQuad>(picture, rect);
    }
    static Ref<FreeQuad> create(const Frame& frame) { return make<FreeQuad>(frame); }
    using Sprite::Sprite;

    const Quad& corners() const { return corners_; }
    void setCorners(const Quad& corners);

protected:
    bool init() override;
    void fitPicture() override {}
    void draw(Renderer& renderer) override;
    std::optional<Rect> drawnBox() const override;

private:
    Quad corners_{};
};

} // namespace engine
