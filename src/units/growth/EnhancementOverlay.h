#pragma once

#include "game/ui/dialog/ModalLayer.h"
#include "units/growth/UnitAutoCompManageLayer.h"

#include <span>

/// Units that have grown by their doubles, shown over a screen that waits meanwhile.
class EnhancementOverlay : public ModalLayer {
public:
    static void show(engine::Node* screen, std::span<const UnitAutoCompLayer::Card> cards,
                     const engine::Callback& ended);

    EnhancementOverlay() : ModalLayer({}) {}

private:
    void end(const engine::Callback& ended);
};
