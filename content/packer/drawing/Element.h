#pragma once

#include "drawing/Pen.h"

#include <string>

namespace art {

/// One of the seven elements: its colours from light to dark and the colour of its mark.
struct Element {
    std::string name;
    Colour light, dark, mark;
};
const Element& elementOf(const std::string& name);

/// The round badge that tells an element by colour and shape.
void drawElementMark(Pen& pen, const Element& element, double x, double y, double r);
/// Only the shape of the mark, in the current place, about 1 high.
void elementShape(Pen& pen, const Element& element, const Paint& paint);

} // namespace art
