#pragma once

#include <cstdint>

/// What sets a skill off.
enum class kActionType : int32_t {};
