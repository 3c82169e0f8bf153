#pragma once

#include "framework/core/io/FileStream.h"

#include <string>

namespace gorvanBase::IO {

/// Keeps a file to one holder at a time, also among processes. It binds only those who ask for the lock.
class FileLock {
public:
    /// Waits until the other holder lets go, or only tries. The file is made when it isn't there.
    explicit FileLock(const std::string& path, bool waits = true);

    bool isHeld() const { return isHeld_; }

private:
    FileStream file_; // the lock goes with it
    bool isHeld_;
};

} // namespace gorvanBase::IO
