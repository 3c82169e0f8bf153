#pragma once

#include "engine/base/callback.h"
#include "engine/scene/layer.h"
#include "units/fusion/Fusion.h"

/// A fusion before it happens: the unit, its materials, what it will gain, and what that costs.
///
///     addChild(UnitCompConfirmLayer::create(fusion, {.base = …, .material = …, .execute = …}));
///
/// It shows the fusion as it is now; make a new one when that changes.
class UnitCompConfirmLayer : public engine::Layer {
public:
    struct Buttons {
        engine::Callback base;       ///< the unit's coin
        engine::Callback baseHeld;   ///< a long press on it
        engine::Callback material;   ///< any of the ten places
        engine::Callback execute;    ///< there only when it can be paid
        engine::Callback limitBreak; ///< at the last level it stands in the place of the gauge
    };

    static engine::Ref<UnitCompConfirmLayer> create(const Fusion& fusion, const Buttons& buttons)
    {
        return engine::make<UnitCompConfirmLayer>(fusion, buttons);
    }
    UnitCompConfirmLayer(const Fusion& fusion, const Buttons& buttons);

private:
    void showMasterCard(const Fusion& fusion, const Buttons& buttons);
    void showExpParts(const UserCardInfo& base, int32_t gain);
    void showSlaveCard(const Fusion& fusion, const engine::Callback& tapped);
    void showButton(const Fusion& fusion, const engine::Callback& tapped);
    void showCost(const Fusion& fusion);
};
