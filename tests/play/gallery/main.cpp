#include "host/Host.h"
#include "server/GameServer.h"
#include "tests/play/gallery/Gallery.h"

int main(int count, char** arguments)
{
    return host::play({"Gallery", [] { return std::make_unique<Gallery>(); }, &server::startServer}, count,
                      arguments);
}
