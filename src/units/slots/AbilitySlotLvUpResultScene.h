#pragma once

#include "units/growth/GrowthExecution.h"
#include "units/slots/AbilitySlotLvUpData.h"

/// Raises the slots of a unit, shows it, and uncovers the screen that has ordered it.
class AbilitySlotLvUpResultScene : public GrowthExecution {
public:
    struct Order {
        AbilitySlotLvUpData data;
        engine::Callback ended; ///< the screen below is back, whatever has come of it
    };
    /// To be set before the screen is pushed.
    static inline Order sOrder;

    void initScene() override;

private:
    engine::Ref<Presentation> createEffect(JSON::Value answer) override;
    void end() override;
};
