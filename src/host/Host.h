#pragma once

#include "engine/director/app.h"
#include "host/Folders.h"
#include "host/Options.h"
#include "host/script/Ways.h"

#include <functional>
#include <memory>

namespace host {

class Server;

/// What the host runs.
struct Game {
    std::string title;
    std::function<std::unique_ptr<engine::App>()> makeApp;
    /// Starts the stand-in servers over the player's files and the packed content; may be empty.
    std::function<std::unique_ptr<Server>(const Folders&)> startServer;
    /// Where the game keeps what it has downloaded; asked once the framework runs.
    std::function<std::string()> downloadFolder;
    Ways ways;
};

/// The whole of `main`: reads the arguments, gives the game what a phone would give it, and runs its frames
/// until it ends or its script does. The answer is the process's exit status.
int play(const Game& game, int count, char** arguments);

} // namespace host
