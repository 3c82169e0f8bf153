#pragma once

#include "game/ui/dialog/ModalLayer.h"
#include "units/growth/UnitAutoCompManageLayer.h"

#include <span>

/// Units that have grown by their doubles, shown over a screen that waits meanwhile.
class EnhancementOverlay : public ModalLayer {
public:
    static void show(engine::Node* screen, std::span<const UnitAutoCompLayer::Card> cards,
                     const engine::Callback& ended);
    /// The last unit stays over the screen, also after `ended`.
    static void showAndStay(engine::Node* screen, std::span<const UnitAutoCompLayer::Card> cards,
                            const engine::Callback& ended);

    EnhancementOverlay() : ModalLayer({}) {}

private:
    void begin(engine::Node* screen, std::span<const UnitAutoCompLayer::Card> cards,
               const engine::Callback& ended);
    void end(const engine::Callback& ended);
};
