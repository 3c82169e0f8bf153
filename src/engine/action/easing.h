#pragma once

#include <functional>

namespace engine {

/// Bends the progress of an action: 0 stays 0 and 1 stays 1.
using Easing = std::function<float(float)>;

/// t^r: begins slowly when r is above 1.
Easing easeIn(float r);
/// t^(1/r): ends slowly when r is above 1.
Easing easeOut(float r);
Easing easeInOut(float r);
/// Overshoots and swings in; `period` is the length of a swing.
Easing elasticOut(float period = 0.3f);

float sineOut(float t);
float sineInOut(float t);
float expoIn(float t);
float expoOut(float t);
float expoInOut(float t);
/// Steps back before it starts, and beyond the end before it stops.
float backInOut(float t);

} // namespace engine
