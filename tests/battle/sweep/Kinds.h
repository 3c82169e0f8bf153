#pragma once

#include <string>
#include <vector>

/// One line of the enums in `src/battle/kinds/`.
struct NamedKind {
    std::string name;
    int number = 0;
};

/// All lines of the enum with that name, such as "ActionType".
std::vector<NamedKind> kindsOf(const std::string& family);
