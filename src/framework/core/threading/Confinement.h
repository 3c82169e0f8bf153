#pragma once

namespace gorvanBase::Threading {

/// From here on this process can only work on its memory and on the files that it has open: it opens no other
/// file, starts no program, talks to nobody new and ends no process. Whatever else it asks the system for
/// fails. False when this machine sets no such limits; then all is as before.
bool confineThisProcess();

} // namespace gorvanBase::Threading
