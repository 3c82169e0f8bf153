#pragma once

#include "engine/files/image.h"

#include <atomic>
#include <mutex>

namespace engine {

/// What the copies of an image share. The pixels of a file are decoded by the first thread that asks for
/// them, and the others wait for it.
class Image::Pixels {
public:
    explicit Pixels(Bytes rgba) : rgba_(std::move(rgba)), state_(State::Decoded) {}
    /// Of a PNG that holds so many bytes. A broken one is transparent, and leaves a line in the log.
    Pixels(size_t byteCount, std::string name, Bytes file)
        : byteCount_(byteCount), name_(std::move(name)), file_(std::move(file))
    {
    }

    const Bytes& rgba();
    /// True when another thread shall decode them now: nobody has begun, or was asked to.
    bool becomeExpected();
    bool areExpected() const { return state_ == State::Expected; }

private:
    enum class State { Unread, Expected, Decoded };

    void decode();

    size_t byteCount_ = 0;
    std::string name_;
    Bytes file_; // until it's decoded
    Bytes rgba_;
    std::once_flag decoding_;
    std::atomic<State> state_ = State::Unread;
};

} // namespace engine
