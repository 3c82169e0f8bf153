#pragma once

#include "engine/base/geometry.h"

#include <cstdint>

namespace host {

/// The finger of a mouse or a script. At times a second one does the same, mirrored at the middle of the
/// screen.
class Fingers {
public:
    /// The numbers that name the two for `engine::Input`.
    Fingers(int64_t first, int64_t second) : first_(first), second_(second) {}

    void press(engine::Point at);
    void moveTo(engine::Point at);
    void release();
    void cancel();
    bool isDown() const { return isDown_; }
    /// Where the first one is, or was last.
    engine::Point at() const { return at_; }

    /// 1 or 2, from now on: beside a finger that is down the second one lands or is lifted at once.
    void setNumber(int number);

private:
    engine::Point mirrored() const;

    const int64_t first_;
    const int64_t second_;
    engine::Point at_;
    bool isDown_ = false;
    bool areTwo_ = false;
};

} // namespace host
