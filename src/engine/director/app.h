#pragma once

namespace engine {

/// The game as the host sees it. The game derives one class and makes one object of it, which must outlive
/// the last frame; the host then calls the `Director`, and the director calls these.
class App {
public:
    /// The one that was made last, or null.
    static App* get();

    App();
    virtual ~App();
    App(const App&) = delete;
    App& operator=(const App&) = delete;

    /// The window and the graphics context are there: set up, and push the first scene. With false the game
    /// ends.
    virtual bool launched() = 0;
    /// No frame runs from here to `cameToForeground`. The game may be killed in between: save now.
    virtual void wentToBackground() {}
    virtual void cameToForeground() {}
    /// The graphics context was lost, and all that the engine draws has been rebuilt. What the game keeps on
    /// the graphics card by itself it must rebuild here.
    virtual void contextRestored() {}
};

} // namespace engine
