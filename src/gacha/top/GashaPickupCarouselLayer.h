#pragma once

#include "engine/scene/layer.h"
#include "engine/sprite/sprite.h"

#include <cstdint>
#include <vector>

/// The faces of a gacha's picked-up units above its button. More than four of them step to the right, one by
/// one, and come back on the left.
class GashaPickupCarouselLayer : public engine::ColorLayer {
public:
    static engine::Ref<GashaPickupCarouselLayer> create() { return engine::make<GashaPickupCarouselLayer>(); }

    /// Units without a picture are left out.
    void show(const std::vector<int32_t>& unitNumbers);

    void update(float seconds) override;

private:
    static std::vector<int32_t> createUnitCardNumbers(const std::vector<int32_t>& unitNumbers);
    void leftAdjust();
    void updateSpritesAnimation();

    std::vector<engine::Ref<engine::Sprite>> units_; ///< from right to left; children
};
