/*
 * Hands the host a factory for the gallery and the local server's start function.
 */
#include "host/Host.h"
#include "host/main/LocalServer.h"
#include "tests/play/gallery/Gallery.h"

int main(int count, char** arguments)
{
    return host::play({"Gallery", [] { return std::make_unique<Gallery>(); }, &LocalServer::start}, count,
                      arguments);
}
