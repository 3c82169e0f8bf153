#pragma once

#include <cstddef>
#include <cstdint>
#include <deque>

/// A battle's chance: a list of numbers drawn in advance, and behind it a generator of its
/// own. The list is saved with the battle, so that ending the game doesn't buy another roll.
///
/// How many draws a rule makes, and in which order, is part of the rule. One draw a statement: the order of
/// arguments is the compiler's choice.
namespace Zyn {

inline constexpr size_t kRandomListSize = 1000;

/// Both ends included. It draws even when they are equal; with `to` below `from` it counts down from `from`.
int32_t getRandom(int32_t from, int32_t to);

/// The numbers to come, each 0 to 2^31 - 1, the next one first.
std::deque<int32_t>& getRandomList();
/// Tops the list up from the generator as it stands.
void setupRandomList();
void clearRandomList();

/// 0 to 999,999.
int32_t makeRandomSeed();
void setRandomSeed(int32_t seed);

/// How often getRandom has been asked; for the battle's log.
int64_t randomDrawCount();
/// No list, no seed, no draws.
void forgetRandom();

} // namespace Zyn
