#pragma once

#include "game/core/net/RequestFront.h"

/// For a screen that shows what the game keeps between screens: each call goes on at once when that is up to
/// date, and asks the server first when it isn't.
///
///     Fresh::units(*this, &UnitListScene::showUnits);
///
/// The list of containers has `FreshResources`.
namespace Fresh {

/// `UnitCacheController`. `query` is what else the screen wants to hear: "&deck_user_cards_option=1".
void units(RequestFront& screen, const ScreenCall<>& then, std::string_view query = {});

/// `UserDeckData`, with the teams of ordinary quests.
void teams(RequestFront& screen, const ScreenCall<>& then);

} // namespace Fresh
