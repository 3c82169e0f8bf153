#pragma once

namespace gorvanApp::platform {

class CXBackgroundTask;

/// Who has work to do while the game is in the background.
class CXBackgroundTaskInterface {
public:
    virtual ~CXBackgroundTaskInterface() = default;

    /// The work, on a thread of the shell.
    virtual void run(CXBackgroundTask& task) = 0;
    /// Right after it, on the same thread.
    virtual void didFinish(CXBackgroundTask& task) {}
    /// Later, on the frame thread.
    virtual void didFinishOnGLThread(CXBackgroundTask& task) {}
};

/// One piece of work at a time that may go on in the background. Both it and its owner must live until the
/// work has finished on the frame thread.
class CXBackgroundTask {
public:
    CXBackgroundTask() = default;
    /// The shell's callbacks for this task reach nobody any more.
    ~CXBackgroundTask();
    CXBackgroundTask(const CXBackgroundTask&) = delete;
    CXBackgroundTask& operator=(const CXBackgroundTask&) = delete;

    /// False while earlier work runs, and when the shell doesn't take it.
    bool start(CXBackgroundTaskInterface* owner);
};

} // namespace gorvanApp::platform
