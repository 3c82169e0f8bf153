#pragma once

#include <cstdint>

namespace Zyn {

enum class kQuestModeType : int32_t {
    Normal = 0,
    LimitBattle = 1, ///< a boss must be reached in few actions
    SoulPoker = 2,   ///< the player stakes life points, and plays on under ever more constraints
    TimeAttack = 3,
};

} // namespace Zyn
