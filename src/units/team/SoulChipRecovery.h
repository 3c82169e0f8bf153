#pragma once

#include "game/core/net/RequestFront.h"
#include "game/core/records/UserCardInfo.h"

/// A unit's soul chips are bought back with gold, one at a tap, wherever a team shows them:
///
///     SoulChipRecovery::offer(*this, member,
///                             {.recovered = &TeamScene::showChips, .restartAt = "StartScene"});
///
/// The very first tap only explains the chips. Every later one asks, pays, and tells how it went. All that is
/// shown takes the screen's input by itself. The gold in the header follows, and the units and teams that the
/// game keeps are marked as stale.
namespace SoulChipRecovery {

/// A unit's chips after the purchase.
struct Chips {
    int64_t userCardId = 0;
    int32_t count = 0;
    int32_t nextPrice = 0;
};

/// What is the screen's own.
struct Host {
    /// Shows the new count, wherever the unit stands.
    ScreenCall<const Chips&> recovered;
    /// The screen that follows an answer which can't be used.
    const char* restartAt = "StartScene";
    /// Hears first of a refusal. True when it has seen to it.
    std::function<bool(RequestFront&, const Refusal&)> takesRefusal{};
};

void offer(RequestFront& front, const UserCardInfo& member, const Host& host);

// --- For a screen that buys several chips at once

/// Takes the "recovery_result" of an answer. False when there is none: the player is told, and led away.
bool takeResult(RequestFront& front, JSON::Value result, const char* restartAt);
void tellRefusal(RequestFront& front, const Refusal& refusal, int32_t price);

} // namespace SoulChipRecovery
