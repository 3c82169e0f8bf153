#pragma once

#include "game/ui/dialog/ModalLayer.h"

/// Black over a screen that begins or ends. Meanwhile the screen takes no touch and no back key.
class Curtain : public ModalLayer {
public:
    // Where it hangs in a screen with a `MainFrame`.
    static constexpr int kBelowBars = 0;
    static constexpr int kOverFoot = 1; ///< but below header and footer
    static constexpr int kOverAll = 1'000'000;

    /// It fades, gives the input back and is gone. It may hang still for a moment before.
    static void rise(engine::Node* screen, float seconds, const engine::Callback& risen, float wait = 0,
                     int z = kBelowBars);
    /// It comes and stays.
    static void fall(engine::Node* screen, float seconds, int z, const engine::Callback& fallen);

    Curtain() : ModalLayer({}) {}

private:
    /// Gives the cloth, which is to be faded.
    engine::Node* hang(engine::Node* screen, int z, int opacity);
};
