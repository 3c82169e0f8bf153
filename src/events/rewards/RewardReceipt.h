#pragma once

#include "events/rewards/PointEventData.h"
#include "game/core/net/RequestFront.h"

#include <string>

/// Brings the player rewards of the day's point event, in four steps: the request, the words about it, the
/// event anew, since points and rewards have changed, and what the screen does with it:
///
///     const PointEventData& data = PointEventData::today();
///     receiveEventRewards(*this, data.receiveBody(wanted), "報酬を受け取りました。",
///     &EventScene::showNewState);
///
/// When another event has begun meanwhile, the player is led home instead. An empty text: nothing is said.
void receiveEventRewards(RequestFront& front, const PointEventData::Body& body, const std::string& text,
                         const ScreenCall<>& changed);
