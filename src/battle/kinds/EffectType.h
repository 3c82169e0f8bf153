#pragma once

#include <cstdint>

/// What a skill does.
enum class kEffectType : int32_t {};
