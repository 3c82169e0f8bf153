#pragma once

#include <cstdint>
#include <string_view>

namespace gorvanBase {

/// The hash of a name that comes from outside. It's another in each run: whoever makes an archive or an
/// answer can't give its names one hash, and so one place in a table.
uint64_t secretHash(std::string_view name);

} // namespace gorvanBase
