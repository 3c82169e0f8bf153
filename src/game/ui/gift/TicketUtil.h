#pragma once

#include "engine/sprite/sprite.h"

#include <string>

/// The pictures of quest tickets. The type tells the paper, the number whom or what it shows.
namespace TicketUtil {

constexpr const char* kFileTicketItem = "item_ticket_%02d.png";
constexpr const char* kFileTicketItemLarge = "item_ticket_%02d_l.png";

std::string getTicketBaseFile(int type);
std::string getTicketBaseFileLarge(int type);
std::string getCharaFile(int number);

/// A ticket with the title of its stage on it.
engine::Ref<engine::Sprite> createTicketItem(int title, int type);
/// A large ticket with a character on it.
engine::Ref<engine::Sprite> createTicketItemLarge(int character, int type);

} // namespace TicketUtil
