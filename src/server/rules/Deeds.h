#pragma once

#include "server/rules/Account.h"

#include <cstdint>
#include <optional>
#include <string_view>

// What a player has done, counted where it happens. Missions and fortune cards ask for these numbers:
//
//     noteDeed(call, Deed::Fuse);
//     noteDeed(call, Deed::FeedUnit, std::ssize(food));

namespace server {

enum class Deed {
    WinQuest,
    WinSpecialQuest, ///< also counts as WinQuest
    WinSideQuest,    ///< likewise
    WakeEnemy,
    WakeSleeper, ///< also counts as WakeEnemy
    EditTeam,
    SetAbility, ///< a unit is put into another's slot
    Fuse,       ///< once for each fusion
    FeedUnit,   ///< once for each unit that a fusion uses up
    SellUnit,
    BreakLimit,
    RaiseSlot,
    RaiseBreakSkill,
    MakeSlotsVariable,
    OpenAssistSlot,
    DrawGacha, ///< once for each unit, whatever the gacha
    DrawTen,   ///< once for each ten-draw that diamonds or tickets pay
    Exchange,  ///< in any of the shops that take rings, points or items
    ReceiveGift,
};

void noteDeed(Account& account, Deed deed, int64_t times = 1);

/// From that game day up to today; all of them without one.
int64_t countDeeds(Account& account, Deed deed, int64_t sinceDay = 0);

/// By the word that tables use: "win_quest".
std::optional<Deed> deedNamed(std::string_view word);

} // namespace server
