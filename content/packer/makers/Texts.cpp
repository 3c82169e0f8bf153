#include "Files.h"
#include "Json.h"
#include "makers/Makers.h"

#include <cstdio>
#include <filesystem>

namespace content {

namespace {

Product text(const std::string& name, const std::string& pack, const Json& json)
{
    std::string bytes = json.dump();
    return {name, pack, bytes, [bytes] { return bytes; }};
}

std::string numbered(const char* pattern, int number)
{
    char name[64];
    std::snprintf(name, sizeof name, pattern, number);
    return name;
}

/// What a unit says and which groups it belongs to: its own lines, else those of its animal.
void addUnitTexts(const std::string& folder, std::vector<Product>& products)
{
    const Json units = Json::load(folder + "units.json")["units"], lines = Json::load(folder + "lines.json");
    for (const Json& unit : units.list()) {
        const int number = int(unit["number"].number());
        const Json& own = lines[unit["name"].text()];
        products.push_back(text(numbered("character_serif_%06d.json", number), "character",
                                own ? own : lines[unit["animal"].text()]));
        products.push_back(text(numbered("attribute_%05d.json", number), "character", Json::parse("{}", "")));
    }
}

} // namespace

/// data/packs.json tells where the files of each folder go. They lose their spaces on the way.
std::vector<Product> makeTexts(const std::string& contentFolder)
{
    std::vector<Product> products;
    const std::string folder = contentFolder + "/data/";
    const Json packs = Json::load(folder + "packs.json");
    for (const auto& [part, pack] : packs.members())
        for (const char* ending : {".json", ".ccbi"})
            for (const std::string& path : filesBelow(folder + part, ending))
                products.push_back(
                    text(std::filesystem::path(path).filename(), pack.text(), Json::load(path)));
    addUnitTexts(folder, products);
    return products;
}

} // namespace content
