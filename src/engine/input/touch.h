#pragma once

#include "engine/base/geometry.h"
#include "engine/base/object.h"

#include <cstdint>
#include <vector>

namespace engine {

/// A finger on the glass, or the left mouse button, from its landing to its lifting. All places are design
/// points, y upward; a finger beside the design area keeps its real place.
class Touch : public Object {
public:
    Touch(int id, Point start) : id_(id), start_(start), previous_(start), location_(start) {}

    /// The lowest number from 0 that no other finger had when this one landed.
    int id() const { return id_; }
    Point start() const { return start_; }
    Point previous() const { return previous_; }
    Point location() const { return location_; }
    Point delta() const { return location_ - previous_; }
    /// The location with y counted downward from the top of the design area.
    Point fromTop() const;
    /// False from the moment the finger was lifted, also for a layer that is told later.
    bool isDown() const { return down_; }
    /// Whether a list has taken the finger over from what it landed on. It pulls, and taps nothing.
    bool isPull() const { return pull_; }
    /// Whether it was for what had gone when it landed, as the second half of a double tap: no button has it.
    bool isLate() const { return late_; }

private:
    friend class TouchRouter;

    int id_;
    bool down_ = true;
    bool late_ = false;
    bool pull_ = false;
    Point start_, previous_, location_;
};

/// Touches that began, moved or ended together.
using Touches = std::vector<Touch*>;

enum class TouchMode {
    Single,    ///< `touchBegan` and its kin: each finger is offered, and claimed or not
    AllTouches ///< `touchesBegan` and its kin: what nobody swallowed, as sets
};

enum class TouchPhase { Began, Moved, Ended, Cancelled };

/// What the host reports of one finger.
struct FingerEvent {
    int64_t finger;
    Point at;
};

} // namespace engine
