/*
 * Looks up an element's colours by name and draws its sign. elementShape builds a path for the
 * name and fills it with the caller's paint at the end; drawElementMark lays that shape, in the
 * element's mark colour, on a round badge. Shapes lie around (0, 0), so the caller moves and zooms
 * the pen first.
 */
#include "drawing/Element.h"

#include <cmath>

namespace art {

namespace {

const Element kElements[] = {
    {"red", rgb(0xF2503B), rgb(0x8E1F22), kPaper},
    {"blue", rgb(0x3C9BF5), rgb(0x174A94), kPaper},
    {"green", rgb(0x3FBF6A), rgb(0x15633A), kPaper},
    {"white", rgb(0xFFF1B8), rgb(0xB88A2E), rgb(0x6B4A12)},
    {"black", rgb(0x7A5CC9), rgb(0x2B1B5A), kPaper},
    {"gold", rgb(0xFFC53D), rgb(0x9A5A00), kPaper},
    {"silver", rgb(0xC9D8E6), rgb(0x5B7087), rgb(0x2F4257)},
    {"material", rgb(0xB9A58A), rgb(0x6B5840), kPaper},
};

} // namespace

const Element& elementOf(const std::string& name)
{
    for (const Element& element : kElements)
        if (element.name == name) return element;
    // An unknown name gets the first row, red, so the order of the table matters there.
    return kElements[0];
}

void elementShape(Pen& pen, const Element& element, const Paint& paint)
{
    const std::string& e = element.name;
    pen.clear();
    if (e == "red") {
        // Three tongues and a hollow heart, or it would be a drop from afar.
        pen.move(0, 1).curve(-0.95, 1, -1.05, 0.1, -0.72, -0.5).line(-0.42, -0.1);
        pen.curve(-0.45, -0.7, -0.1, -1, 0.35, -1.2).curve(0.15, -0.75, 0.3, -0.45, 0.45, -0.2);
        pen.line(0.8, -0.5).curve(1.05, 0.2, 0.9, 1, 0, 1).close();
        // Runs the other way round than the outline, which keeps the hollow open when both are
        // filled.
        pen.move(0, 0.78).curve(0.5, 0.78, 0.35, 0.35, 0.05, 0.05).curve(-0.35, 0.35, -0.5, 0.78, 0, 0.78);
    } else if (e == "blue") {
        pen.move(0, -1.05)
            .curve(0.3, -0.4, 0.8, 0, 0.75, 0.4)
            .curve(0.7, 1.1, -0.7, 1.1, -0.75, 0.4)
            .curve(-0.8, 0, -0.3, -0.4, 0, -1.05);
    } else if (e == "green") {
        pen.move(-0.85, 0.85)
            .curve(-1, -0.6, 0.1, -1, 0.95, -0.9)
            .curve(1, 0.3, 0.3, 1, -0.55, 0.72)
            .line(-0.75, 1);
    } else if (e == "white") {
        for (int i = 0; i < 8; ++i) {
            const double a = i * M_PI / 4;
            pen.move(std::cos(a) * 0.66, std::sin(a) * 0.66).line(std::cos(a) * 1.0, std::sin(a) * 1.0);
        }
        // The rays are open lines without an area, so they are stroked here; the fill at the end
        // paints only the disc.
        pen.stroke(paint, 0.24);
        pen.circle(0, 0, 0.44);
    } else if (e == "black") {
        // The inner arc goes back along a smaller circle, set off to the upper right. The two
        // nearly meet: at the top the outer one ends near (0.45, -0.84) and the inner one begins
        // near (0.41, -0.92).
        pen.arc(0, 0, 0.95, 0.6, 5.2).arcBack(0.42, -0.2, 0.72, 4.7, 0.95);
    } else if (e == "gold") {
        pen.move(-0.95, 0.7)
            .line(-0.95, -0.55)
            .line(-0.42, 0.05)
            .line(0, -0.85)
            .line(0.42, 0.05)
            .line(0.95, -0.55)
            .line(0.95, 0.7);
    } else if (e == "silver") {
        pen.move(0, -1.1)
            .line(0.28, -0.75)
            .line(0.28, 0.35)
            .line(0.7, 0.35)
            .line(0.7, 0.6)
            .line(0.16, 0.6)
            .line(0.16, 1.05);
        pen.line(-0.16, 1.05)
            .line(-0.16, 0.6)
            .line(-0.7, 0.6)
            .line(-0.7, 0.35)
            .line(-0.28, 0.35)
            .line(-0.28, -0.75);
    } else {
        pen.polygon({{0, -0.9}, {0.85, -0.4}, {0.85, 0.5}, {0, 0.95}, {-0.85, 0.5}, {-0.85, -0.4}});
    }
    pen.close().fill(paint);
}

void drawElementMark(Pen& pen, const Element& element, double x, double y, double r)
{
    pen.circle(x, y, r).ink(Paint::down(y - r, y + r, lighter(element.light, 0.15), element.dark), r * 0.18);
    pen.apart([&] {
        // Green's tip at (0.95, -0.9) is 1.31 from the middle; 0.6 of that is 0.79, still inside
        // the badge.
        pen.shift(x, y).zoom(r * 0.6);
        elementShape(pen, element, element.mark);
    });
}

} // namespace art
