#pragma once

#include "engine/render/renderer.h"

#include <array>
#include <optional>
#include <string>

namespace engine {

/// A value that differs from particle to particle: by up to `variance` to both sides.
struct Varied {
    float value = 0;
    float variance = 0;
};

/// Red, green, blue and alpha, from 0 to 1.
using VariedColour = std::array<Varied, 4>;

/// How particles are born, move and look. Lengths are points, angles degrees (0 flies to the right, 90 up),
/// times seconds.
struct ParticleStyle {
    enum class Place {
        Free,     // stay in the world where they were born
        Relative, // go along with the emitter's parent
        Grouped   // go along with the emitter
    };

    std::string picture;
    Blend blend;
    Place place = Place::Free;

    int count = 100;     // alive at once at most
    float duration = -1; // of the emission; -1 is endless
    float rate = 50;     // born a second
    Varied life{1};
    Varied size{16};
    std::optional<Varied> endSize; // without one the size stays
    Varied spin;                   // how far the picture is turned
    std::optional<Varied> endSpin;
    VariedColour startColour = kOpaqueWhite;
    VariedColour middleColour = kOpaqueWhite; // at half of the life
    VariedColour endColour = kOpaqueWhite;

    /// Thrown, and pulled by gravity.
    struct Throw {
        Varied x, y; // where they are born
        Varied angle{90};
        Varied speed{100};
        Point gravity;
        Varied outward;  // acceleration away from the emitter
        Varied sideways; // and across that direction
    } thrown;
    /// Led around the emitter in place of being thrown.
    struct Circle {
        Varied angle;
        Varied radius{50};
        std::optional<Varied> endRadius;
        Varied turn; // degrees a second
    };
    std::optional<Circle> circle;

    /// Nothing, and one line in the log, when the file is missing or no particle file. Fields have the names
    /// above; a number stands for a value, a pair [value, variance] for one that varies; fields left out keep
    /// what they have here.
    static std::optional<ParticleStyle> read(const std::string& name);

private:
    static constexpr VariedColour kOpaqueWhite{Varied{1}, Varied{1}, Varied{1}, Varied{1}};
};

} // namespace engine
