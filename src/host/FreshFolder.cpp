#include "host/FreshFolder.h"

#include <chrono>
#include <fcntl.h>
#include <filesystem>
#include <stdlib.h>
#include <string_view>
#include <sys/file.h>
#include <sys/stat.h>
#include <tuple>
#include <unistd.h>

namespace host {

namespace fs = std::filesystem;

namespace {

constexpr std::string_view kBegin = "gorvan-fresh-", kChance = "XXXXXX";

/// A game claims its folder a moment after it was made, and lets go of it for a moment when it restarts.
constexpr std::chrono::hours kLongestUnclaimed{1};

/// The user's own folder, in which nothing has come or gone for a while. A link isn't followed.
bool isLeft(int folder)
{
    struct stat about = {};
    if (folder < 0 || fstat(folder, &about) != 0 || about.st_uid != geteuid()) return false;
    const auto changed = std::chrono::system_clock::from_time_t(about.st_mtime);
    return std::chrono::system_clock::now() - changed > kLongestUnclaimed;
}

void removeLeftFolders(const fs::path& among)
{
    std::error_code error;
    for (const fs::directory_entry& entry : fs::directory_iterator(among, error)) {
        const std::string name = entry.path().filename();
        if (!name.starts_with(kBegin) || name.size() != kBegin.size() + kChance.size()) continue;
        const int folder = open(entry.path().c_str(), O_RDONLY | O_DIRECTORY | O_NOFOLLOW | O_CLOEXEC);
        // A running game holds this lock, see `claim`.
        if (isLeft(folder) && flock(folder, LOCK_EX | LOCK_NB) == 0) fs::remove_all(entry.path(), error);
        if (folder >= 0) close(folder);
    }
}

} // namespace

std::string makeFreshFolder()
{
    const fs::path among = fs::temp_directory_path();
    removeLeftFolders(among);
    std::string path = among / std::string(kBegin).append(kChance);
    std::ignore = mkdtemp(path.data()); // without it the game says why it can't save there
    return path;
}

} // namespace host
