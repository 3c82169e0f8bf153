#pragma once

#include "drawing/Pen.h"

#include <cstdint>
#include <random>
#include <string>

// The things that stand in the land of the maps. Each stands on (x, y).

namespace art {

/// The same seed scatters things in the same way.
class Scatter {
public:
    explicit Scatter(int seed) : random_(uint32_t(seed * 7919 + 13)) {}
    double operator()(double low, double high) { return low + (high - low) * (random_() / 4294967296.0); }

private:
    std::mt19937 random_;
};

void drawLight(Pen& pen, double x, double y, double r, Colour colour = kGold, double strength = 0.5);
/// Hangs around (x, y).
void drawPaperLantern(Pen& pen, double x, double y, double r, bool lit, Colour colour = kAlarm);
void drawLanternPost(Pen& pen, double x, double y, bool lit);
/// A string of lanterns that sags between two points.
void drawLanternString(Pen& pen, Spot from, Spot to, int count, bool lit, double size = 1);

/// "pine", "round", "cotton", "reed", "rock" or "cloud"; about `size` high.
void drawPlant(Pen& pen, const std::string& kind, double x, double y, double size, Colour colour);
void drawFirework(Pen& pen, double x, double y, double r, Colour colour);
void drawStars(Pen& pen, double height, int seed);
void drawMoon(Pen& pen, double x, double y, double r);
/// Light that bursts out of a spot.
void drawLightBurst(Pen& pen, double x, double y, double reach, double strength);
void drawBoat(Pen& pen, double x, double y, double length);

/// What a stage is known by, about 110 wide and 90 high at scale 1: "gate", "pond", "cotton", "drum",
/// "tower", "shore", "falls", "peak", "ladder", "cape", and the stalls "candy", "goldfish", "targets",
/// "masks", "lots". Ends the program when there is no such place.
void drawLandmark(Pen& pen, const std::string& place, double x, double y, double scale = 1);

} // namespace art
