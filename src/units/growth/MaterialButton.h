#pragma once

#include "engine/base/callback.h"
#include "engine/scene/node.h"
#include "units/items/GrowthItems.h"

/// Something that a step of growth uses up.
struct GrowthMaterial {
    GrowthItem item;
    int32_t needed = 0;

    bool isEnough() const { return item.quantity >= needed; }
};

/// A material as a button, and below it how many are needed and how many the player has, in red when that is
/// too few. Its position is the button's middle:
///
///     put(this, MaterialButton::create(material, {}, bind(this, &UnitLimitMenuLayer::tapMaterial)), {80,
///     203});
struct MaterialButton {
    struct Looks {
        float scale = 1;
        float textSize = 11;
        float neededBelow = 35; ///< so far below the button's middle
        float ownedBelow = 48;
    };
    static engine::Ref<engine::Node> create(const GrowthMaterial& material, const Looks& looks,
                                            const engine::Callback& tapped);
};
