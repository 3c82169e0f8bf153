#pragma once

#include "engine/director/director.h"
#include "engine/input/input.h"

namespace engine {

/// Plays with fingers on the glass. Each call is one frame.
struct Hand {
    static void down(Point at, int64_t finger = 0)
    {
        frame([&](Input& in) { in.touchBegan(finger, at); });
    }
    static void move(Point to, int64_t finger = 0)
    {
        frame([&](Input& in) { in.touchMoved(finger, to); });
    }
    static void up(Point at, int64_t finger = 0)
    {
        frame([&](Input& in) { in.touchEnded(finger, at); });
    }
    static void tap(Point at)
    {
        down(at);
        up(at);
    }
    /// From one place to another in so many equal steps; the finger stays down.
    static void drag(Point from, Point to, int steps)
    {
        down(from);
        slide(from, to, steps);
    }
    /// The same with a finger that is down already.
    static void slide(Point from, Point to, int steps)
    {
        for (int i = 1; i <= steps; ++i)
            move(between(from, to, static_cast<float>(i) / static_cast<float>(steps)));
    }
    template <class F>
    static void frame(F events)
    {
        events(Input::get());
        Director::get().step();
    }
};

} // namespace engine
