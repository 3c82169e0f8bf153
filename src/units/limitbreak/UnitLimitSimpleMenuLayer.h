#pragma once

#include "units/growth/GrowthBalloon.h"
#include "units/limitbreak/LimitBreakRecords.h"

/// The balloon over a unit whose limit may be broken: what that needs, and the button that leads on.
struct UnitLimitSimpleMenuLayer {
    struct Actions {
        engine::Callback showDetail;
        std::function<void(const GrowthItem& material)> showMaterial;
    };

    /// `tailX`: where it points, on the screen.
    static engine::Ref<GrowthBalloon> create(const UserCardInfo& unit, const LimitBreakNeeds& needs,
                                             float tailX, const Actions& actions);
};
