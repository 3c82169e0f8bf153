#pragma once

#include <cstdint>

class DungeonData;

/// New units that the player wants to have among the favourites at once: the options say so for each rarity.
namespace AutoFavorite {

void autoFavoriteCard(int64_t userCardId, int32_t rarity);
/// The session's result cards, without frogs and without units that the player already had.
void autoFavoriteCards(DungeonData& session);

} // namespace AutoFavorite
