#pragma once

#include <memory>
#include <utility>

namespace engine {

/// Something that lives as long as the process and is never destroyed, so that whatever outlives `main` can
/// still ask it:
///
///     static Cache& cache = immortal<Cache>();
template <class T, class... Arguments>
T& immortal(Arguments&&... arguments)
{
    return *std::make_unique<T>(std::forward<Arguments>(arguments)...).release();
}

} // namespace engine
