#pragma once

#include "drawing/Colour.h"

#include <cairo.h>

#include <functional>
#include <initializer_list>
#include <vector>

namespace art {

struct Spot {
    double x = 0, y = 0;
};

struct Stop {
    double at;
    Colour colour;
};

/// What a shape is filled with: one colour, or a run of colours along a line or around a centre.
class Paint {
public:
    Paint(Colour colour);
    static Paint down(double top, double bottom, Colour from, Colour to);
    static Paint line(Spot from, Spot to, std::initializer_list<Stop> stops);
    static Paint round(Spot centre, double inner, double outer, std::initializer_list<Stop> stops);
    static Paint round(Spot light, Spot centre, double outer, std::initializer_list<Stop> stops);

    void apply(cairo_t* cairo) const;

private:
    enum class Kind { Plain, Line, Round };
    Kind kind_ = Kind::Plain;
    Spot from_, to_;
    double inner_ = 0, outer_ = 0;
    std::vector<Stop> stops_;
};

/// Draws on a picture. Lengths are points, y runs down, the origin is the upper left corner. A path is built
/// with the short words and then used up by `fill` or `stroke`; `fillKeep` and `strokeKeep` leave it for the
/// next one.
class Pen {
public:
    /// An empty picture of that many points, two pixels each.
    Pen(double width, double height);
    ~Pen();
    Pen(const Pen&) = delete;
    Pen& operator=(const Pen&) = delete;

    double width() const { return width_; }
    double height() const { return height_; }
    cairo_surface_t* surface() const { return surface_; }
    cairo_t* cairo() const { return cairo_; }

    // Paths
    Pen& move(double x, double y);
    Pen& line(double x, double y);
    Pen& curve(double x1, double y1, double x2, double y2, double x, double y);
    Pen& arc(double x, double y, double r, double from, double to);
    Pen& arcBack(double x, double y, double r, double from, double to);
    Pen& circle(double x, double y, double r);
    Pen& oval(double x, double y, double rx, double ry, double turn = 0);
    Pen& box(double x, double y, double w, double h, double r = 0);
    Pen& polygon(std::initializer_list<Spot> spots);
    Pen& star(double x, double y, double r, double inner = 0.45, int points = 5, double turn = 0);
    Pen& close();
    Pen& clear();

    // Using the path
    Pen& fill(const Paint& paint);
    Pen& fillKeep(const Paint& paint);
    Pen& stroke(const Paint& paint, double width);
    Pen& strokeKeep(const Paint& paint, double width);
    Pen& ink(const Paint& paint, double width); ///< fills, then draws the outline in ink
    Pen& trace(double width);                   ///< a line in ink
    /// A thick line of that width with an ink outline of `edge` on both sides.
    Pen& rope(const Paint& paint, double width, double edge);
    Pen& clip();
    Pen& all(const Paint& paint); ///< paints everything inside the clip
    Pen& dashes(double on, double off);
    /// From now on `ink`, `trace` and `rope` draw ink of that share of their width: large figures want finer
    /// ones.
    Pen& fine(double share);
    double fine() const { return fine_; }

    // Place and group
    Pen& shift(double x, double y);
    Pen& zoom(double x, double y);
    Pen& zoom(double s) { return zoom(s, s); }
    Pen& turn(double angle);

    /// Runs `draw` and forgets its clip and place afterwards.
    Pen& apart(const std::function<void()>& draw);
    /// Draws `draw` twice, the second time as in a mirror around x = 0.
    Pen& pair(const std::function<void()>& draw);
    /// Draws the group as one sheet of that opacity.
    Pen& veil(double opacity, const std::function<void()>& draw);
    /// A soft shadow below the shape that `path` makes.
    Pen& shadow(const std::function<void()>& path, double fall = 2.5, double spread = 4,
                double strength = 0.28);
    /// A soft light around the shape that `path` makes.
    Pen& glow(const std::function<void()>& path, Colour colour, double spread, double strength = 0.6);

private:
    double width_, height_;
    cairo_surface_t* surface_;
    cairo_t* cairo_;
    double fine_ = 1;
};

} // namespace art
