#pragma once

#include <functional>
#include <string>

namespace host {

/// Sends the log of engine, framework and game to a file, and warnings also to the terminal. `reader` sees
/// every line, on the thread that wrote it.
void openLog(const std::string& path, std::function<void(const std::string&)> reader);

/// From here on an abort leaves a report in this folder and prints its path. Memory faults leave one too:
/// that's Java's work, see `Shell::start`.
void reportCrashes(const std::string& folder);

} // namespace host
