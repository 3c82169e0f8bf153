#include "tests/battle/sweep/Kinds.h"

#include <fstream>
#include <regex>

std::vector<NamedKind> kindsOf(const std::string& family)
{
    static const std::regex kLine("^    (\\w+) = (\\d+),.*");
    std::vector<NamedKind> kinds;
    std::ifstream file("src/battle/kinds/" + family + ".h");
    for (std::string line; std::getline(file, line);)
        if (std::smatch match; std::regex_match(line, match, kLine))
            kinds.push_back({match[1], std::stoi(match[2])});
    return kinds;
}
