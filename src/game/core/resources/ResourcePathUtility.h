#pragma once

#include <string>
#include <string_view>
#include <vector>

/// Where downloaded things lie, all below the cache folder: they can be fetched again.
namespace ResourcePathUtility {

const std::string& getCacheDirectoryPath();
/// The folder of all containers, with one folder for each type.
std::string getResourceDirectoryBasePath();
/// The archive that holds the list of containers, and the list's name in it.
std::string getResourceListNtyPath();
inline constexpr const char* getResourceListName()
{
    return "resources.json";
}
/// What a file's name ends with while it's being written. A killed game leaves some of them.
inline constexpr const char* kUnfinished = ".tmp";
/// Where the game server tells the list's address.
std::string getResourceListUrl();

std::string buildResourceDirectoryPath(std::string_view type);
std::string buildResourcePath(std::string_view type, std::string_view name);

/// Whether a name from outside can stand in a path: it's one plain part and leads nowhere else.
bool isPlainName(std::string_view name);

/// The paths of all files below a folder whose names end so, in the order of the names.
std::vector<std::string> findFiles(const std::string& folder, std::string_view suffix);

} // namespace ResourcePathUtility
