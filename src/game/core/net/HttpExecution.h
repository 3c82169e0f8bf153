#pragma once

#include <chrono>
#include <memory>

/// The switch of the worker that runs the game's requests.
class HttpExecution {
public:
    /// No later request starts while anybody holds one of these; the last to let go lets the worker go on. So
    /// it can't stay paused, whatever becomes of the screen or dialog that held it.
    using Pause = std::shared_ptr<void>;

    /// Takes effect when the running request has ended. Any thread may call it.
    static Pause threadPauseImmediate();

    /// Lets go after a while, in game time, unless the pause has gone with its owner before.
    static void threadContinueDelay(std::weak_ptr<Pause> pause, std::chrono::seconds delay);
};
