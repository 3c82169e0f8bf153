#include "Sheets.h"

#include "Files.h"
#include "Workshop.h"
#include "drawing/Png.h"
#include "drawing/Text.h"

#include <algorithm>
#include <cctype>

namespace content {

void drawSheets(const std::vector<Recipe>& recipes, const std::string& pictures, const std::string& folder)
{
    std::vector<std::vector<const Recipe*>> groups;
    for (const Recipe& recipe : recipes) {
        if (groups.empty() || groups.back().front()->group != recipe.group) groups.emplace_back();
        groups.back().push_back(&recipe);
    }
    onAllCores(groups.size(), [&](size_t g) {
        constexpr double kWidth = 1000, kGap = 10, kName = 9;
        struct Place {
            const Recipe* recipe;
            double x, y;
        };
        std::vector<Place> places;
        double x = kGap, y = 24, line = 0;
        for (const Recipe* recipe : groups[g]) {
            const double w = std::max(recipe->width, std::min(120.0, art::widthOf(recipe->name, 6)));
            if (x + w > kWidth - kGap && x > kGap) {
                x = kGap;
                y += line + kGap + kName;
                line = 0;
            }
            places.push_back({recipe, x, y});
            x += w + kGap;
            line = std::max(line, recipe->height);
        }
        art::Pen page(kWidth, y + line + kGap + kName);
        page.all(art::rgb(0x5E7488));
        art::Lettering title;
        title.align = 0;
        art::write(page, groups[g].front()->group, kGap, 16, title);
        for (const Place& place : places) {
            page.apart([&] {
                page.shift(place.x, place.y).zoom(0.5);
                cairo_surface_t* picture =
                    cairo_image_surface_create_from_png((pictures + "/" + place.recipe->name).c_str());
                cairo_set_source_surface(page.cairo(), picture, 0, 0);
                cairo_paint(page.cairo());
                cairo_surface_destroy(picture);
            });
            art::Lettering name;
            name.size = 6;
            name.align = 0;
            name.room = 120;
            art::write(page, place.recipe->name, place.x, place.y + place.recipe->height + 7, name);
        }
        std::string file = groups[g].front()->group;
        std::replace_if(
            file.begin(), file.end(), [](char c) { return !std::isalnum(static_cast<unsigned char>(c)); },
            '_');
        writeFile(folder + "/" + file + ".png", art::toPng(page.surface()));
    });
}

} // namespace content
