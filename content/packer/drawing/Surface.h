#pragma once

#include "drawing/Pen.h"

#include <string>

// The surfaces that everything in the game is made of: pressable plates, panels, bars.

namespace art {

/// A colour scheme for things that can be pressed. Gold means go on, quiet stay or back, rose careful, teal
/// choose. Berry, ember, leaf, lake and plum mean nothing: they are deep enough for cards with white letters.
struct Tone {
    Colour light, dark;
};
Tone toneOf(const std::string& name);
/// A colour as recipes write it: "F3A04E".
Colour colourOf(const std::string& hex);

/// A plate on its darker lip, with one soft highlight. The lip stands 3 points below the box.
void plate(Pen& pen, double x, double y, double w, double h, double r, Tone tone);

/// A panel of night inside a paper rim with a double edge. `shade` is how far it is lighter below its top and
/// darker above its foot.
void nightPanel(Pen& pen, double x, double y, double w, double h, double r, double shade = 34);
/// A panel of paper with a double edge, for dark text.
void paperPanel(Pen& pen, double x, double y, double w, double h, double r);

/// The ribbon behind a title.
void ribbon(Pen& pen, double x, double y, double w, double h, Tone tone);

/// A dark pit for gauges and numbers.
void pit(Pen& pen, double x, double y, double w, double h, double r);
/// The coloured filling of a gauge with its light.
void filling(Pen& pen, double x, double y, double w, double h, Colour top, Colour foot);

/// A string of small festival flags that hang `h` points down from it.
void pennants(Pen& pen, double x, double y, double w, double h);
/// Lettering for captions on pressable things: paper with an outline in the tone's own dark.
struct Lettering captionOn(Tone tone, double size, double room);

} // namespace art
