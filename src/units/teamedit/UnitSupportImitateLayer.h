#pragma once

#include "game/core/records/UserDeckInfo.h"
#include "units/teamedit/AbilityBar.h"

/// Shows what the copied ability costs, and how dear it may be.
class UnitSupportImitateLayer : public AbilityBar {
public:
    /// `giver` is the unit whose own ability copies others.
    UnitSupportImitateLayer(const UserCardInfo& giver, const engine::Callback& decided);

    int32_t capacity() const { return capacity_; }
    void updateImitateUnit(const ImitateUserCardInfo& imitation);

private:
    int32_t capacity_ = 0;
};
