/*
 * Makes bitmap fonts: for each one a picture with all letters in a row of equal cells, and a text
 * that tells where each letter lies and how far it advances. Both come from one Page, which
 * measures the letters when it is built, so picture and description can't disagree. The drawing
 * itself waits until the product is made.
 */
#include "Json.h"
#include "drawing/Png.h"
#include "drawing/Text.h"
#include "makers/Makers.h"

#include <cmath>
#include <cstdio>
#include <memory>

namespace content {

namespace {

/// Where each letter of one font stands on its page. Lengths are points.
struct Page {
    Json look;
    std::vector<std::string> letters;
    std::vector<double> advances;
    // The order matters: height is worked out from size, so size must be initialised before it.
    double size, cell, height;

    explicit Page(const Json& look)
        : look(look), size(look["size"].number()), cell(0), height(std::ceil(size * 1.2))
    {
        for (const Json& letter : look["letters"].list()) {
            letters.push_back(letter.text());
            advances.push_back(art::widthOf(shown(letter.text()), size, art::Weight::Black) +
                               look["spacing"].number());
            // All cells are as wide as the widest letter needs, with room for the outline. At size
            // 20 and an advance of 15 that is ceil(15 + 8) + 1 = 24 points.
            cell = std::max(cell, std::ceil(advances.back() + size * 0.4) + 1);
        }
    }

    /// A font for a counter shows its empty places as a faint "blank" letter.
    std::string shown(const std::string& letter) const
    {
        return letter == " " ? look["blank"].text(" ") : letter;
    }

    std::string picture() const
    {
        art::Pen pen(cell * double(letters.size()), height);
        for (size_t i = 0; i < letters.size(); ++i) {
            art::Lettering lettering;
            lettering.size = size;
            lettering.weight = art::Weight::Black;
            lettering.align = 0;
            lettering.outline = art::kInk;
            lettering.outlineWidth = size * 0.26;
            if (letters[i] == " ") {
                lettering.fill = art::rgb(0x7A3D08).with(0.35);
                lettering.outline = art::kInk.with(0);
            }
            art::write(pen, shown(letters[i]), cell * double(i) + size * 0.16, baseline(), lettering);
        }
        return art::toPng(pen.surface());
    }

    // At size 20 the height is 24 and the baseline lies at 12 + 7.4 = 19.4 points from the top.
    double baseline() const { return height / 2 + size * 0.37; }

    /// Counts in pixels, two a point.
    std::string description(const std::string& name) const
    {
        const auto pixels = [](double points) { return int(std::lround(points * 2)); };
        char line[256];
        std::snprintf(line, sizeof line, "common lineHeight=%d\npage id=0 file=\"%s.png\"\n", pixels(height),
                      name.c_str());
        std::string text = line;
        for (size_t i = 0; i < letters.size(); ++i) {
            // The negative xoffset takes back the inset of size * 0.16 that picture() draws with,
            // so the two must change together. At size 20 the inset is 3.2 points, which gives -6
            // pixels.
            std::snprintf(line, sizeof line,
                          "char id=%d x=%d y=0 width=%d height=%d xoffset=%d yoffset=0 xadvance=%d page=0\n",
                          static_cast<unsigned char>(letters[i][0]), pixels(cell * double(i)), pixels(cell),
                          pixels(height), -pixels(size * 0.16), pixels(advances[i]));
            text += line;
        }
        return text;
    }
};

} // namespace

std::vector<Product> makePictureLetters(const std::string& contentFolder)
{
    std::vector<Product> products;
    const std::string code = codeStamp(contentFolder + "/packer");
    const Json fonts = Json::load(contentFolder + "/art/letters.json");
    for (const auto& [name, look] : fonts.members()) {
        // Both functions below share this page and keep it alive after the loop.
        const auto page = std::make_shared<const Page>(look);
        const std::string key = look.dump() + code, pack = look["pack"].text();
        products.push_back({name + ".png", pack, key, [page] { return page->picture(); }});
        products.push_back(
            {name + ".fnt", pack, key, [page, name = name] { return page->description(name); }});
    }
    return products;
}

} // namespace content
