/*
 * Wraps a named POSIX semaphore that starts at 1 as a lock between processes; `create` and `open`
 * differ only in the flags they pass on.
 */
#include "framework/core/threading/ProcessMutex.h"

#include <cerrno>
#include <fcntl.h>

namespace gorvanBase::Threading {

bool ProcessMutex::create(const std::string& name)
{
    return open(name, O_CREAT | O_EXCL);
}

bool ProcessMutex::open(const std::string& name)
{
    return open(name, 0);
}

bool ProcessMutex::open(const std::string& name, int flags)
{
    constexpr mode_t kMode = 0644;
    constexpr unsigned kFree = 1;
    if (name.size() > kLongestName) return false;
    // Mode and value count only with O_CREAT. After a failure, what was open before stays open.
    sem_t* opened = sem_open(name.c_str(), flags, kMode, kFree);
    if (opened == SEM_FAILED) return false;
    semaphore_.reset(opened);
    name_ = name;
    return true;
}

bool ProcessMutex::unlink()
{
    if (!semaphore_) return false;
    semaphore_.reset();
    return sem_unlink(name_.c_str()) == 0;
}

bool ProcessMutex::lock()
{
    if (!semaphore_) return false;
    int result;
    // A signal can interrupt the wait, which then starts again.
    do
        result = sem_wait(semaphore_.get());
    while (result != 0 && errno == EINTR);
    return result == 0;
}

bool ProcessMutex::try_lock()
{
    return semaphore_ && sem_trywait(semaphore_.get()) == 0;
}

bool ProcessMutex::unlock()
{
    // Posting doesn't ask who holds the lock: without a `lock` before it, the value rises to 2 and
    // lets two in.
    return semaphore_ && sem_post(semaphore_.get()) == 0;
}

} // namespace gorvanBase::Threading
