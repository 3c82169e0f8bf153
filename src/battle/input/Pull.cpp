#include "battle/input/Pull.h"

#include "battle/field/Geometry.h"
#include "engine/director/view.h"

#include <algorithm>
#include <cmath>

using namespace engine;

namespace Zyn {
namespace {

/// A finger that has never gone this far from its landing only rests.
constexpr float kSlip = 8;
/// The length that a pull to the edge of the screen counts at least.
constexpr float kRoomForPull = 70;
// In frames since the finger came down.
constexpr int kShortestPull = 12;
constexpr int kLongestTap = 60;

} // namespace

void Pull::follow(Point finger)
{
    finger_ = finger;
    hasMoved_ |= distance(landing_, finger) >= kSlip;
    const float left = distance(finger, seen_), before = distance(coin_, seen_);
    if (left < gGetPullStartMoveDistance())
        coin_ = seen_;
    else if (left < before)
        coin_ = between(seen_, coin_, left / before);
    if (!showedArrow_) lastDrags_.fill(drag());
    lastDrags_.back() = drag();
}

void Pull::step()
{
    ++frames_;
    showedArrow_ = showsArrow();
    wasPull_ |= isPull();
    lastDrags_ = {lastDrags_[1], lastDrags_[2], lastDrags_[2]};
}

/// Near an edge of the screen, what the finger lacks in room is added to a drag that leads there: little at
/// first, and all of it at the edge.
Point Pull::drag() const
{
    const Point way = finger_ - coin_;
    if (!hasMoved_ || way == Point()) return way;

    const float toSide = way.x < 0 ? coin_.x : View::kDesign.width - coin_.x;
    const float toEnd = way.y < 0 ? coin_.y : View::kDesign.height - coin_.y;
    const float gone = std::max(std::abs(way.x) / toSide, std::abs(way.y) / toEnd); // 1 at the edge
    const float room = way.length() / gone;
    const float missing = std::max(kRoomForPull - room, 0.0f);
    return finger_ + way * (std::min(gone, 1 / gone) * missing / room) - coin_;
}

float Pull::strength() const
{
    const float halfDiagonal = std::hypot(kFieldSize.width / 2, kFieldSize.height / 2);
    return 1 - std::exp(-6 * length() / halfDiagonal);
}

Point Pull::offset() const
{
    // Along an axis the sine leaves a trace in the other component, by which nothing must be divided.
    constexpr float kTrace = 0.001f;
    const Point drag = this->drag();
    const b2Vec2 flight = gGetSimpleVelocity(drag, {});
    Point held;
    if (std::abs(flight.x) < kTrace) {
        held = {0, drag.y};
    } else if (std::abs(flight.y) < kTrace) {
        held = {drag.x, 0};
    } else {
        const float byX = drag.x / flight.x, byY = drag.y / flight.y;
        held = byX < byY ? Point{drag.x, byX * flight.y} : Point{byY * flight.x, drag.y};
    }
    const float length = gGetSimpleDistance(held, {});
    return length > kReach ? held * (kReach / length) : held;
}

bool Pull::showsArrow() const
{
    return hasMoved_ && offset().length() >= gGetPullStartMoveDistance();
}

/// A finger slips as it lifts, so its drag of two frames ago counts.
b2Vec2 Pull::velocity() const
{
    return showsArrow() ? gGetSimpleVelocity(lastDrags_.front(), {}) : b2Vec2(0, 0);
}

/// Nor does a slip launch anybody: the player has seen the arrow.
bool Pull::launches() const
{
    return showedArrow_ && showsArrow() && frames_ > kShortestPull;
}

/// It could have flown, or has gone to the end of the coin's reach.
bool Pull::isPull() const
{
    return launches() || (hasMoved_ && length() >= kReach);
}

bool Pull::isTap() const
{
    return frames_ <= kLongestTap && !wasPull_ && !isPull();
}

} // namespace Zyn
