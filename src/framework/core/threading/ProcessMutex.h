#pragma once

#include <memory>
#include <semaphore.h>
#include <string>

namespace gorvanBase::Threading {

/// A lock that processes share by a name such as "/gorvan-records": one of them creates it, the others open
/// it. `std::lock_guard` can hold it.
///
/// It outlives them all, until one unlinks it. Who ends while holding it leaves it locked; `IO::FileLock` is
/// free again then.
class ProcessMutex {
public:
    static constexpr size_t kLongestName = 249;

    /// False when there is one of that name already.
    bool create(const std::string& name);
    /// False when there is none.
    bool open(const std::string& name);
    /// Closes it, and the name is free. Who else has it open can go on.
    bool unlink();

    // False while none is open.
    bool lock();
    bool try_lock();
    bool unlock();

private:
    struct Close {
        void operator()(sem_t* semaphore) const { sem_close(semaphore); }
    };

    bool open(const std::string& name, int flags);

    std::unique_ptr<sem_t, Close> semaphore_;
    std::string name_;
};

} // namespace gorvanBase::Threading
