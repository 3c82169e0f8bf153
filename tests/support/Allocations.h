#pragma once

#include <cstddef>

/// How often this program has asked for memory with `new`, on any thread. Only in programs that compile
/// tests/engine/allocations.cpp.
size_t allocations();
