#pragma once

#include "units/growth/GrowthExecution.h"

/// Breaks the limit of a unit, shows it, and goes back to the unit.
class UnitLimitResultScene : public GrowthExecution {
public:
    /// The unit; to be set before the screen is opened.
    static inline UserCardInfo sMasterCard;

    void initScene() override;

private:
    engine::Ref<Presentation> createEffect(JSON::Value answer) override;
    void end() override { goOn("UnitLimitScene"); }
};
