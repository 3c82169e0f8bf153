#pragma once

#include <cstdint>

/// Whom in its area a skill takes.
enum class kTargetCondition : int32_t {};
