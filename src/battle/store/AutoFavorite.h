#pragma once

class DungeonData;

/// New units that the player wants to have among the favourites at once: the options say so for each rarity.
namespace AutoFavorite {

/// The session's result cards, without frogs and without units that the player already had.
void autoFavoriteCards(DungeonData& session);

} // namespace AutoFavorite
