#pragma once

#include "host/Options.h"

#include <memory>
#include <string>

namespace host {

/// Where the pictures of the game appear. It owns the GL context, which belongs to the thread that opened it.
class Screen {
public:
    virtual ~Screen() = default;

    /// Hands over what the player did since the last call: fingers, keys and text go to `engine::Input`, the
    /// rest is answered.
    struct Events {
        bool closed = false;     ///< the player closes the game
        bool background = false; ///< nobody can see the window
    };
    virtual Events takeEvents() { return {}; }
    /// Shows the picture that was drawn. A window may wait here for the display.
    virtual void present() {}
    /// Throws the GL context away and makes a new one, as a phone does at times.
    virtual bool renewContext() = 0;

    /// Null with one log line when it can't be opened. Without a size it is as large as the pictures are
    /// sharp, or larger where the desktop enlarges what it shows.
    static std::unique_ptr<Screen> openWindow(const std::string& title, std::optional<WindowSize> size);
    /// Draws into memory; needs no display.
    static std::unique_ptr<Screen> openHeadless(std::optional<WindowSize> size);
};

} // namespace host
