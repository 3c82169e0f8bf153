#pragma once

#include "units/fusion/Fusion.h"
#include "units/growth/GrowthExecution.h"

/// Carries the fusion out, shows it, and opens `UnitCompScene` again with the unit that has grown.
class UnitCompExecuteScene : public GrowthExecution {
public:
    /// To be set before the screen is opened.
    static inline Fusion sFusion;

    void initScene() override;

private:
    engine::Ref<Presentation> createEffect(JSON::Value answer) override;
    void end() override;

    Fusion fusion_;
};
