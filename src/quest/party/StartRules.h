#pragma once

#include "battle/store/DungeonData.h"
#include "game/core/records/UserInfo.h"

#include <string>

/// What the start button decides.
namespace StartRules {

enum class Ticket {
    Open,     ///< an earlier ticket has opened the stage for a while
    Spend,    ///< one is taken
    Expired,  ///< or the player has none for the stage
    TimeIsUp, ///< the stage has closed again, and no ticket is left
    NoneLeft,
};
Ticket judgeTicket(const QuestTicketInfo* ticket);

/// The scene of the story that comes before the quest; empty for none.
std::string sceneBefore(const DungeonData::QuestInfo& quest);

} // namespace StartRules
