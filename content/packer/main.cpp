// pack: makes the sample game's files out of the recipes and tables in content/.

#include "Pictures.h"

#include <chrono>
#include <cstdio>
#include <string>

namespace {

const char kUsage[] = "pack [--content DIR] [--out DIR] [--sheet DIR]\n"
                      "  --content DIR  where the recipes and tables are (content)\n"
                      "  --out DIR      where the game finds its files (build/assets)\n"
                      "  --sheet DIR    also draws all pictures of a group on one page, with their names\n";

struct Options {
    std::string content = "content", out = "build/assets", sheet;
};

bool read(int count, char** arguments, Options& options)
{
    for (int i = 1; i < count; i += 2) {
        const std::string name = arguments[i];
        std::string* value = name == "--content" ? &options.content
                             : name == "--out"   ? &options.out
                             : name == "--sheet" ? &options.sheet
                                                 : nullptr;
        if (!value || i + 1 == count) return false;
        *value = arguments[i + 1];
    }
    return true;
}

} // namespace

int main(int count, char** arguments)
{
    Options options;
    if (!read(count, arguments, options)) {
        std::fputs(kUsage, stderr);
        return 2;
    }
    const auto start = std::chrono::steady_clock::now();
    const std::vector<content::Recipe> recipes = content::readRecipes(options.content);
    const size_t drawn = content::drawPictures(recipes, options.out);
    if (!options.sheet.empty()) content::drawSheets(recipes, options.out, options.sheet);
    const std::chrono::duration<double> time = std::chrono::steady_clock::now() - start;
    std::printf("%zu pictures, %zu drawn, %.1f s\n", recipes.size(), drawn, time.count());
}
