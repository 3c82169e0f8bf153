/*
 * Opens or creates a file and takes an exclusive flock on its descriptor, which lasts until the
 * stream closes.
 */
#include "framework/core/io/FileLock.h"

#include <cerrno>
#include <sys/file.h>

namespace gorvanBase::IO {

namespace {

// A signal may interrupt the wait, hence the retry on EINTR.
bool lock(int descriptor, bool waits)
{
    int result;
    do
        result = flock(descriptor, waits ? LOCK_EX : LOCK_EX | LOCK_NB);
    while (result != 0 && errno == EINTR);
    return result == 0;
}

} // namespace

FileLock::FileLock(const std::string& path, bool waits)
    : isHeld_(file_.open(path, kModeReadWrite | kModeCreate) &&
              lock(file_.getDescriptorBlock()->descriptor, waits))
{
}

} // namespace gorvanBase::IO
