#pragma once

#include <cstdint>

namespace server::UnitRules {

// The whole experience that a unit, or its command, of this level has at least. The game gets both as tables,
// by which it foretells a fusion.

constexpr int64_t expOfLevel(int level)
{
    constexpr int64_t kStep = 60;
    return kStep * level * (level - 1) / 2;
}

constexpr int64_t commandExpOfLevel(int level)
{
    constexpr int64_t kStep = 30;
    return kStep * level * (level - 1) / 2;
}

} // namespace server::UnitRules
