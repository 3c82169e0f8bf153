#pragma once

#include <cstdint>

/// A rule that a quest lays on the field.
enum class kBattleConstraint : int32_t {};
