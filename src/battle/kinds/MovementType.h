#pragma once

#include <cstdint>

/// When a skill starts.
enum class kMovementType : int32_t {};
