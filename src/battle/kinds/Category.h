#pragma once

#include <cstdint>

/// What sort of thing a gadget is.
enum class kCategory : int32_t {};
