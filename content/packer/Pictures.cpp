#include "Pictures.h"

#include "Files.h"
#include "drawing/Png.h"
#include "drawing/Text.h"

#include <algorithm>
#include <atomic>
#include <cctype>
#include <map>
#include <thread>

namespace content {

namespace {

/// What each picture was last drawn from, beside the pictures in one file.
class Stamps {
public:
    explicit Stamps(const std::string& path) : path_(path)
    {
        const std::string text = readFile(path);
        for (size_t at = 0; at + 18 <= text.size();) {
            const size_t end = text.find('\n', at);
            stamps_[text.substr(at + 17, end - at - 17)] = text.substr(at, 16);
            at = end + 1;
        }
    }

    bool holds(const std::string& name, const std::string& stamp) const
    {
        const auto found = stamps_.find(name);
        return found != stamps_.end() && found->second == stamp;
    }

    void keep(const std::map<std::string, std::string>& stamps) const
    {
        std::string text;
        for (const auto& [name, stamp] : stamps)
            text += stamp + " " + name + "\n";
        writeFile(path_, text);
    }

private:
    std::string path_;
    std::map<std::string, std::string> stamps_;
};

} // namespace

void onAllCores(size_t count, const std::function<void(size_t)>& work)
{
    std::atomic<size_t> next{0};
    std::vector<std::jthread> threads;
    for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); ++i)
        threads.emplace_back([&] {
            for (size_t at = next++; at < count; at = next++)
                work(at);
        });
}

size_t drawPictures(const std::vector<Recipe>& recipes, const std::string& folder)
{
    const Stamps stamps(folder + "/.drawn");
    const uint64_t code = hashOf(readFile("/proc/self/exe"));
    std::map<std::string, std::string> fresh;
    std::vector<const Recipe*> due;
    for (const Recipe& recipe : recipes) {
        const std::string stamp = hex(hashOf(recipe.key(), code));
        if (!stamps.holds(recipe.name, stamp) || !exists(folder + "/" + recipe.name)) due.push_back(&recipe);
        fresh[recipe.name] = stamp;
    }
    // The largest first, so that no core waits for one of them at the end.
    std::stable_sort(due.begin(), due.end(), [](const Recipe* a, const Recipe* b) {
        return a->width * a->height > b->width * b->height;
    });
    onAllCores(due.size(), [&](size_t i) {
        art::Pen pen(due[i]->width, due[i]->height);
        draw(pen, *due[i]);
        writeFile(folder + "/" + due[i]->name, art::toPng(pen.surface()));
    });
    if (!due.empty()) stamps.keep(fresh);
    return due.size();
}

void drawSheets(const std::vector<Recipe>& recipes, const std::string& pictures, const std::string& folder)
{
    std::vector<std::vector<const Recipe*>> groups;
    for (const Recipe& recipe : recipes) {
        if (groups.empty() || groups.back().front()->group != recipe.group) groups.emplace_back();
        groups.back().push_back(&recipe);
    }
    onAllCores(groups.size(), [&](size_t g) {
        constexpr double kWidth = 640, kGap = 10, kName = 9;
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
