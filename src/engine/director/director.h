#pragma once

#include "engine/scene/scene.h"

#include <cstdint>
#include <functional>
#include <mutex>
#include <vector>

namespace engine {

class Label;

/// Keeps the time, and shows one scene of a stack.
///
/// A frame is always 1/60 s for the game, however long it really took. In this order: input; posted
/// functions; actions; updates, then timers; the change of scene; the beginning of new actions; drawing; the
/// end of objects that nobody holds. The stack changes at once, the stage in its turn, so code after
/// `replace` runs on living objects, and a scene's destructor runs after its successor was built.
class Director {
public:
    static constexpr float kFrameSeconds = 1.0f / 60;

    static Director& get();
    Director(); // only for `get`
    ~Director();

    // --- Scenes

    /// Puts a scene on top of the stack, also the first one. The one below is covered: it stands still, isn't
    /// drawn and gets no input, but can be built upon.
    void push(const Ref<Scene>& scene);
    /// Uncovers the scene below. The last one can't be popped.
    void pop();
    /// The scene takes the place of the top one.
    void replace(const Ref<Scene>& scene);
    /// The scene takes the place of the whole stack. Does nothing while no scene runs.
    void replaceAll(const Ref<Scene>& scene);

    /// The scene on stage; still the old one while the next is being built.
    Scene* running() const { return running_; }
    /// The top of the stack: who will be on stage after this frame.
    Scene* next() const { return stack_.empty() ? nullptr : stack_.back().operator->(); }
    /// Whether the scene is on top of the stack or covered. One that was replaced or popped isn't, though
    /// it's still on stage until the scenes change.
    bool isOnStack(const Scene* scene) const;
    /// The stage will change in this frame. Input that comes after that is dropped.
    bool isChangingScene() const { return changing_; }

    /// Finishes this frame, then lets every scene exit and cleans up.
    void end() { ending_ = true; }
    /// `end` has done its work: the host closes the window.
    bool hasEnded() const { return ended_; }

    /// What lies over all scenes and stays when they change. It's always on stage.
    Node& overlay();

    // --- Time

    /// How many frames have begun.
    uint64_t frame() const { return frame_; }
    /// For how long the game has run by the player's clock. Where the frames are late, that's more than they
    /// count.
    double seconds() const { return seconds_; }
    /// What that was in the frame before. The touches that are heard now have come since then.
    double secondsBefore() const { return secondsBefore_; }

    /// Calls the function at the start of the next frame. Any thread may ask for that; no `Ref` or `Weak` may
    /// travel with it.
    void post(std::function<void()> function);

    // --- Drawing

    /// Called after each picture, with free use of the graphics library and the whole window as viewport.
    void setDrawingHook(std::function<void()> hook) { drawingHook_ = std::move(hook); }

    // --- For the host, and for tests

    /// Runs one frame, also without a window. `sinceLast` is how many seconds ago the one before really
    /// began. A frame that comes too late may do without its picture.
    void step(double sinceLast = kFrameSeconds, bool isShown = true);
    /// The host skips the drawing of pictures that nobody looks at.
    void setDraws(bool draws) { draws_ = draws; }
    bool draws() const;
    /// Takes all fingers off the glass and tells the app. The host then calls no `step` until
    /// `enterForeground`.
    void enterBackground();
    void enterForeground();
    /// Ends without another frame, as when the window is gone.
    void endNow();
    /// A new graphics context is current. Rebuilds what the old one held, if there was one, and tells the
    /// app.
    void contextCreated();

private:
    void runPosted();
    void changeScene();
    void draw();
    void takeFromStack(size_t first);

    std::vector<Ref<Scene>> stack_;
    Ref<Scene> running_;
    Ref<Node> overlay_;               // null until somebody wants it
    std::vector<Ref<Scene>> leaving_; // off the stack, to be cleaned up when the stage changes
    bool changing_ = false;
    bool ending_ = false;
    bool ended_ = false;
    uint64_t frame_ = 0;
    double seconds_ = 0, secondsBefore_ = 0;

    std::mutex postedMutex_;
    std::vector<std::function<void()>> posted_;
    std::vector<std::function<void()>> runningPosted_;

    std::function<void()> drawingHook_;
    bool draws_ = true;
    bool hadContext_ = false;
};

} // namespace engine
