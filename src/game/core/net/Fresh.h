#pragma once

#include "game/core/net/RequestFront.h"
#include "game/core/records/UserDeckData.h"

/// For a screen that shows what the game keeps between screens: each call goes on at once when that is up to
/// date, and asks the server first when it isn't.
///
///     Fresh::units(*this, &UnitListScene::showUnits);
///
/// The list of containers has `FreshResources`.
namespace Fresh {

/// `UnitCacheController`. The answer is no value when there was nothing to ask.
void units(RequestFront& screen, const ScreenCall<JSON::Value>& then);

/// `UserDeckData`, with the teams of one kind. `owner` is the stage of a tower, or the other player.
void teams(RequestFront& screen, const ScreenCall<>& then,
           UserDeckData::Kind kind = UserDeckData::Kind::Normal, int64_t owner = 0);

/// Units have come or grown, perhaps in a team: both lists are out of date. Those that have gone are still
/// there afterwards: `UnitCacheController::deleteCache` takes them away.
void unitsHaveChanged();

} // namespace Fresh
