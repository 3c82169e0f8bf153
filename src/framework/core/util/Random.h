#pragma once

#include <cstddef>
#include <cstdint>

/// Chance. What the player sees comes from one source that a seed repeats; what must not be guessed comes
/// from the operating system.
namespace gorvanBase::Random {

/// Makes everything that isn't secret repeat itself. Without it every start of the game differs.
void setSeed(uint64_t seed);

uint32_t next();
/// Both ends included; they may stand in either order.
int between(int low, int high);

/// For keys, sessions and identifiers. Any thread may ask.
void fillSecret(void* buffer, size_t length);
uint32_t secret32();
uint64_t secret64();

} // namespace gorvanBase::Random
