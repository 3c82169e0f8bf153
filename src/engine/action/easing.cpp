/*
 * Provides the curves that bend an action's progress, some built for an exponent or a period,
 * others plain functions of t. Those that go through withExactEnds also stay at 0 before the start
 * and at 1 after the end.
 */
#include "engine/action/easing.h"

#include "engine/base/geometry.h"

#include <cmath>

namespace engine {

namespace {

/// Most curves only come close to 0 and 1 at their ends.
template <class F>
float withExactEnds(float t, F curve)
{
    if (t <= 0) return 0;
    return t >= 1 ? 1 : curve(t);
}

} // namespace

Easing easeIn(float r)
{
    return [r](float t) { return std::pow(t, r); };
}

Easing easeOut(float r)
{
    return [r](float t) { return std::pow(t, 1 / r); };
}

Easing easeInOut(float r)
{
    // The second half mirrors the first: with r = 2, 0.25 gives 0.125 and 0.75 gives 0.875.
    return [r](float t) { return t < 0.5f ? std::pow(2 * t, r) / 2 : 1 - std::pow(2 - 2 * t, r) / 2; };
}

Easing elasticOut(float period)
{
    return [period](float t) {
        return withExactEnds(t, [period](float t) {
            // Shifting by a quarter of the period makes the sine -1 at t = 0, so the curve begins
            // at 0. With a period of 0.3 it is at about 1.35 when t is 0.15, then swings ever
            // closer to 1.
            return std::exp2(-10 * t) * std::sin((t - period / 4) * 2 * kPi / period) + 1;
        });
    };
}

float sineOut(float t)
{
    return withExactEnds(t, [](float t) { return std::sin(kPi * t / 2); });
}

float sineInOut(float t)
{
    return withExactEnds(t, [](float t) { return (1 - std::cos(kPi * t)) / 2; });
}

float expoIn(float t)
{
    return withExactEnds(t, [](float t) { return std::exp2(10 * (t - 1)); });
}

float expoOut(float t)
{
    return withExactEnds(t, [](float t) { return 1 - std::exp2(-10 * t); });
}

float expoInOut(float t)
{
    return withExactEnds(
        t, [](float t) { return t < 0.5f ? std::exp2(20 * t - 10) / 2 : 1 - std::exp2(10 - 20 * t) / 2; });
}

float backInOut(float t)
{
    constexpr float s = 2.5949095f;
    return withExactEnds(t, [](float t) {
        const float u = 2 * t;
        // At t = 0.25 this gives about -0.1; the other half gives about 1.1 at t = 0.75.
        if (u < 1) return u * u * ((s + 1) * u - s) / 2;
        return ((u - 2) * (u - 2) * ((s + 1) * (u - 2) + s) + 2) / 2;
    });
}

} // namespace engine
