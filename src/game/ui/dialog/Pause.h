#pragma once

#include "game/ui/dialog/ModalLayer.h"

/// Keeps touches and the back key from a screen whose parts change places. Nobody sees it, and it lasts until
/// it's removed.
class Pause : public ModalLayer {
public:
    static engine::Ref<Pause> begin(engine::Node* screen)
    {
        constexpr int kOverAll = 1'000'000; // also over what comes meanwhile
        const auto pause = engine::make<Pause>();
        pause->takeInput(screen);
        screen->addChild(pause, kOverAll);
        return pause;
    }
    Pause() : ModalLayer({}) {}
};
