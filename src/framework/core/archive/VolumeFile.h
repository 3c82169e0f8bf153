#pragma once

#include <optional>
#include <string>

namespace gorvanBase::util::GNP {

/// The file of a volume or a font. One that was installed in parts is put together in the cache folder first,
/// and again when the parts have changed.
std::optional<std::string> lookupPhysicalVolume(const std::string& name);

} // namespace gorvanBase::util::GNP
