#pragma once

#include <coroutine>
#include <exception>
#include <string>
#include <utility>

namespace host {

/// Something a script does over several frames: a coroutine that waits with `co_await kNextFrame` and ends
/// with `co_return kHeld`, or with the reason why it failed. `co_await` of other steps plays them and gives
/// their end.
class Steps {
public:
    struct promise_type {
        std::string problem;
        Steps* inner = nullptr; ///< what it waits for

        Steps get_return_object() { return Steps(Handle::from_promise(*this)); }
        std::suspend_always initial_suspend() noexcept { return {}; }
        std::suspend_always final_suspend() noexcept { return {}; }
        void return_value(std::string text) { problem = std::move(text); }
        [[noreturn]] void unhandled_exception() { std::terminate(); }
    };

    Steps() = default;
    Steps(Steps&& other) noexcept : handle_(std::exchange(other.handle_, nullptr)) {}
    Steps& operator=(Steps&& other) noexcept
    {
        std::swap(handle_, other.handle_);
        return *this;
    }
    ~Steps()
    {
        if (handle_) handle_.destroy();
    }

    explicit operator bool() const { return handle_ != nullptr; }
    /// Goes on to the next frame; true when all is done.
    bool advance()
    {
        Steps*& inner = handle_.promise().inner;
        do {
            if (inner && !inner->advance()) return false;
            inner = nullptr;
            handle_.resume();
        } while (inner);
        return handle_.done();
    }
    /// After the end: why it failed, or nothing.
    const std::string& problem() const { return handle_.promise().problem; }

    bool await_ready() const { return false; }
    void await_suspend(std::coroutine_handle<promise_type> outer) { outer.promise().inner = this; }
    std::string await_resume() const { return problem(); }

private:
    using Handle = std::coroutine_handle<promise_type>;
    explicit Steps(Handle handle) : handle_(handle) {}

    Handle handle_;
};

inline constexpr std::suspend_always kNextFrame;
inline constexpr char kHeld[] = "";

} // namespace host
