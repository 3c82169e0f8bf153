#pragma once

#include "engine/sprite/sprite.h"
#include "game/core/records/UserCardInfo.h"

/// What a list puts on a unit's coin. Each takes the place of what the coin had of its kind; a picture that
/// is missing is left out.
namespace UnitCoinMarks {

enum Tag { kLabelTag = 4, kFavoriteTag = 5, kMemberTag = 999999 };
enum class Label { None, Deck, Support, New };

/// Also for a row, whose small coin turns grey.
void grayOutSprite(engine::Node& coin, bool isGray = true);
void showCheckMark(engine::Node& coin, bool isShown);
void showLabel(engine::Node& coin, Label label);
/// The same in small, over the coin of a wide row.
void showRowLabel(engine::Node& row, Label label);
void showFavorite(engine::Node& coin, bool isFavorite);
/// The badge of a unit that is strong in an event; it makes room for the favourite's mark.
void addSpecialAtkIconIfNeeded(engine::Node& coin, const UserCardInfo& unit, bool isFavorite);
/// Its place in the team, from 0, the leader; -1 for none.
void showDeckUnitMask(engine::Node& coin, int place);
/// Which floor of the tower has the unit in its team, if any.
void addLabelSelectTeam(engine::Node& coin, const UserCardInfo& unit);

} // namespace UnitCoinMarks
