#pragma once

#include "Json.h"
#include "drawing/Pen.h"

#include <string>
#include <vector>

namespace content {

/// How one picture is drawn: its name, its family's rule and the values of that rule.
struct Recipe {
    std::string name;
    std::string group;
    std::string family;
    std::string caption; ///< what is written on it
    double width = 0, height = 0;
    Json values;

    double number(const char* key, double otherwise = 0) const { return values[key].number(otherwise); }
    std::string text(const char* key, const std::string& otherwise = "") const
    {
        return values[key].text(otherwise);
    }
    bool flag(const char* key) const { return values[key].flag(); }
    art::Colour colour(const char* key, art::Colour otherwise) const;

    /// Changes whenever the picture would look different with the same drawing code.
    std::string key() const;
};

/// Reads all tables of pictures. A name may hold places: {0..9} and {01..12} count, {unit}, {element} and
/// {rarity} go through the game's units, elements and rarities, {unit:6} and {element:4} as numbers of so
/// many digits; the place's values join those of the recipe. So do those of the unit that a recipe names by
/// its number: "unit": 77. Each entry of its lists may name one too.
std::vector<Recipe> readRecipes(const std::string& contentFolder);

/// Draws the recipe's picture.
void draw(art::Pen& pen, const Recipe& recipe);

} // namespace content
