#include "framework/core/threading/Thread.h"

#include "framework/core/java/JavaVm.h"

#include <atomic>
#include <system_error>
#include <utility>

namespace gorvanBase::Threading {

struct Thread::State {
    std::atomic<tagGX_THREAD_STATUS_T> status = kStopped;
};

Thread::Thread() : state_(std::make_shared<State>()) {}

Thread::~Thread()
{
    detach();
}

bool Thread::start()
{
    if (!isStopped()) return false;
    if (thread_.joinable()) thread_.join();
    detached_ = false;
    setStatus(kRunning);
    thread_ = startThread([this, state = state_] {
        run();
        state->status = kStopped;
    });
    if (!thread_.joinable()) setStatus(kStopped);
    return thread_.joinable();
}

void Thread::join()
{
    if (!thread_.joinable()) return;
    tagGX_THREAD_STATUS_T running = kRunning;
    state_->status.compare_exchange_strong(running, kStopping);
    thread_.join();
}

void Thread::detach()
{
    if (!thread_.joinable()) return;
    thread_.detach();
    detached_ = true;
}

void Thread::setStatus(tagGX_THREAD_STATUS_T status)
{
    state_->status = status;
}

bool Thread::isRunning() const
{
    return state_->status == kRunning;
}

bool Thread::isStopping() const
{
    return state_->status == kStopping;
}

bool Thread::isStopped() const
{
    return state_->status == kStopped;
}

std::thread startThread(std::function<void()> body)
{
    try {
        return std::thread([body = std::move(body)] {
            attachThread();
            body();
            detachThread();
        });
    } catch (const std::system_error&) {
        return {};
    }
}

} // namespace gorvanBase::Threading
