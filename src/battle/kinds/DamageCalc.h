#pragma once

#include <cstdint>

/// How a skill's amount is worked out.
enum class kDamageCalc : int32_t {};
