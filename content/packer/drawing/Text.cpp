/*
 * Measures and writes text with cairo, using fonts that FreeType opens on first use in each
 * thread. Text is decoded from UTF-8 and cut into runs that share a font, and layOut either
 * measures the runs or adds their outlines to the path. write measures first, squeezes the text
 * into its room, then traces and paints it; writeLines and writeNumber both go through it. A font
 * that cannot be opened, or text that would be squeezed too far, ends the program.
 */
#include "drawing/Text.h"

#include "Files.h"

#include <cairo-ft.h>
#include <ft2build.h>
#include FT_FREETYPE_H

#include <array>
#include <vector>

namespace art {

namespace {

// Indexed by int(Weight), so the order here must follow that enum, and main_ needs one place for
// each path.
const char* const kLetters[] = {
    "/usr/share/fonts/opentype/mplus/Mplus1-Medium.otf",
    "/usr/share/fonts/opentype/mplus/Mplus1-Bold.otf",
    "/usr/share/fonts/opentype/mplus/Mplus1-Black.otf",
};
constexpr double kNarrowest = 0.5; // of the letters' own width

const char kOtherLetters[] = "/usr/share/fonts/opentype/noto/NotoSansCJK-Bold.ttc";

/// An opened font file. FreeType's faces belong to one thread, so every drawing thread opens its own.
struct Face {
    FT_Face file = nullptr;
    cairo_font_face_t* face = nullptr;
};

class Faces {
public:
    Faces() { FT_Init_FreeType(&library_); }

    const Face& main(Weight weight) { return open(main_[int(weight)], kLetters[int(weight)]); }
    const Face& other() { return open(other_, kOtherLetters); }

private:
    const Face& open(Face& face, const char* path)
    {
        // A set file marks the font as already open. The Face stays at the same address from then
        // on, and runs relies on that when it compares pointers.
        if (face.file) return face;
        if (FT_New_Face(library_, path, 0, &face.file)) {
            content::fail(std::string("there is no font ") + path);
        }
        face.face = cairo_ft_font_face_create_for_ft_face(face.file, FT_LOAD_NO_HINTING);
        return face;
    }

