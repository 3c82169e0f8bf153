#pragma once

#include <cstddef>

/// How often this program has asked for memory with `new`, on any thread.
size_t allocations();
