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
/// fresh one, in which the log lies too. Makes what is missing, and closes data and logs to the machine's
/// other users: the player's key lies there. Only a folder that was asked for and was there keeps its rights.
Folders findFolders(const std::string& data, bool temporary);

/// Why nothing can be kept in the folder, such as "Read-only file system"; empty while all is well.
std::string problemWith(const std::string& folder);

/// What in the player's folder would have the game write or delete outside it, as one that somebody else has
/// filled may hold: a link, or a database's journal that ends with the name of a file. Empty in a folder that
/// only the game has filled.
std::string wayOutOf(const std::string& folder);

/// Keeps the player's files for this process until it ends, however it ends. What it writes from here on, no
/// other user can read, wherever it lies, but for a script's pictures. False when another game has them.
bool claim(const Folders& folders);

} // namespace host
