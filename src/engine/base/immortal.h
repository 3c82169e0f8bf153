#pragma once

#include <memory>

namespace engine {

/// Something that lives as long as the process and is never destroyed, so that whatever outlives `main` can
/// still ask it:
///
///     static Cache& cache = immortal<Cache>();
template <class T>
T& immortal()
{
    return *std::make_unique<T>().release();
}

} // namespace engine
