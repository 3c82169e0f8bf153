/*
 * Joins strings into the paths below the cache folder and searches folders for files; nothing here
 * creates a folder or asks whether a built path exists. The longer paths grow out of the shorter
 * ones, so the type "bgm" and the name "a.dat" give the cache path plus "/container/bgm/a.dat".
 * The builders take type and name as they come, so a name from outside has to pass `isPlainName`
 * first.
 */
#include "game/core/resources/ResourcePathUtility.h"

#include "framework/core/io/Directory.h"
#include "game/core/settings/GameData.h"

#include <algorithm>

namespace Directory = gorvanBase::IO::Directory;

namespace ResourcePathUtility {

const std::string& getCacheDirectoryPath()
{
    return Directory::getCachePath();
}

std::string getResourceDirectoryBasePath()
{
    return getCacheDirectoryPath() + "/container";
}

std::string getResourceListNtyPath()
{
    return getCacheDirectoryPath() + "/res_list.nty";
}

std::string getResourceListUrl()
{
    return GameData::getInstance().toAppUrl("/resource_list/item");
}

std::string buildResourceDirectoryPath(std::string_view type)
{
    return getResourceDirectoryBasePath().append("/").append(type);
}

std::string buildResourcePath(std::string_view type, std::string_view name)
{
    return buildResourceDirectoryPath(type).append("/").append(name);
}

bool isPlainName(std::string_view name)
{
    // The length is given because the literal would otherwise end at its null character, which
    // must count as a separator too. An empty name passes.
    constexpr std::string_view kSeparators("/\0", 2);
    return name != "." && name != ".." && name.find_first_of(kSeparators) == std::string_view::npos;
}

std::vector<std::string> findFiles(const std::string& folder, std::string_view suffix)
{
    std::vector<std::string> paths;
    for (const auto& item : Directory::find(folder).value_or(std::vector<gorvanBase::IO::DirectoryItem>())) {
        // A folder is entered whatever its name ends with, and never listed itself.
        if (item.isDirectory()) {
            std::ranges::move(findFiles(item.path, suffix), std::back_inserter(paths));
        } else if (item.name.ends_with(suffix)) {
            paths.push_back(item.path);
        }
    }
    return paths;
}

} // namespace ResourcePathUtility
