#include "host/Host.h"
#include "tests/play/playground/Playground.h"

int main(int count, char** arguments)
{
    return host::play({"Playground", [] { return std::make_unique<Playground>(); }, {}}, count, arguments);
}
