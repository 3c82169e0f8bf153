#pragma once

#include "engine/director/app.h"

/// The game as an application: what happens before its first screen, when the player leaves it and comes
/// back, and after the graphics were lost.
class AppDelegate : public engine::App {
public:
    bool launched() override;
    void wentToBackground() override;
    void cameToForeground() override;
    /// Draws the pictures beside the design area anew, and posts the notice "event_come_to_foreground" for
    /// whoever keeps graphics of their own; nobody does today.
    void contextRestored() override;
};
