#pragma once

#include <cstdint>

/// The shape of a skill's area.
enum class kAreaType : int32_t {};
