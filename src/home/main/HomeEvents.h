#pragma once

#include "engine/scene/node.h"
#include "home/main/HomeData.h"

#include <functional>

/// The two larger buttons of the home screen that come and go with what's on. Both stand in screen points.
namespace HomeEvents {

/// The way to the event of now, with its end, or to the stages. The home screen takes its touches.
engine::Ref<engine::Node> createEventButton(const EvtButtonInfo& event);

/// The bingo, or after its end the way to its rewards.
engine::Ref<engine::Node> createBingoButton(const BingoInfo& bingo, std::function<void()> tapped);

} // namespace HomeEvents
