#pragma once

#include "game/core/records/GashaInfo.h"
#include "game/ui/help/HelpImageLayer.h"

/// What comes on top of a pack of draws: a page of the help, with the things written on it.
struct GashaPackBonusHelp {
    /// Shows the next set that brings something. After the last one it's the set `otherwise`.
    static void show(engine::Node* screen, const PaymentGashaInfo& pack, int64_t otherwise);
    static int64_t nextSet(const PaymentGashaInfo& pack, int64_t otherwise);
};
