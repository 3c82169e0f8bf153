#pragma once

#include <malloc.h>

namespace host {

/// Lets the process keep what it frees. Otherwise each large piece goes back to the system at once and comes
/// again page by page, which takes longer than reading the file that it's for.
inline void keepFreedMemory()
{
    mallopt(M_TRIM_THRESHOLD, 64 << 20);
    mallopt(M_MMAP_THRESHOLD, 32 << 20);
}

} // namespace host
