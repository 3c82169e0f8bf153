#include "Recipe.h"

#include "Files.h"
#include "families/Families.h"

#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <sstream>

namespace content {

namespace {

/// A name with its places filled, and the values that came with them.
struct Filled {
    std::string name;
    Json values;
};

struct Places {
    Json units, elements, rarities;
};

std::vector<Filled> fillCount(const std::string& head, const std::string& range, const std::string& tail)
{
    std::vector<Filled> all;
    const size_t dots = range.find("..");
    const int digits = range[0] == '0' ? int(dots) : 1;
    for (int n = std::atoi(range.c_str()); n <= std::atoi(range.c_str() + dots + 2); ++n) {
        char number[16];
        std::snprintf(number, sizeof number, "%0*d", digits, n);
        Json values;
        values.set("n", double(n));
        all.push_back({head + number + tail, values});
    }
    return all;
}

/// "off|on": the states of one picture.
std::vector<Filled> fillStates(const std::string& head, const std::string& states, const std::string& tail)
{
    std::vector<Filled> all;
    std::istringstream words(states);
    for (std::string state; std::getline(words, state, '|');) {
        Json values;
        values.set("state", state);
        all.push_back({head + state + tail, values});
    }
    return all;
}

std::vector<Filled> fillFrom(const std::string& head, const Json& list, const char* key,
                             const std::string& tail, size_t digits = 0)
{
    std::vector<Filled> all;
    for (const Json& item : list.list()) {
        std::string id = item[key].kind() == Json::Kind::Number ? item[key].dump() : item[key].text();
        id.insert(0, digits > id.size() ? digits - id.size() : 0, '0');
        all.push_back({head + id + tail, item});
    }
    return all;
}

std::vector<Filled> fillPlaces(const std::string& name, const Places& places)
{
    const size_t open = name.find('{');
    if (open == std::string::npos) return {{name, {}}};
    const size_t shut = name.find('}', open);
    const std::string head = name.substr(0, open), tail = name.substr(shut + 1);
    const std::string place = name.substr(open + 1, shut - open - 1);

    const size_t colon = place.find(':');
    const std::string list = place.substr(0, colon);
    const size_t digits = colon == std::string::npos ? 0 : std::stoul(place.substr(colon + 1));

    const std::vector<Filled> first =
        list == "unit"      ? fillFrom(head, places.units, "number", tail, digits)
        : list == "element" ? fillFrom(head, places.elements, digits > 0 ? "code" : "element", tail, digits)
        : list == "rarity"  ? fillFrom(head, places.rarities, "short", tail)
        : place.find('|') != std::string::npos ? fillStates(head, place, tail)
                                               : fillCount(head, place, tail);
    std::vector<Filled> all;
    for (const Filled& one : first)
        for (Filled& more : fillPlaces(one.name, places))
            all.push_back({more.name, one.values.under(more.values)});
    return all;
}

Json unitNumbered(const Json& units, double number)
{
    for (const Json& unit : units.list())
        if (unit["number"].number() == number) return unit;
    if (number != 0) fail("there is no unit " + Json(number).dump());
    return {};
}

/// The values over those of the unit that they name; likewise each entry of their lists.
Json withUnits(const Json& values, const Json& units)
{
    Json whole = unitNumbered(units, values["unit"].number()).under(values);
    for (const auto& [key, value] : values.members()) {
        std::vector<Json> entries;
        for (const Json& entry : value.list())
            entries.push_back(entry["unit"] ? withUnits(entry, units) : entry);
        if (!entries.empty()) whole.set(key, Json(std::move(entries)));
    }
    return whole;
}

/// Where to look for a slip: "art/pictures/units.json, coin_7.png of unit 7".
std::string placeOf(const Recipe& recipe)
{
    const Json& unit = recipe.values["number"];
    return "art/pictures/" + recipe.group.substr(0, recipe.group.find(':')) + ".json, " + recipe.name +
           (unit ? " of unit " + unit.dump() : "");
}

void readGroup(const std::string& group, const Json& table, const Json& captions, const Places& places,
               std::vector<Recipe>& recipes)
{
    Json shared = table;
    shared.set("pictures", {});
    std::vector<std::pair<std::string, Json>> pictures = table["pictures"].members();
    for (const Json& name : table["pictures"].list())
        pictures.emplace_back(name.text(), Json());

    for (const auto& [pattern, own] : pictures) {
        for (const Filled& filled : fillPlaces(pattern, places)) {
            Recipe recipe;
            recipe.name = filled.name;
            recipe.group = group;
            const Task task(placeOf(recipe));
            const Json values = shared.under(filled.values).under(own);
            const Json& state = values["state"];
            recipe.values = withUnits(values.under(values[state.text()]), places.units);
            recipe.family = recipe.text("family");
            // All states of a picture say the same.
            recipe.caption = captions[state ? pattern.substr(0, pattern.find("_{"))
                                            : recipe.name.substr(0, recipe.name.rfind('.'))]
                                 .text();
            const std::vector<Json>& size = recipe.values["size"].list();
            if (size.size() != 2) fail("it has no size");
            recipe.width = size[0].number();
            recipe.height = size[1].number();
            recipes.push_back(std::move(recipe));
        }
    }
}

} // namespace

art::Colour Recipe::colour(const char* key, art::Colour otherwise) const
{
    const std::string hex = text(key);
    return hex.empty() ? otherwise : art::colourOf(hex);
}

std::string Recipe::key() const
{
    return family + "\n" + caption + "\n" + values.dump();
}

std::vector<Recipe> readRecipes(const std::string& contentFolder)
{
    const std::string art = contentFolder + "/art/";
    const Json captions = Json::load(art + "captions.json");
    const Json lists = Json::load(art + "places.json");
    const Places places{Json::load(contentFolder + "/data/units.json")["units"], lists["elements"],
                        lists["rarities"]};

    std::vector<Recipe> recipes;
    for (const std::string& path : filesBelow(art + "pictures", ".json")) {
        const Json groups = Json::load(path);
        for (const auto& [group, table] : groups.members())
            readGroup(std::filesystem::path(path).stem().string() + ": " + group, table, captions, places,
                      recipes);
    }
    return recipes;
}

void draw(art::Pen& pen, const Recipe& recipe)
{
    const Task task(placeOf(recipe));
    for (const art::Family& family : art::families()) {
        if (recipe.family == family.name) {
            family.draw(pen, recipe);
            return;
        }
    }
    fail("there is no family \"" + recipe.family + '"');
}

} // namespace content
