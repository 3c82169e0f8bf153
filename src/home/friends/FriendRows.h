#pragma once

#include "framework/ui/GXListView.h"
#include "game/core/records/UserCardInfo.h"
#include "game/ui/button/KemoScrollMenu.h"

#include <string>
#include <vector>

/// What the rows of friends and of those who would like to be friends have in common.
namespace FriendRows {

/// Where the rows are seen: between the tabs and the foot bar. Nothing outside of it takes a finger.
inline constexpr engine::Rect kView{0, 45, 320, 333};

/// A menu for the buttons of one row.
engine::Ref<KemoScrollMenu> createMenu();
/// The unit that leads the player, as a button. Nothing for a player without one.
void addCoin(KemoScrollMenu* menu, const UserCardInfo& leader, engine::Point place, float scale,
             const engine::Callback& tapped);
void addButton(KemoScrollMenu* menu, const std::string& picture, engine::Point place,
               const engine::Callback& tapped);
void addText(engine::Node* plate, const std::string& text, float size, engine::Point place,
             engine::Colour colour = engine::kWhite);
/// Beside the coin, in as many lines as it needs.
void addComment(engine::Node* plate, const std::string& comment, float width);

/// Adds the list to the layer.
GXListView* showList(engine::Node* layer, const std::vector<engine::Ref<engine::Node>>& rows);

} // namespace FriendRows
