#pragma once

#include "engine/director/app.h"

/// The game as an application: what happens before its first screen, when the player leaves it and comes
/// back, and after the graphics were lost.
class AppDelegate : public engine::App {
public:
    bool launched() override;
    void wentToBackground() override;
    void cameToForeground() override;
    /// Tells those who keep graphics of their own by the notice "event_come_to_foreground".
    void contextRestored() override;
};
