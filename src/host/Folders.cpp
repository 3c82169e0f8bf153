#include "host/Folders.h"

#include "host/FreshFolder.h"

#include <cerrno>
#include <cstdlib>
#include <cstring>
#include <fcntl.h>
#include <filesystem>
#include <fstream>
#include <stdlib.h>
#include <string_view>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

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

/// Whether a database's journal ends with the name of a file, which SQLite deletes after undoing what the
/// journal tells. Only a change of several databases at once leaves such a name, and the game makes none.
bool namesFile(const fs::path& journal)
{
    constexpr std::string_view kEndOfName = "\xd9\xd5\x05\xf9\x20\xa1\x63\xd7";
    std::ifstream file(journal, std::ios::binary);
    file.seekg(-std::ssize(kEndOfName), std::ios::end);
    std::string end(kEndOfName.size(), '\0');
    return file.read(end.data(), std::ssize(end)) && end == kEndOfName;
}

/// Whether it's anything but a file or a folder that shows what it holds. One that can't be entered either,
/// such as a disk's lost+found, leads nowhere.
bool isStrange(const fs::path& path)
{
    std::error_code error;
    switch (fs::symlink_status(path, error).type()) {
    case fs::file_type::regular:
    case fs::file_type::not_found: return false; // has gone meanwhile
    case fs::file_type::directory: return access(path.c_str(), R_OK) != 0 && access(path.c_str(), X_OK) == 0;
    default: return true;
    }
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
        folders.data = fs::absolute(data.empty() ? makeFreshFolder() : data);
        folders.logs = folders.data + "/logs";
    } else {
        folders.data = ownFolder("XDG_DATA_HOME", ".local/share");
        folders.logs = ownFolder("XDG_STATE_HOME", ".local/state");
    }
    for (const std::string& folder : {folders.data, folders.logs}) {
        const bool isNew = fs::create_directories(folder, error);
        if (isNew || data.empty()) fs::permissions(folder, fs::perms::owner_all, error);
    }
    return folders;
}

std::string problemWith(const std::string& folder)
{
    return access(folder.c_str(), R_OK | W_OK | X_OK) == 0 ? "" : std::strerror(errno);
}

std::string wayOutOf(const std::string& folder)
{
    // No databases lie there, but what a server has sent, under any name.
    const std::string cache = fs::path(folder) / "Cache/";
    constexpr auto kSkip = fs::directory_options::skip_permission_denied;
    std::string path = folder;
    std::error_code error;
    for (fs::recursive_directory_iterator entry(folder, kSkip, error), end; entry != end;
         entry.increment(error)) {
        path = entry->path();
        const bool isJournal = path.ends_with("-journal") && !path.starts_with(cache);
        if (isStrange(path) || (isJournal && namesFile(path))) return path;
    }
    return error ? path : ""; // folders in folders without end would hide what comes after them
}

bool claim(const Folders& folders)
{
    umask(S_IRWXG | S_IRWXO);
    std::error_code error;
    for (const fs::directory_entry& file : fs::directory_iterator(folders.data, error))
        if (file.path().extension() == ".key" && !file.is_symlink()) // an older game left it readable
            fs::permissions(file, fs::perms::owner_read | fs::perms::owner_write, error);
    const int folder = open(folders.data.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC); // stays open
    return flock(folder, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK;
}

} // namespace host