    FT_Library library_ = nullptr;
    std::array<Face, 3> main_;
    Face other_;
};

Faces& faces()
{
    // Lives as long as the process: cairo keeps its own hold on the faces.
    thread_local Faces* faces = new Faces;
    return *faces;
}

struct Run {
    const Face* face;
    std::string text;
};

// Reads one UTF-8 character and moves at past it. The bytes C3 A9 give 3 << 6 | 0x29 = 0xE9, and
// at grows by 2. Bytes beyond the end count as 0, and at may then pass the size, so callers must
// loop with < and not with !=.
uint32_t next(const std::string& text, size_t& at)
{
    const auto byte = [&](size_t i) { return i < text.size() ? uint8_t(text[i]) : 0u; };
    const uint32_t first = byte(at);
    const int more = first < 0x80 ? 0 : first < 0xE0 ? 1 : first < 0xF0 ? 2 : 3;
    uint32_t code = more ? first & (0x3F >> more) : first;
    for (int i = 1; i <= more; ++i)
        code = code << 6 | (byte(at + i) & 0x3F);
    at += more + 1;
    return code;
}

/// The text cut where the font changes, because the main one lacks a character.
std::vector<Run> runs(const std::string& text, Weight weight)
{
    std::vector<Run> runs;
    for (size_t at = 0; at < text.size();) {
        const size_t start = at;
        const uint32_t code = next(text, at);
        const Face& main = faces().main(weight);
        // A character that neither font has also goes to the second one.
        const Face& face = FT_Get_Char_Index(main.file, code) ? main : faces().other();
        if (runs.empty() || runs.back().face != &face) runs.push_back({&face, ""});
        runs.back().text += text.substr(start, at - start);
    }
    return runs;
}

// Starts at (0, 0) and returns the sum of the advances. With draw set it only extends the current
// path, and painting is left to the caller. Measuring and drawing share this code so that their
// widths agree.
double layOut(cairo_t* cairo, const std::vector<Run>& runs, double size, bool draw)
{
    double x = 0;
    cairo_set_font_size(cairo, size);
    for (const Run& run : runs) {
        cairo_set_font_face(cairo, run.face->face);
        cairo_text_extents_t extents;
        cairo_text_extents(cairo, run.text.c_str(), &extents);
        if (draw) {
            cairo_move_to(cairo, x, 0);
            cairo_text_path(cairo, run.text.c_str());
        }
        x += extents.x_advance;
    }
    return x;
}

} // namespace

std::string missingLetters(const std::string& text)
{
    std::string missing;
    for (size_t at = 0; at < text.size();) {
        const size_t start = at;
        const uint32_t code = next(text, at);
        // Control characters such as line breaks are not reported. A missing letter is listed as
        // often as it occurs.
        if (code >= ' ' && !FT_Get_Char_Index(faces().main(Weight::Bold).file, code) &&
            !FT_Get_Char_Index(faces().other().file, code))
            missing += text.substr(start, at - start);
    }
    return missing;
}

double widthOf(const std::string& text, double size, Weight weight)
{
    // Measuring needs a cairo context but no picture, so each thread keeps one tiny pen for it.
    static thread_local Pen* ruler = new Pen(1, 1);
    return layOut(ruler->cairo(), runs(text, weight), size, false);
}

double write(Pen& pen, const std::string& text, double x, double baseline, const Lettering& lettering)
{
    const std::vector<Run> parts = runs(text, lettering.weight);
    const double natural = layOut(pen.cairo(), parts, lettering.size, false);
    // A room of 0 means no limit. Text 100 wide in a room of 60 is squeezed to 0.6; at 130 it
    // would be 0.46, below kNarrowest, and the program ends.
    const double squeeze = lettering.room > 0 && natural > lettering.room ? lettering.room / natural : 1;
    if (squeeze < kNarrowest) content::fail('"' + text + "\" is too long to be read in its place");
    const double width = natural * squeeze;
    const double outline = lettering.outlineWidth > 0 ? lettering.outlineWidth : lettering.size * 0.25;

    pen.clear().apart([&] {
        // Align 0 starts the text at x, 0.5 centres it and 1 ends it there.
        pen.shift(x - width * lettering.align, baseline);
        pen.apart([&] {
            pen.zoom(squeeze, 1);
            layOut(pen.cairo(), parts, lettering.size, true);
            // Widest first, because each layer covers the middle of the one before. Strokes lie
            // half outside the letters, so at size 20 the default outline of 5 shows 2.5 and the
            // edge reaches 4.75.
            if (lettering.edge.a > 0) pen.strokeKeep(lettering.edge, outline * 1.9);
            if (lettering.outline.a > 0) pen.strokeKeep(lettering.outline, outline);
            // Cairo has already fixed the points of the path, so this moves only the paint that
            // follows.
            cairo_translate(pen.cairo(), 0, -baseline); // gradients are given in the picture's own heights
            pen.fill(lettering.fill);
        });
    });
    return width;
}

void writeLines(Pen& pen, const std::string& text, double x, double middle, double lineHeight,
                const Lettering& lettering)
{
    std::vector<std::string> lines{""};
    for (char c : text) {
        if (c == '\n')
            lines.emplace_back();
        else
            lines.back() += c;
    }
    // Centres the block of lines around middle; 0.36 of the size brings a baseline down from the
    // middle of its letters. Three lines of height 20 and size 20 around 100 get 87.2, 107.2 and
    // 127.2. Each line is squeezed on its own.
    double baseline = middle - (lines.size() - 1) * lineHeight / 2 + lettering.size * 0.36;
    for (const std::string& line : lines) {
        write(pen, line, x, baseline, lettering);
        baseline += lineHeight;
    }
}

void writeNumber(Pen& pen, const std::string& digits, double x, double baseline, double size, Colour top,
                 Colour foot, Colour edge, double align)
{
    Lettering look;
    look.size = size;
    look.weight = Weight::Black;
    look.align = align;
    look.outline = edge;
    look.outlineWidth = size * 0.17;
    look.edge = kInk;
    // These heights are the picture's own, which works only because write moves the origin back
    // before it fills.
    look.fill = Paint::down(baseline - size * 0.75, baseline, top, foot);
    write(pen, digits, x, baseline, look);
}

} // namespace art
