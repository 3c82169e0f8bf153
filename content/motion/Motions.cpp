#include "content/motion/Motions.h"

#include "Files.h"
#include "content/motion/Motion.h"

#include <cstdio>
#include <cstdlib>
#include <sstream>

namespace content {
namespace {

[[noreturn]] void stop(const std::string& place, const std::string& mistake)
{
    std::fprintf(stderr, "%s: %s\n", place.c_str(), mistake.c_str());
    std::exit(1);
}

} // namespace

std::vector<MotionFile> bakeMotions(const std::string& contentFolder, const std::string& folder)
{
    const std::string home = contentFolder + "/motion/";
    std::vector<MotionFile> files;
    std::string pack;
    std::istringstream lines(readFile(home + "names.txt"));
    for (std::string line; std::getline(lines, line);) {
        std::istringstream words(line.substr(0, line.find('#')));
        std::string name, script;
        if (!(words >> name >> script)) continue;
        if (name == "pack") {
            pack = script;
            continue;
        }
        motion::Values values;
        for (std::string pair; words >> pair;) {
            const size_t equals = pair.find('=');
            if (equals == pair.npos) stop(name, "'" + pair + "' isn't a value");
            values[pair.substr(0, equals)] = pair.substr(equals + 1);
        }
        const std::string path = home + "scripts/" + script + ".motion";
        std::string mistake;
        const auto bytes = compileMotion(readFile(path), mistake, values);
        if (!bytes) stop(path + " for " + name, mistake);
        writeFile(folder + "/" + name, std::string(bytes->begin(), bytes->end()));
        files.push_back({name, pack});
    }
    return files;
}

} // namespace content
