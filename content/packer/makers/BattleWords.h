#pragma once

#include <string>
#include <vector>

namespace content {

/// What the battle would pass over in the text of a skill's or a gadget's file: keys that it doesn't read,
/// and codes that have no name in battle/kinds. Each begins with `where`.
std::vector<std::string> problemsOfSkill(const std::string& json, const std::string& where);
std::vector<std::string> problemsOfGadget(const std::string& json, const std::string& where);

} // namespace content
