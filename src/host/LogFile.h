#pragma once

#include <functional>
#include <string>

namespace host {

/// Sends the log of engine, framework and game to a file, and warnings also to the terminal. `reader` sees
/// every line, on the thread that wrote it. The file begins anew unless the log `goesOn` after a restart.
void openLog(const std::string& path, bool goesOn, std::function<void(const std::string&)> reader);

/// From here on a crash leaves a report in this folder and prints its path. To be called before Java starts,
/// which needs some memory faults for itself and passes on the others.
void reportCrashes(const std::string& folder);
/// Reports also functions that call each other without end on this thread: they have used up its stack, so
/// the handler gets one of its own. To be called after Java has started, since it brings its own handler.
void reportOverflows();

} // namespace host
