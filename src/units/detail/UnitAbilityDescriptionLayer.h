#pragma once

#include "engine/scene/layer.h"

class CommonPopupLayer;

/// The page that explains abilities and their slots, behind the help buttons of teams and limit breaks.
class UnitAbilityDescriptionLayer : public engine::Layer {
public:
    /// Shows it in its frame.
    static CommonPopupLayer* open(engine::Node* screen);

    static engine::Ref<UnitAbilityDescriptionLayer> create()
    {
        return engine::make<UnitAbilityDescriptionLayer>();
    }
    static constexpr float getPopupLayerHeight() { return 350; }

protected:
    bool init() override;
};
