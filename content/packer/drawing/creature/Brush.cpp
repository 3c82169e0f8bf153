/*
 * Turns shapes written as text into cairo paths and paints them in one common style. ShapeReader
 * breaks the text into runs of curves, follow() replays these on the pen, and the painting methods
 * stroke and fill the result. Two values apply to whatever is painted inside the steps of at() and
 * stretched(): the size, which governs the ink, and the stretch, which governs the shapes. Both
 * methods put the old value back afterwards.
 */
#include "drawing/creature/Brush.h"

#include "Files.h"

#include <cctype>
#include <charconv>
#include <cmath>

namespace art::creature {

namespace {

constexpr double kOutline = 0.058;
constexpr Colour kShade = rgb(0x4A2470);

/// A piece of a shape: where it begins, then three spots for each curve.
struct Run {
    // The count is always 1 + 3n, also for straight lines; follow() and mirrored() rely on it.
    std::vector<Spot> spots;
    bool isClosed = false;

    // Turns a bend with one control spot into the equal curve with two, each two thirds of the way
    // towards `over`. From (0, 0) over (3, 3) to (6, 0) they become (2, 2) and (4, 2).
    void bendTo(Spot over, Spot to)
    {
        const auto towards = [&](Spot end) {
            return Spot{(end.x + 2 * over.x) / 3, (end.y + 2 * over.y) / 3};
        };
        spots.insert(spots.end(), {towards(spots.back()), towards(to), to});
    }

    /// It runs backwards, so that it turns the same way and leaves no hole where the two overlap.
    Run mirrored() const
    {
        Run image{{spots.rbegin(), spots.rend()}, isClosed};
        for (Spot& spot : image.spots)
            spot.x = -spot.x;
        return image;
    }
};

// Four curves, one for each quarter; `k` is the usual handle length that brings such a curve close
// to a circle.
Run oval(Spot middle, Spot radius)
{
    constexpr double k = 0.5523;
    Run run{{{1, 0},
             {1, k},
             {k, 1},
             {0, 1},
             {-k, 1},
             {-1, k},
             {-1, 0},
             {-1, -k},
             {-k, -1},
             {0, -1},
             {k, -1},
             {1, -k},
             {1, 0}},
            true};
    for (Spot& spot : run.spots)
        spot = {middle.x + spot.x * radius.x, middle.y + spot.y * radius.y};
    return run;
}

class ShapeReader {
public:
    explicit ShapeReader(Shape shape) : whole_(shape), rest_(shape) {}

    std::vector<Run> read()
    {
        for (char letter = 0; skipSpaces();) {
            if (std::isupper(rest_[0]) || rest_[0] == '|' || rest_[0] == '&') {
                letter = rest_[0];
                rest_.remove_prefix(1);
            }
            obey(letter);
            // The letter stays in force for further numbers, except that more spots after an M are
            // lines. After Z, | or & it is cleared, so stray numbers there fail.
            letter = letter == 'M' ? 'L' : Shape("LQCO").find(letter) != Shape::npos ? letter : 0;
        }
        return runs_;
    }

private:
    void obey(char letter)
    {
        // Every letter but M and O adds to a run or copies one, so there must be one already.
        if (runs_.empty() && letter != 'M' && letter != 'O') stop();
        switch (letter) {
        case 'M': return runs_.push_back({{spot()}});
        case 'L': return lineTo(spot());
        case 'Q': {
            // Read in a statement of its own because the order in which function arguments are
            // evaluated is not fixed. Within braces it is, so spot() can read x and y in one go.
            const Spot over = spot();
            return runs_.back().bendTo(over, spot());
        }
        case 'C': return add({spot(), spot(), spot()});
        case 'O': {
            const Spot middle = spot();
            return runs_.push_back(oval(middle, spot()));
        }
        case '|': {
            // The image begins opposite the run's last spot. A line leads there, then the image's
            // curves lead back to the spot opposite the start, and Z closes the rest.
            const std::vector<Spot> back = runs_.back().mirrored().spots;
            lineTo(back.front());
            add({back.begin() + 1, back.end()});
            [[fallthrough]];
        }
        case 'Z': runs_.back().isClosed = true; return;
        case '&':
            // The count is taken beforehand, since the loop itself makes the list longer.
            for (size_t i = 0, count = runs_.size(); i < count; ++i)
                runs_.push_back(runs_[i].mirrored());
            return;
        default: stop();
        }
    }

    void add(const std::vector<Spot>& spots)
    {
        runs_.back().spots.insert(runs_.back().spots.end(), spots.begin(), spots.end());
    }

    void lineTo(Spot to) { add({runs_.back().spots.back(), to, to}); }

    bool skipSpaces()
    {
        while (rest_.starts_with(' '))
            rest_.remove_prefix(1);
        return !rest_.empty();
    }

    double number()
    {
        skipSpaces();
        double value = 0;
        // Reading ends at the first character that cannot belong to the number, and from_chars
        // skips no spaces itself.
        const auto [end, error] = std::from_chars(rest_.data(), rest_.data() + rest_.size(), value);
        if (error != std::errc{}) stop();
        rest_.remove_prefix(size_t(end - rest_.data()));
        return value;
    }

