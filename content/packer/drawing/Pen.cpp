/*
 * Turns chains of short drawing words into cairo calls on a picture that the pen owns. Path words
 * add to the current path, and painting words first let the paint set cairo's source and then fill
 * or stroke. Place, clip and dashes live in cairo's state and can be put back by a group; the path
 * and the share for fine ink live outside it. Gradients are read in the coordinates that hold at
 * the moment of painting, so they move and turn with the shape.
 */
#include "drawing/Pen.h"

#include <algorithm>
#include <cmath>

namespace art {

namespace {

// Used for the size of the surface and for the first scale, which have to agree for the picture to
// fill it exactly.
constexpr double kPixelsAPoint = 2;

} // namespace

Paint::Paint(Colour colour) : stops_{{0, colour}} {}

Paint Paint::down(double top, double bottom, Colour from, Colour to)
{
    return line({0, top}, {0, bottom}, {{0, from}, {1, to}});
}

Paint Paint::line(Spot from, Spot to, std::initializer_list<Stop> stops)
{
    Paint paint{Colour{}};
    paint.kind_ = Kind::Line;
    paint.from_ = from;
    paint.to_ = to;
    paint.stops_ = stops;
    return paint;
}

Paint Paint::round(Spot centre, double inner, double outer, std::initializer_list<Stop> stops)
{
    Paint paint = round(centre, centre, outer, stops);
    paint.inner_ = inner;
    return paint;
}

// The inner radius stays 0, so the colours start at the point `light` and end on the circle around
// `centre`.
Paint Paint::round(Spot light, Spot centre, double outer, std::initializer_list<Stop> stops)
{
    Paint paint{Colour{}};
    paint.kind_ = Kind::Round;
    paint.from_ = light;
    paint.to_ = centre;
    paint.outer_ = outer;
    paint.stops_ = stops;
    return paint;
}

void Paint::apply(cairo_t* cairo) const
{
    if (kind_ == Kind::Plain) {
        const Colour& c = stops_.front().colour;
        cairo_set_source_rgba(cairo, c.r, c.g, c.b, c.a);
        return;
    }
    cairo_pattern_t* pattern =
        kind_ == Kind::Line ? cairo_pattern_create_linear(from_.x, from_.y, to_.x, to_.y)
                            : cairo_pattern_create_radial(from_.x, from_.y, inner_, to_.x, to_.y, outer_);
    for (const Stop& stop : stops_)
        cairo_pattern_add_color_stop_rgba(pattern, stop.at, stop.colour.r, stop.colour.g, stop.colour.b,
                                          stop.colour.a);
    cairo_set_source(cairo, pattern);
    // cairo holds its own reference to the source, so ours can go right away.
    cairo_pattern_destroy(pattern);
}

Pen::Pen(double width, double height)
    : width_(width), height_(height),
      surface_(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, int(std::lround(width * kPixelsAPoint)),
                                          int(std::lround(height * kPixelsAPoint)))),
      cairo_(cairo_create(surface_))
{
    cairo_scale(cairo_, kPixelsAPoint, kPixelsAPoint);
    cairo_set_line_join(cairo_, CAIRO_LINE_JOIN_ROUND);
    cairo_set_line_cap(cairo_, CAIRO_LINE_CAP_ROUND);
}

Pen::~Pen()
{
    cairo_destroy(cairo_);
    cairo_surface_destroy(surface_);
}

Pen& Pen::move(double x, double y)
{
    cairo_move_to(cairo_, x, y);
    return *this;
}

Pen& Pen::line(double x, double y)
{
    cairo_line_to(cairo_, x, y);
    return *this;
}

Pen& Pen::curve(double x1, double y1, double x2, double y2, double x, double y)
{
    cairo_curve_to(cairo_, x1, y1, x2, y2, x, y);
    return *this;
}

// cairo raises `to` by full turns until it isn't below `from`: pi to 0 becomes pi to 2 pi. If
// there is a current point, a line joins it to the start of the arc.
Pen& Pen::arc(double x, double y, double r, double from, double to)
{
    cairo_arc(cairo_, x, y, r, from, to);
    return *this;
}

Pen& Pen::arcBack(double x, double y, double r, double from, double to)
{
    cairo_arc_negative(cairo_, x, y, r, from, to);
    return *this;
}

Pen& Pen::circle(double x, double y, double r)
{
    return oval(x, y, r, r);
}

Pen& Pen::oval(double x, double y, double rx, double ry, double turn)
{
    // The path survives the restore, but the scale doesn't, so a later stroke has the same width
    // all around. Both radii have to differ from 0.
    cairo_save(cairo_);
    cairo_translate(cairo_, x, y);
    cairo_rotate(cairo_, turn);
    cairo_scale(cairo_, rx, ry);
    cairo_new_sub_path(cairo_);
    cairo_arc(cairo_, 0, 0, 1, 0, 2 * M_PI);
    cairo_close_path(cairo_);
    cairo_restore(cairo_);
    return *this;
}

Pen& Pen::box(double x, double y, double w, double h, double r)
{
    // The radius is cut to half the shorter side: a box of 1.64 by 0.34 takes at most 0.17 and
    // then has half circles as ends.
    r = std::min({r, w / 2, h / 2});
    if (r <= 0) {
        cairo_rectangle(cairo_, x, y, w, h);
        return *this;
    }
    cairo_new_sub_path(cairo_);
    cairo_arc(cairo_, x + w - r, y + r, r, -M_PI / 2, 0);
    cairo_arc(cairo_, x + w - r, y + h - r, r, 0, M_PI / 2);
    cairo_arc(cairo_, x + r, y + h - r, r, M_PI / 2, M_PI);
    cairo_arc(cairo_, x + r, y + r, r, M_PI, 1.5 * M_PI);
    return close();
}

