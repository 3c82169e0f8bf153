#pragma once

#include "framework/core/io/FileStream.h"

#include <optional>
#include <string>
#include <string_view>

/// Whole files and assets by name.
namespace gorvanBase::IO::File {

/// Opens a file by its path, or an asset by its name, which doesn't begin with "/". Null when it can't be
/// opened. What lies in the folder in which the game was started is never taken for an asset; a tool without
/// assets finds it there.
StreamPtr open(const std::string& path, uint32_t mode = kModeRead);

/// All bytes of a file or asset; nothing when it can't be opened or read.
std::optional<std::string> read(const std::string& path);

/// Replaces the file's content. Whatever goes wrong or ends the game meanwhile, the path holds either the old
/// bytes or the new ones; false when the old ones.
bool write(const std::string& path, std::string_view bytes);

/// Where a file is written until it is whole: beside its path, with ".tmp" at the end, and another name each
/// time, since two threads may write one path.
std::string unfinishedName(const std::string& path);

} // namespace gorvanBase::IO::File
