#pragma once

#include "server/data/Json.h"
#include "server/data/Tables.h"

#include <vector>

namespace server {

/// How the game shows units that were drawn, by the table "gacha_show".
enum class ShowOrder {
    OneByOne, ///< each by itself, and all of them at the end
    Together,
};

/// "get_card_ids", "effects" and "texture_change_images".
Object describeShow(const Tables& tables, const std::vector<const UnitKind*>& units, ShowOrder order);

/// The animations in which a unit rises by so many ranks, one by one.
Array describeRise(const Tables& tables, int ranks);

} // namespace server