    Spot spot() { return {number(), number()}; }

    [[noreturn]] void stop() const { content::fail("this is no shape: " + std::string(whole_)); }

    Shape whole_, rest_;
    std::vector<Run> runs_;
};

} // namespace

void unknownWord(const std::string& word)
{
    content::fail("no creature can be drawn with \"" + word + "\"");
}

// Keeps references to the pen and the creature, so both must outlive the brush. `fur` has to be
// declared before `dark` and `light`, which are computed from it.
Brush::Brush(Pen& pen, const Creature& creature)
    : pen(pen), who(creature), fur(creature.fur), dark(darker(fur, 0.5)), light(mix(fur, kPaper, 0.82)),
      cloth(creature.cloth), trim(creature.trim), glow(lighter(creature.element.light, 0.25))
{
}

Pen& Brush::follow(Shape shape)
{
    cairo_save(pen.cairo());
    pen.clear().zoom(stretch_.x, stretch_.y);
    for (const auto& [s, isClosed] : ShapeReader(shape).read()) {
        pen.move(s[0].x, s[0].y);
        for (size_t i = 1; i + 2 < s.size(); i += 3)
            pen.curve(s[i].x, s[i].y, s[i + 1].x, s[i + 1].y, s[i + 2].x, s[i + 2].y);
        if (isClosed) pen.close();
    }
    // cairo does not save the path along with its state. The path keeps its stretched form while
    // the stretch itself is gone, so strokes come out evenly thick.
    cairo_restore(pen.cairo());
    return pen;
}

void Brush::part(Shape shape, Colour colour)
{
    Extent box;
    cairo_path_extents(follow(shape).cairo(), &box.left, &box.top, &box.right, &box.bottom);
    // The fill covers the inner half of the stroke and any ink between overlapping pieces. This
    // leaves kOutline on the outside and the shaded colour as the ground for the shadow.
    pen.strokeKeep(kInk, ink(2 * kOutline)).fill(mix(colour, kShade, 0.26));
    // A ball 0.36 across gets 0.16 * 0.36 = 0.058, while large things stop at 0.11.
    const double shadow = std::min(0.11, 0.16 * std::min(box.right - box.left, box.bottom - box.top));
    inside(shape, [&] {
        // The clip stays where it is while the lit copy moves up and left, which bares the shaded
        // ground along the foot and the right side.
        pen.shift(-0.55 * shadow, -shadow);
        patch(shape,
              Paint::line({0, box.top}, {0, box.bottom},
                          {{0, lighter(colour, 0.26)}, {0.5, colour}, {1, mix(colour, kShade, 0.05)}}));
    });
}

void Brush::patch(Shape shape, const Paint& paint)
{
    follow(shape).fill(paint);
}

void Brush::line(Shape shape, Colour colour, double width)
{
    follow(shape).stroke(colour, width);
}

void Brush::rope(Shape shape, Colour colour, double width)
{
    follow(shape).strokeKeep(kInk, width + ink(2 * kOutline)).stroke(mix(colour, kShade, 0.2), width);
    pen.apart([&] {
        // For a level rope of width 0.5 the lit line is 0.37 wide and sits 0.05 higher, leaving
        // 0.115 of shade below and 0.015 above.
        pen.shift(-0.08 * width, -0.1 * width);
        line(shape, colour, width * 0.74);
    });
}

void Brush::star(double x, double y, double r, Colour colour)
{
    pen.star(x, y, r, 0.5).strokeKeep(kInk, ink(1.6 * kOutline));
    pen.fill(Paint::down(y - r, y + r, lighter(colour, 0.5), colour));
}

void Brush::sparkle(double x, double y, double r, Colour colour)
{
    pen.star(x, y, r, 0.28, 4).fill(colour);
}

void Brush::emblem(double x, double y, double r, Colour colour)
{
    pen.apart([&] { elementShape(pen.shift(x, y).zoom(r), who.element, colour); });
}

void Brush::shine(double x, double y, double r, Colour colour)
{
    pen.circle(x, y, r).fill(Paint::round({x, y}, 0, r, {{0.4, colour}, {1, colour.with(0)}}));
}

void Brush::at(Spot place, double size, double turn, const Steps& steps)
{
    const double before = size_;
    // ink() divides by this root and the zoom multiplies by the full size. At size 0.25 the
    // outline thus shrinks to a half, not to a quarter.
    size_ *= std::sqrt(size);
    pen.apart([&] {
        pen.shift(place.x, place.y).turn(turn).zoom(size);
        steps();
    });
    size_ = before;
}

void Brush::inside(Shape shape, const Steps& steps)
{
    pen.apart([&] {
        follow(shape).clip();
        steps();
    });
}

void Brush::stretched(Spot by, const Steps& steps)
{
    const Spot before = stretch_;
    // Replaces an outer stretch instead of multiplying with it. Only what goes through follow() is
    // affected: star() and sparkle() keep their form.
    stretch_ = by;
    steps();
    stretch_ = before;
}

} // namespace art::creature
