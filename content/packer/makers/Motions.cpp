/*
 * Turns each entry of the list of animations into a product that compiles its script when asked.
 * The list is read from top to bottom, and an entry belongs to the last pack line above it. Values
 * at the end of an entry are handed to the compiler, so one script can give several animations.
 */
#include "Files.h"
#include "content/motion/Motion.h"
#include "makers/Makers.h"

#include <sstream>

namespace content {

namespace {

/// The rest of a line in names.txt: "width=26 light=part_glow_rose.png".
motion::Values valuesIn(std::istream& words, const std::string& name)
{
    motion::Values values;
    for (std::string pair; words >> pair;) {
        const size_t equals = pair.find('=');
        if (equals == pair.npos) fail(name + ": '" + pair + "' isn't a value");
        values[pair.substr(0, equals)] = pair.substr(equals + 1);
    }
    return values;
}

} // namespace

/// motion/names.txt lists the animations; many share a script.
std::vector<Product> makeMotions(const std::string& contentFolder)
{
    const std::string folder = contentFolder + "/motion/", code = codeStamp(folder);
    std::vector<Product> products;
    std::string pack;
    std::istringstream lines(readFile(folder + "names.txt"));
    for (std::string line; std::getline(lines, line);) {
        std::istringstream words(line.substr(0, line.find('#')));
        std::string name, script;
        // Blank lines, comments and single words end here.
        if (!(words >> name >> script)) continue;
        if (name == "pack") {
            pack = script;
            continue;
        }
        const std::string path = folder + "scripts/" + script + ".motion", text = readFile(path);
        // The values are read now, so a malformed pair fails while the list is read; mistakes in
        // the script show only when the product is made.
        const auto make = [=, values = valuesIn(words, name)] {
            std::string mistake;
            const auto bytes = compileMotion(text, mistake, values);
            if (!bytes) fail(path + " for " + name + ": " + mistake);
            return std::string(bytes->begin(), bytes->end());
        };
        products.push_back({name, pack, line + text + code, make});
    }
    return products;
}

} // namespace content
