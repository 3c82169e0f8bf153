#pragma once

#include <string>

namespace host {

/// Where things lie on this machine.
struct Folders {
    std::string data;    ///< the player's files
    std::string logs;    ///< the log and the reports of crashes
    std::string packed;  ///< all that the packer made
    std::string content; ///< what of it is installed with the game
};

/// `data` is the folder that was asked for. Without one it's the player's own, or for `temporary` runs a
/// fresh one, in which the log lies too. Makes what is missing.
Folders findFolders(const std::string& data, bool temporary);

} // namespace host
