#pragma once

#include <functional>
#include <string>

namespace host {

/// Sends the log of engine, framework and game to log.txt in this folder, and warnings also to the terminal,
/// at most 64 MB each. What comes several times in a row stands on the terminal once. A file that was `asked`
/// for takes the place of log.txt; it has no limit, and may be a link. The file begins anew unless the log
/// `goesOn` after a restart. `reader` sees every line, on the thread that wrote it.
void openLog(const std::string& folder, const std::string& asked, bool goesOn,
             std::function<void(const std::string&)> reader);

/// From here on a crash leaves a report in this folder and prints its path. To be called before Java starts,
/// which needs some memory faults for itself and passes on the others.
void reportCrashes(const std::string& folder);
/// Reports also functions that call each other without end on this thread: they have used up its stack, so
/// the handler gets one of its own. To be called after Java has started, since it brings its own handler.
void reportOverflows();

} // namespace host
