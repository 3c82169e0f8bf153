#pragma once

#include <string>

namespace content {

/// The file that the game plays, from a script as story/README.md describes it. `name` is for reporting
/// mistakes.
std::string compileStory(const std::string& source, const std::string& name);

} // namespace content
