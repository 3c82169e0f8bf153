#include "game/core/app/AppDelegate.h"
#include "host/Host.h"

int main(int count, char** arguments)
{
    return host::play({"ヴゾ・グリムロック", [] { return std::make_unique<AppDelegate>(); }, {}}, count,
                      arguments);
}
