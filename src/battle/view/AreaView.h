#pragma once

#include "engine/render/renderer.h"
#include "engine/sprite/sprite.h"

namespace Zyn {

/// A picture that is stretched between any four corners.
class AreaView : public engine::Sprite {
public:
    /// Null when there is no such picture.
    static engine::Ref<AreaView> create(const std::string& picture)
    {
        return engine::make<AreaView>(picture);
    }
    using Sprite::Sprite;

    /// In the node's own space.
    void mSetVertex(engine::Point lowerLeft, engine::Point lowerRight, engine::Point upperLeft,
                    engine::Point upperRight)
    {
        corners_ = {lowerLeft, lowerRight, upperLeft, upperRight};
    }

protected:
    void draw(engine::Renderer& renderer) override
    {
        corners_ ? renderer.quad(paint(), *corners_, texels()) : Sprite::draw(renderer);
    }
    std::optional<engine::Rect> drawnBox() const override { return std::nullopt; }

private:
    std::optional<engine::Quad> corners_;
};

} // namespace Zyn
