#include "game/ui/dialog/isCovered.h"

#include "game/ui/dialog/ModalLayer.h"

bool isCovered(const engine::Node* screen)
{
    for (engine::Node* node : screen->children())
        if (as<ModalLayer>(node)) return true;
    return false;
}
