#include "game/core/app/AppDelegate.h"
#include "host/Host.h"
#include "server/GameServer.h"

int main(int count, char** arguments)
{
    return host::play(
        {"ヴゾ・グリムロック", [] { return std::make_unique<AppDelegate>(); }, &server::startServer}, count,
        arguments);
}
