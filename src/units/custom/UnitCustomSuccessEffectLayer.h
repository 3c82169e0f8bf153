#pragma once

#include "game/core/records/UserCardInfo.h"
#include "units/growth/Presentation.h"

/// Shows that a unit was built further, over the whole screen, until the player taps.
class UnitCustomSuccessEffectLayer : public Presentation {
public:
    enum kUnitCustomSuccessEffectType { kCustomised = 1, kLimitBroken = 2 };

    void start(kUnitCustomSuccessEffectType type, const UserCardInfo& unit);

private:
    void didTap();

    GXSSPlayerKemo* base_ = nullptr; // child
};
