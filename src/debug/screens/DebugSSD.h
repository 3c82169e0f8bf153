#pragma once

#include "game/core/screen/GXScene.h"

#include <string>

class GXSSPlayerKemo;

/// Plays one animation and goes back.
class DebugSSD : public gorvanBase::GXScene<DebugSSD> {
public:
    static inline std::string sFileName; ///< of the animation to play next

    void initScene() override;
    void update(float seconds) override;

private:
    GXSSPlayerKemo* player_ = nullptr; // child
};
