#pragma once

#include "engine/base/callback.h"
#include "engine/scene/node.h"
#include "units/items/GrowthItems.h"

/// A material as a button, and below it how many are needed and how many the player has, in red when that is
/// too few. Its position is the button's middle:
///
///     put(this, MaterialButton::create(material, {}, bind(this, &Page::tapMaterial)), {80, 203});
struct MaterialButton {
    struct Looks {
        float scale = 1;
        float textSize = 11;
        float neededBelow = 35; ///< so far below the button's middle
        float ownedBelow = 48;
        /// What the texts for the two amounts begin with in the dictionary "common".
        const char* texts = "limit_item";
    };
    static engine::Ref<engine::Node> create(const GrowthMaterial& material, const Looks& looks,
                                            const engine::Callback& tapped);
};
