#pragma once

#include "engine/input/touch.h"
#include "game/core/Singleton.h"

/// Which fingers the game's buttons listen to. A screen on which two fingers would do harm restricts them to
/// the first one while it's open.
class TouchUtil : public Singleton<TouchUtil> {
public:
    enum class Mode { EveryFinger = 1, FirstFinger = 2 };

    void setMode(Mode mode) { mode_ = mode; }
    static bool checkTouchData(const engine::Touch* touch)
    {
        return getInstance()->mode_ != Mode::FirstFinger || touch->id() == 0;
    }

private:
    Mode mode_ = Mode::EveryFinger;
};
