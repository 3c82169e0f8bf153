#pragma once

#include <optional>
#include <string>
#include <string_view>

/// Paths as texts. No function looks at the file system.
namespace gorvanBase::IO::Path {

/// Longer paths are refused.
inline constexpr size_t kMaxLength = 1023;

/// The last part of the path; nothing for a path that is empty, too long or ends in "/".
std::optional<std::string> getFileName(std::string_view path);

/// The path without its last part: "a/b" of "a/b/c.png", "/" of "/c.png". A path that ends in "/" or has no
/// separator comes back whole; nothing for one that is empty or too long.
std::optional<std::string> getPathName(std::string_view path);

/// Directory and name with one "/" between them; nothing when that gets too long.
std::optional<std::string> combinePathName(std::string_view directory, std::string_view name);

/// The URL by which a web view opens a file or an asset.
std::string lookupPathNameForGN(std::string_view path);

} // namespace gorvanBase::IO::Path
