#include "Files.h"
#include "Json.h"
#include "makers/Makers.h"

#include <filesystem>

namespace content {

namespace {

Product text(const std::string& name, const std::string& pack, const Json& json)
{
    std::string bytes = json.dump();
    return {name, pack, bytes, [bytes] { return bytes; }};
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
    return products;
}

} // namespace content
