#include "Recipe.h"
#include "drawing/Creature.h"
#include "families/Families.h"

#include <gmock/gmock.h>

#include <set>

using namespace content;

namespace {

/// Which pixels of the picture are more than faintly covered, row by row.
std::vector<bool> outlineOf(const art::Pen& pen)
{
    cairo_surface_t* surface = pen.surface();
    cairo_surface_flush(surface);
    const auto* pixels = reinterpret_cast<const uint32_t*>(cairo_image_surface_get_data(surface));
    std::vector<bool> covered(
        size_t(cairo_image_surface_get_width(surface) * cairo_image_surface_get_height(surface)));
    for (size_t i = 0; i < covered.size(); ++i)
        covered[i] = pixels[i] >> 24 > 160;
    return covered;
}

/// How bright a pixel is, from 0 to 255.
int greyOf(const uint8_t* pixel)
{
    return (pixel[0] + 6 * pixel[1] + 3 * pixel[2]) / 10;
}

/// Where light and dark meet: what is left of a picture without its colours.
std::vector<bool> linesOf(const art::Pen& pen)
{
    constexpr int kContrast = 40;
    cairo_surface_t* surface = pen.surface();
    cairo_surface_flush(surface);
    const uint8_t* pixels = cairo_image_surface_get_data(surface);
    const auto greyAt = [&](int i) { return greyOf(pixels + 4 * i); };
    std::vector<bool> lines;
    for (int i = 1; i < cairo_image_surface_get_width(surface) * cairo_image_surface_get_height(surface); ++i)
        lines.push_back(std::abs(greyAt(i) - greyAt(i - 1)) > kContrast);
    return lines;
}

bool touchesAnEdge(const art::Pen& pen)
{
    const std::vector<bool> covered = outlineOf(pen);
    const auto width = size_t(cairo_image_surface_get_width(pen.surface()));
    for (size_t i = 0; i < covered.size(); ++i)
        if (covered[i] &&
            (i < width || i >= covered.size() - width || i % width == 0 || i % width == width - 1))
            return true;
    return false;
}

/// The share of what either covers that both cover.
double likeness(const std::vector<bool>& one, const std::vector<bool>& other)
{
    double both = 0, either = 0;
    for (size_t i = 0; i < one.size(); ++i) {
        both += one[i] && other[i];
        either += one[i] || other[i];
    }
    return both / either;
}

/// Of a place on the picture, in points from its upper left corner.
int brightnessAt(const art::Pen& pen, double x, double y)
{
    cairo_surface_t* surface = pen.surface();
    cairo_surface_flush(surface);
    return greyOf(cairo_image_surface_get_data(surface) +
                  int(2 * y) * cairo_image_surface_get_stride(surface) + 4 * int(2 * x));
}

/// Of the picture's middle.
int brightnessOf(const Recipe& recipe)
{
    art::Pen pen(recipe.width, recipe.height);
    draw(pen, recipe);
    return brightnessAt(pen, recipe.width / 2, recipe.height / 2);
}

/// On the ribbon of a unit's frame, where they follow the letters of its rarity.
int countStars(const Recipe& recipe)
{
    constexpr double kFirst = 160, kEnd = 270, kStep = 0.5;
    constexpr int kContrast = 12;
    art::Pen pen(recipe.width, recipe.height);
    draw(pen, recipe);
    const double middle = recipe.height - 32;
    const int ribbon = brightnessAt(pen, kEnd, middle);
    int stars = 0;
    bool wasOnStar = false;
    for (double x = kFirst; x < kEnd; x += kStep) {
        const bool isOnStar = std::abs(brightnessAt(pen, x, middle) - ribbon) > kContrast;
        stars += isOnStar && !wasOnStar;
        wasOnStar = isOnStar;
    }
    return stars;
}

} // namespace

