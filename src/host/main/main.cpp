#include "game/core/app/AppDelegate.h"
#include "host/Host.h"
#include "server/GameServer.h"

namespace {

/// What the player does on the server is kept beside their own files.
std::unique_ptr<host::Server> startServer(const host::Folders& folders)
{
    const std::string made = folders.content + "/..";
    return std::make_unique<server::GameServer>(server::GameServer::Places{
        .store = folders.data + "/server.db",
        .tables = made + "/tables",
        .installed = folders.content,
        .download = made + "/download",
    });
}

} // namespace

int main(int count, char** arguments)
{
    return host::play({"ヴゾ・グリムロック", [] { return std::make_unique<AppDelegate>(); }, startServer},
                      count, arguments);
}
