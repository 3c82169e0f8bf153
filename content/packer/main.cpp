// pack: makes the sample game's files out of what lies in content/.

#include "Files.h"
#include "Maker.h"
#include "Missing.h"
#include "Packs.h"
#include "Sheets.h"
#include "Workshop.h"

#include <chrono>
#include <cstdio>
#include <string>

namespace {

const char kUsage[] =
    "pack [--content DIR] [--code DIR] [--out DIR] [--sheet DIR] [--missing]\n"
    "  --content DIR  where recipes, tables and texts are (content)\n"
    "  --code DIR     where the game's code is, which reads them (src)\n"
    "  --out DIR      gets four folders (build): content, which is installed with the "
    "game, download, which the\n"
    "                 content host serves, tables, which the game server reads, and made, where "
    "every file lies\n"
    "                 by itself\n"
    "  --sheet DIR    also draws all pictures of a group on one page, with their names\n"
    "  --missing      also lists the files that the code names and nobody makes\n";

// The defaults hold for flags that aren't given, and are relative to the folder that the program
// is started in. While sheet is empty, no sheets are drawn.
struct Options {
    std::string content = "content", code = "src", out = "build", sheet;
    bool listsMissing = false;
};

// Finds the member that a flag's value belongs to, then copies the next argument into it; a flag
// given twice keeps its last value. False means an unknown name or a last flag without its value,
// and options may by then be partly filled.
bool read(int count, char** arguments, Options& options)
{
    for (int i = 1; i < count; ++i) {
        const std::string name = arguments[i];
        if (name == "--missing") {
            options.listsMissing = true;
            continue;
        }
        std::string* value = name == "--content" ? &options.content
                             : name == "--code"  ? &options.code
                             : name == "--out"   ? &options.out
                             : name == "--sheet" ? &options.sheet
                                                 : nullptr;
        // An unknown name stops here before i moves; a known one steps on to its value. With "pack
        // --out", count is 2 and i goes from 1 to 2, so there is no value to take.
        if (!value || ++i == count) return false;
        *value = arguments[i];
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
    const std::vector<content::Product> products = content::allProducts(options.content);
    content::failOver(content::missingInContent(products, options.content), "nobody makes these files:");
    content::failOver(content::unreadKeys(options.content, options.code),
                      "no code reads these keys; are they misspelt?");
    const std::string made = options.out + "/made";
    // This has to come before packAll and drawSheets, which are both given the folder that it
    // fills.
    const size_t fresh = content::makeAll(products, made);
    const size_t packs =
        content::packAll(products, made, options.out + "/content", options.out + "/download");
    content::copyTables(options.content, options.out + "/tables");
    // The clock stops here, so the time printed leaves out the sheets and the list of missing
    // names.
    const std::chrono::duration<double> time = std::chrono::steady_clock::now() - start;
    std::printf("%zu files, %zu made anew, %zu archives written, %.1f s\n", products.size(), fresh, packs,
                time.count());

    if (!options.sheet.empty())
        content::drawSheets(content::readRecipes(options.content), made, options.sheet);
    // The list goes to stdout and leaves the exit code at 0.
    if (options.listsMissing)
        for (const std::string& line : content::missingNames(products, options.code))
            std::puts(line.c_str());
}
