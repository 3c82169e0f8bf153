#include "host/Folders.h"

#include <cstdlib>
#include <filesystem>
#include <stdlib.h>

namespace host {

namespace fs = std::filesystem;

namespace {

constexpr char kGame[] = "gorvan";

/// A folder of the game below one that the desktop has names for.
fs::path ownFolder(const char* variable, const char* usual)
{
    const char* base = std::getenv(variable);
    if (base && *base == '/') return fs::path(base) / kGame;
    const char* home = std::getenv("HOME");
    return fs::path(home ? home : "/tmp") / usual / kGame;
}

fs::path freshFolder()
{
    std::string name = fs::temp_directory_path() / "gorvan-XXXXXX";
    return mkdtemp(name.data()) ? fs::path(name) : fs::temp_directory_path() / kGame;
}

} // namespace

Folders findFolders(const std::string& data, bool temporary)
{
    std::error_code error;
    Folders folders;
    const fs::path program = fs::read_symlink("/proc/self/exe", error);
    folders.packed = program.parent_path().parent_path();
    folders.content = folders.packed + "/content";
    if (!data.empty() || temporary) {
        folders.data = fs::absolute(data.empty() ? freshFolder() : fs::path(data));
        folders.logs = folders.data + "/logs";
    } else {
        folders.data = ownFolder("XDG_DATA_HOME", ".local/share");
        folders.logs = ownFolder("XDG_STATE_HOME", ".local/state");
    }
    fs::create_directories(folders.data, error);
    fs::create_directories(folders.logs, error);
    return folders;
}

} // namespace host
