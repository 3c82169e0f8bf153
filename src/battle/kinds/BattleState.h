#pragma once

#include <cstdint>

/// A buff, a debuff or a mark on a unit.
enum class kBattleState : int32_t {};
