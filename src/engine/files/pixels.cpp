/*
 * Decodes the PNG bytes behind an image, on demand or ahead of time on helper threads.
 * decodeAhead() queues a copy of the image at most once, and a helper then just asks for its
 * pixels, so both ways meet in the same call_once. The atomic state lets later readers skip that
 * step.
 */
#include "engine/files/pixels.h"

#include "engine/base/log.h"
#include "engine/files/decoders.h"

#include <algorithm>
#include <condition_variable>
#include <deque>
#include <thread>

namespace engine {

namespace {

/// Threads that decode pictures while the frame goes on, first come, first served.
class Helpers {
public:
    Helpers()
    {
        // Makes one to four threads: 8 cores give 4, and an unknown count, reported as 0, still
        // gives 1.
        const unsigned cores = std::thread::hardware_concurrency();
        for (unsigned i = 0; i < std::clamp(cores, 2u, 5u) - 1; ++i)
            threads_.emplace_back([this](const std::stop_token& stop) { work(stop); });
    }

    void add(const Image& image)
    {
        const std::scoped_lock guard(lock_);
        waiting_.push_back(image);
        added_.notify_one();
    }

private:
    void work(const std::stop_token& stop)
    {
        while (!stop.stop_requested()) {
            std::unique_lock guard(lock_);
            if (!added_.wait(guard, stop, [this] { return !waiting_.empty(); })) return;
            const Image image = std::move(waiting_.front());
            waiting_.pop_front();
            // Decoding runs outside the lock, so add() and the other helpers needn't wait for it.
            guard.unlock();
            image.pixels();
        }
    }

    std::mutex lock_;
    std::condition_variable_any added_;
    std::deque<Image> waiting_;
    std::vector<std::jthread> threads_; // last: they use all of the above
};

} // namespace

const Bytes& Image::Pixels::rgba()
{
    if (state_ != State::Decoded) std::call_once(decoding_, [this] { decode(); });
    return rgba_;
}

void Image::Pixels::decode()
{
    if (const Image image = decodePng(file_))
        rgba_ = std::move(image.pixels_->rgba_);
    else
        log("Broken picture: " + name_);
    rgba_.resize(byteCount_);
    file_ = {};
    // Set last, because whoever sees Decoded reads rgba_ without going through call_once.
    state_ = State::Decoded;
}

bool Image::Pixels::becomeExpected()
{
    State unread = State::Unread;
    return state_.compare_exchange_strong(unread, State::Expected);
}

void Image::decodeAhead() const
{
    static Helpers helpers;
    if (pixels_ && pixels_->becomeExpected()) helpers.add(*this);
}

} // namespace engine
