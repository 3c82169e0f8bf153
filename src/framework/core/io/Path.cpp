/*
 * Takes paths apart, joins them and turns them into URLs, working on the characters alone.
 */
#include "framework/core/io/Path.h"

#include <algorithm>

namespace gorvanBase::IO::Path {

namespace {

constexpr std::string_view kFileScheme = "file://";
constexpr std::string_view kAssetRoot = "file:///android_asset/";

bool isUsable(std::string_view path)
{
    return !path.empty() && path.size() <= kMaxLength;
}

} // namespace

std::optional<std::string> getFileName(std::string_view path)
{
    if (!isUsable(path) || path.back() == '/') return std::nullopt;
    // Without a slash rfind gives npos, and npos + 1 wraps to 0, so the whole path is the name.
    return std::string(path.substr(path.rfind('/') + 1));
}

std::optional<std::string> getPathName(std::string_view path)
{
    if (!isUsable(path)) return std::nullopt;
    const size_t separator = path.find_last_of("/:\\");
    if (separator == std::string_view::npos || path.back() == '/') return std::string(path);
    // For "/c.png" the separator is at 0 and cutting there would leave nothing, so the slash
    // itself is kept.
    const bool isRoot = separator == 0 && path[0] == '/';
    return std::string(path.substr(0, isRoot ? 1 : separator));
}

std::optional<std::string> combinePathName(std::string_view directory, std::string_view name)
{
    if (directory.empty()) return std::string(name);
    std::string whole(directory);
    if (!name.empty()) {
        if (whole.back() != '/') whole += '/';
        // "a/" and "/b" give "a/b". In a name of slashes alone the search gives npos, which min
        // turns into the size so that substr stays in range.
        whole += name.substr(std::min(name.find_first_not_of('/'), name.size()));
    }
    if (whole.size() > kMaxLength) return std::nullopt;
    return whole;
}

std::string lookupPathNameForGN(std::string_view path)
{
    std::string url(path.starts_with('/') ? kFileScheme : kAssetRoot);
    url += path;
    return url.substr(0, kMaxLength);
}

} // namespace gorvanBase::IO::Path
