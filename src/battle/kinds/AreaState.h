#pragma once

#include <cstdint>

/// What an area does to those within.
enum class kAreaState : int32_t {};
