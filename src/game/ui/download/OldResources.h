#pragma once

#include <string>
#include <vector>

/// Files of an older way to keep downloaded things, which lie in the cache folder itself. They are deleted a
/// few at a time, so that the screen goes on moving.
class OldResources {
public:
    /// What is there.
    void find();
    /// Deletes for some milliseconds, one file at least. True when none is left.
    bool removeSome();
    bool isEmpty() const { return paths_.empty(); }

    static bool needRemove(const std::string& name);

private:
    std::vector<std::string> paths_;
};
