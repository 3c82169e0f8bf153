#include "game/ui/download/InterruptedQuest.h"

namespace {
InterruptedQuest* named = nullptr;
}

void InterruptedQuest::use(InterruptedQuest* quest)
{
    named = quest;
}

InterruptedQuest* InterruptedQuest::get()
{
    return named && named->exists() ? named : nullptr;
}