Pen& Pen::polygon(std::initializer_list<Spot> spots)
{
    cairo_new_sub_path(cairo_);
    for (const Spot& spot : spots)
        cairo_line_to(cairo_, spot.x, spot.y);
    return close();
}

// Corners alternate between r and r * inner, starting at the top. Five points make ten corners, 36
// degrees apart; with `inner` at 1 the result is an even polygon.
Pen& Pen::star(double x, double y, double r, double inner, int points, double turn)
{
    cairo_new_sub_path(cairo_);
    for (int i = 0; i < 2 * points; ++i) {
        const double angle = turn - M_PI / 2 + i * M_PI / points;
        const double reach = i % 2 ? r * inner : r;
        cairo_line_to(cairo_, x + std::cos(angle) * reach, y + std::sin(angle) * reach);
    }
    return close();
}

Pen& Pen::close()
{
    cairo_close_path(cairo_);
    return *this;
}

Pen& Pen::clear()
{
    cairo_new_path(cairo_);
    return *this;
}

Pen& Pen::fill(const Paint& paint)
{
    fillKeep(paint);
    return clear();
}

Pen& Pen::fillKeep(const Paint& paint)
{
    paint.apply(cairo_);
    cairo_fill_preserve(cairo_);
    return *this;
}

Pen& Pen::stroke(const Paint& paint, double width)
{
    strokeKeep(paint, width);
    return clear();
}

Pen& Pen::strokeKeep(const Paint& paint, double width)
{
    paint.apply(cairo_);
    cairo_set_line_width(cairo_, width);
    cairo_stroke_preserve(cairo_);
    return *this;
}

Pen& Pen::ink(const Paint& paint, double width)
{
    // The outline is centred on the edge, so half of its width covers the fill.
    return fillKeep(paint).stroke(kInk, width * fine_);
}

Pen& Pen::trace(double width)
{
    return stroke(kInk, width * fine_);
}

Pen& Pen::rope(const Paint& paint, double width, double edge)
{
    // The wider ink lies below and shows on both sides: width 0.4 with edge 0.13 needs 0.66 of
    // ink. The fine share thins only the edge.
    return strokeKeep(kInk, width + 2 * edge * fine_).stroke(paint, width);
}

Pen& Pen::fine(double share)
{
    fine_ = share;
    return *this;
}

Pen& Pen::clip()
{
    // Uses up the path and can only narrow the clip. It takes the end of a surrounding `apart` to
    // widen it again.
    cairo_clip(cairo_);
    return *this;
}

Pen& Pen::all(const Paint& paint)
{
    paint.apply(cairo_);
    cairo_paint(cairo_);
    return *this;
}

Pen& Pen::dashes(double on, double off)
{
    const double lengths[] = {on, off};
    // A count of 0 switches dashes off, which is what `on` = 0 asks for.
    cairo_set_dash(cairo_, lengths, on > 0 ? 2 : 0, 0);
    return *this;
}

Pen& Pen::shift(double x, double y)
{
    cairo_translate(cairo_, x, y);
    return *this;
}

Pen& Pen::zoom(double x, double y)
{
    cairo_scale(cairo_, x, y);
    return *this;
}

Pen& Pen::turn(double angle)
{
    cairo_rotate(cairo_, angle);
    return *this;
}

Pen& Pen::apart(const std::function<void()>& draw)
{
    cairo_save(cairo_);
    draw();
    cairo_restore(cairo_);
    // cairo's restore leaves the path alone, so it is dropped here. A path begun before the group
    // is lost as well.
    return clear();
}

Pen& Pen::pair(const std::function<void()>& draw)
{
    // The mirrored side is painted first, so the plain one lies on top where they overlap.
    for (double side : {-1.0, 1.0})
        apart([&] {
            zoom(side, 1);
            draw();
        });
    return *this;
}

Pen& Pen::veil(double opacity, const std::function<void()>& draw)
{
    // The group is painted on a layer of its own and faded once, so overlapping shapes don't shine
    // through each other.
    cairo_push_group(cairo_);
    apart(draw);
    cairo_pop_group_to_source(cairo_);
    cairo_paint_with_alpha(cairo_, opacity);
    return *this;
}

Pen& Pen::shadow(const std::function<void()>& path, double fall, double spread, double strength)
{
    return apart([&] {
        shift(0, fall);
        glow(path, kInk, spread, strength);
    });
}

Pen& Pen::glow(const std::function<void()>& path, Colour colour, double spread, double strength)
{
    // Wider and wider outlines of little strength add up to a soft edge.
    const int steps = std::max(3, int(std::ceil(spread * 1.5)));
    // Chosen so that all layers together reach `strength`: with 0.6 and 6 steps each gets 1 -
    // 0.4^(1/6), about 0.14. The limit of 0.98 matters because at 1 every layer would be opaque
    // and the edge hard.
    const double part = 1 - std::pow(1 - std::min(strength, 0.98), 1.0 / steps);
    for (int i = steps; i > 0; --i) {
        // The fill below uses up the path, so each round builds it anew.
        clear();
        path();
        strokeKeep(colour.with(part), 2 * spread * i / steps);
        fill(colour.with(part));
    }
    return *this;
}

} // namespace art