TEST(Looks, NoUnitIsCutAtItsPicturesEdge)
{
    const std::set<std::string> families = {"unit piece",  "unit hero",  "unit bust",
                                            "beaten face", "stage face", "walk cells"};
    std::set<std::string> seen;
    for (const Recipe& recipe : readRecipes("content")) {
        if (!families.contains(recipe.family)) continue;
        art::Pen pen(recipe.width, recipe.height);
        draw(pen, recipe);
        EXPECT_FALSE(touchesAnEdge(pen)) << recipe.name;
        seen.insert(recipe.family);
    }
    EXPECT_EQ(seen, families);
}

// Many see red and green alike.
TEST(Looks, ElementsDifferWithoutTheirColours)
{
    const std::set<std::string> families = {"count disc", "strip", "value plate"};
    std::map<std::string, std::map<std::string, std::vector<bool>>> seen;
    for (const Recipe& recipe : readRecipes("content")) {
        if (!families.contains(recipe.family)) continue;
        if (recipe.family == "value plate" && !recipe.values["mark"]) continue; // a strip is beside it
        art::Pen pen(recipe.width, recipe.height);
        draw(pen, recipe);
        const std::vector<bool> lines = linesOf(pen);
        for (const auto& [name, other] : seen[recipe.family])
            EXPECT_LT(likeness(lines, other), 0.9) << recipe.name << " and " << name;
        seen[recipe.family][recipe.name] = lines;
    }
    EXPECT_EQ(seen.size(), families.size());
}

// The rows of a list are dim. Over the chosen one lies the brighter picture of its element.
TEST(Looks, AChosenAbilityStandsOut)
{
    std::map<std::string, int> brightness;
    for (const Recipe& recipe : readRecipes("content"))
        if (recipe.name.starts_with("unit_list_ability_")) brightness[recipe.name] = brightnessOf(recipe);
    const int closed = brightness.at("unit_list_ability_base_0002.png");
    for (const char* element : {"red", "blue", "green", "white", "black", "gold", "silver"}) {
        const std::string stem = "unit_list_ability_" + std::string(element);
        const int dim = std::max(closed, brightness.at(stem + "_0002.png"));
        EXPECT_GT(brightness.at(stem + ".png"), 1.2 * dim) << element;
    }
}

// Common units can break their limit fewer times.
TEST(Looks, AUnitsFrameHasAStarForEachLimitBreakToCome)
{
    const Json kinds = Json::load("content/data/kinds.json");
    std::set<int> rarities;
    for (const Recipe& recipe : readRecipes("content")) {
        if (recipe.family != "unit frame" || !recipe.flag("stars") || recipe.number("n") != 0) continue;
        const int rarity = int(recipe.number("rarity"));
        const Json& kind = kinds["rarities"].list().at(size_t(rarity - 1));
        EXPECT_EQ(countStars(recipe), kind["limit_breaks"].number()) << recipe.name;
        rarities.insert(rarity);
    }
    EXPECT_EQ(rarities.size(), kinds["rarities"].list().size());
}

// They lie on a button that is lit while a filter hides units.
TEST(Looks, TheWordsForSortingLetTheirButtonShow)
{
    for (const Recipe& recipe : readRecipes("content")) {
        if (!recipe.name.starts_with("cmn_btn_sortchange")) continue;
        art::Pen pen(recipe.width, recipe.height);
        draw(pen, recipe);
        const std::vector<bool> covered = outlineOf(pen);
        EXPECT_LT(std::ranges::count(covered, true), std::ssize(covered) / 2) << recipe.name;
    }
}

TEST(Looks, NoTwoUnitsShareAnOutline)
{
    const Json table = Json::load("content/data/units.json");
    std::map<std::string, std::vector<bool>> outlines;
    for (const Json& unit : table["units"].list()) {
        art::Pen pen(48, 56);
        drawFigure(pen.shift(24, 50).zoom(9), art::travellerOf(unit));
        const std::vector<bool> outline = outlineOf(pen);
        for (const auto& [name, other] : outlines)
            EXPECT_LT(likeness(outline, other), 0.88) << unit["name"].text() << " and " << name;
        outlines[unit["name"].text()] = outline;
    }
}
