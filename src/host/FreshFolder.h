#pragma once

#include <string>

namespace host {

/// An empty folder among the machine's temporary files, for a game that keeps nothing. The game removes it
/// when it ends; those of games that were killed go when the next one is made.
std::string makeFreshFolder();

} // namespace host
