#pragma once

#include "drawing/Pen.h"

#include <string>

namespace art {

/// Draws the sign of that name around (x, y), about 2 r wide and high, in full colours with an ink outline.
/// Ends the program when there is no such sign.
void drawIcon(Pen& pen, const std::string& name, double x, double y, double r);

/// The same on a shield as large: protection from what the sign stands for.
void drawShieldedIcon(Pen& pen, const std::string& name, double x, double y, double r);

} // namespace art
