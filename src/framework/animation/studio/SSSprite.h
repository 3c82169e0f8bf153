#pragma once

#include "engine/sprite/free_quad.h"
#include "framework/animation/studio/SSData.h"

namespace gorvanThirdParty::SpriteStudio {

/// Draws one part of an animation, in the player's own space.
class SSSprite : public engine::FreeQuad {
public:
    static engine::Ref<SSSprite> create() { return engine::make<SSSprite>(); }

    /// Puts the corners of a box where the transform and their offsets take them.
    void place(const engine::Transform& toPlayer, const engine::Rect& box, const SSOffsets& offsets);
    /// With colours of their own the corners ignore the sprite's. `texels` moves the picture in the part: it
    /// counts in parts of the texture, from its top left.
    void setLook(SSBlendType type, const std::optional<SSColourBlend>& colours,
                 const engine::Transform& texels = {});

protected:
    void draw(engine::Renderer& renderer) override;

private:
    std::optional<engine::CornerColours> colours_;
    engine::Transform texels_;
};

} // namespace gorvanThirdParty::SpriteStudio
