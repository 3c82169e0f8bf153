#pragma once

#include "engine/base/geometry.h"

#include <cstdint>
#include <string>

namespace engine {

/// The one door for what the player does: the host calls it on the frame thread at any time, and the game
/// hears of it at the start of the next frame, in order of arrival.
class Input {
public:
    static Input& get();

    /// `finger` is any number that names the finger until it's lifted. Places are design points, y upward
    /// (`View` turns window pixels into them).
    void touchBegan(int64_t finger, Point at);
    void touchMoved(int64_t finger, Point at);
    void touchEnded(int64_t finger, Point at);
    void touchCancelled(int64_t finger);

    void backKey();

    /// Finished text, from a key, an input method or the clipboard (UTF-8).
    void text(std::string committed);
    /// What an input method shows before the player has decided; empty when it's done or given up.
    void composition(std::string unfinished);
    void backspace();
    void returnKey();

    /// Hands everything over; the director calls it in the frame's first step.
    void deliver();
    /// Takes every finger off the glass at once, as when the game goes to the background.
    void cancelTouches();
};

} // namespace engine
