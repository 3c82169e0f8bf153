#pragma once

#include "drawing/Pen.h"

#include <string>

namespace art {

enum class Weight { Medium, Bold, Black };

/// How a line of lettering looks. Over pictures it gets an outline of a quarter of its size, on paper none.
struct Lettering {
    double size = 12;
    Paint fill = kPaper;
    Weight weight = Weight::Bold;
    double align = 0.5;            ///< 0 starts at x, 0.5 has its middle there, 1 ends there
    double room = 0;               ///< squeezed to this width, by half at most; 0: as wide as it gets
    Colour outline = kInk.with(0); ///< none when transparent
    double outlineWidth = 0;       ///< 0: a quarter of the size
    Colour edge = kInk.with(0);    ///< a second outline around the first one
};

/// Writes one line whose letters stand on `baseline`; returns the width it took.
double write(Pen& pen, const std::string& text, double x, double baseline, const Lettering& lettering);

/// Writes lines separated by \n around the middle of the given spot.
void writeLines(Pen& pen, const std::string& text, double x, double middle, double lineHeight,
                const Lettering& lettering);

double widthOf(const std::string& text, double size, Weight weight = Weight::Bold);

/// The characters that none of the fonts has: they would show as empty boxes.
std::string missingLetters(const std::string& text);

/// A number that matters: filled from light to dark and edged twice.
void writeNumber(Pen& pen, const std::string& digits, double x, double baseline, double size, Colour top,
                 Colour foot, Colour edge, double align = 0.5);

} // namespace art
