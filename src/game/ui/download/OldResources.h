#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <vector>

/// Files of an older way to keep downloaded things, which lie in the cache folder itself. They are looked for
/// and deleted a few at a time, so that the screen goes on moving.
class OldResources {
public:
    /// Goes through the folder for some milliseconds. True when all has been seen.
    bool findSome();
    /// Deletes for some milliseconds. True when none is left.
    bool removeSome();
    bool isEmpty() const { return paths_.empty(); }

    static bool needRemove(const std::string& name);

private:
    std::optional<std::filesystem::directory_iterator> entries_; ///< in the folder, from the next one on
    std::vector<std::string> paths_;
};
