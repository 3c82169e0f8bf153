#pragma once

#include "engine/base/callback.h"
#include "engine/scene/node.h"

/// After a catch luck decides whether new frogs come to the fountain, and the screen shows how it went.
namespace QuestEventFrogLotteryLayer {

enum kFrog_Lottery_Result { kNothing = 0, kNoLuck = 1, kNewFrogs = 2 };

/// Plays over the screen, which takes no touch meanwhile. False when there is nothing to show; then `ended`
/// isn't called.
bool startLottery(int result, engine::Node* screen, const engine::Callback& ended);

} // namespace QuestEventFrogLotteryLayer
