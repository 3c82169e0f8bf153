#pragma once

#include "Stage.h"

#include <string>
#include <vector>

namespace sound {

/// Something heard within an effect: a note of an instrument, or a tone or noise whose pitch travels.
struct Layer {
    std::string source;         ///< an instrument, "noise", or a wave: "sine", "triangle", "saw", "pulse"
    std::vector<float> pitches; ///< a key, or the frequencies through which it travels
    double start = 0;
    double seconds = 0.2;
    float level = 0.7f;
    float wobble = 0; ///< times a second that it trembles
    float sharp = 1;  ///< of noise: how narrow
    float pan = 0;
};

/// How one effect, or a family of them, is made.
struct Effect {
    std::vector<std::string> names; ///< with "*" for anything
    std::vector<Layer> layers;
    float room = 0.15f;
    float loudness = 1;
    float vary = 1.5f; ///< keys between one of a family and the next
    std::string text;  ///< as it stands in the file

    bool fits(const std::string& name) const;
};

/// Reads effects.txt; README.md explains it. Ends the program with the place of a fault.
std::vector<Effect> readEffects(const std::string& text, const std::string& fileName);

/// Effects of one family differ by the number at the end of their name.
Stereo perform(const Effect& effect, const std::string& name);

} // namespace sound
