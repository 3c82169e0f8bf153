#pragma once

#include "framework/core/crypto/CipherContext.h"

#include <span>

/// How each cipher spreads a key over its state; used by GX_MD159_new alone.
namespace gorvanBase::Data::GX159 {

/// 0 for a length that the 16-byte block cipher doesn't take.
int md159Rounds(size_t keyLength);
Md159Schedule md159Schedule(std::span<const uint8_t> key, int rounds);
Md144Schedule md144Schedule(std::span<const uint8_t> key);
Md40State md40State(std::span<const uint8_t> key);

} // namespace gorvanBase::Data::GX159
