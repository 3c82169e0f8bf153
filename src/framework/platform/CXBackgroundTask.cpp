/*
 * Hands work to the Java helper under a fresh GUID and finds the task and its owner again when the
 * shell calls back with that key. `start` enters the pair in `g_tasks`; the callbacks then lead to
 * `run`, to `didFinish` and, by way of a posted function, to `didFinishOnGLThread`. The entry is
 * what marks a task as running, and a key without one is passed over.
 */
#include "framework/platform/CXBackgroundTask.h"

#include "engine/base/immortal.h"
#include "framework/core/java/ShellCall.h"
#include "framework/core/util/GX_UUID.h"

#include <algorithm>
#include <map>
#include <mutex>
#include <optional>
#include <string>

namespace gorvanApp::platform {

namespace {

constexpr char kClass[] = "CXBackgroundTaskHelper";

struct Running {
    CXBackgroundTask* task;
    CXBackgroundTaskInterface* owner;
};

/// By the key that the shell knows the work by. Its threads look here.
struct BackgroundTaskManager {
    std::mutex mutex;
    std::map<std::string, Running> running;

    // Gives a copy, so that the owner is called without the lock. The mutex isn't recursive, and
    // an owner that calls `start` from a callback needs it.
    std::optional<Running> find(const std::string& key)
    {
        const std::scoped_lock lock(mutex);
        const auto found = running.find(key);
        return found == running.end() ? std::nullopt : std::optional(found->second);
    }
};
auto& g_tasks = engine::immortal<BackgroundTaskManager>(); // the shell's threads outlive `main`

bool isInitialized()
{
    // Asked once for the whole run; a refusal is remembered like a success.
    static const bool answer = askShell<bool>(kClass, "initialize", "()Z").value_or(false);
    return answer;
}

void runTask(const std::string& key)
{
    if (const auto running = g_tasks.find(key)) running->owner->run(*running->task);
}

void finishTask(const std::string& key)
{
    const auto running = g_tasks.find(key);
    if (!running) return;
    running->owner->didFinish(*running->task);
    // The entry stays until this runs, so `start` still answers false after `didFinish`. The key
    // is looked up anew because the task may be destroyed in between.
    postToFrameThread([key] {
        const auto finished = g_tasks.find(key);
        if (!finished) return; // the task is gone
        {
            // Erased before the owner is told, so that it can start the task again from
            // `didFinishOnGLThread`.
            const std::scoped_lock lock(g_tasks.mutex);
            g_tasks.running.erase(key);
        }
        finished->owner->didFinishOnGLThread(*finished->task);
    });
}

} // namespace

CXBackgroundTask::~CXBackgroundTask()
{
    const std::scoped_lock lock(g_tasks.mutex);
    std::erase_if(g_tasks.running, [this](const auto& entry) { return entry.second.task == this; });
}

bool CXBackgroundTask::start(CXBackgroundTaskInterface* owner)
{
    if (!owner || !isInitialized()) return false;
    const std::string key = gorvanBase::Data::GX_UUID::makeGuid();
    {
        const std::scoped_lock lock(g_tasks.mutex);
        const auto isThis = [this](const auto& entry) { return entry.second.task == this; };
        if (std::ranges::any_of(g_tasks.running, isThis)) return false;
        // Entered before the shell is asked, as its thread may call back before `askShell`
        // returns. A refusal takes the entry out again.
        g_tasks.running[key] = {this, owner};
    }
    if (askShell<bool>(kClass, "start", "(Ljava/lang/String;)Z", key).value_or(false)) return true;
    const std::scoped_lock lock(g_tasks.mutex);
    g_tasks.running.erase(key);
    return false;
}

} // namespace gorvanApp::platform

extern "C" {

JNIEXPORT void JNICALL Java_jp_co_corvex_gorvan_lib_CXBackgroundTaskHelper_nativeCallbackFuncForTask(
    JNIEnv* env, jclass, jstring key)
{
    gorvanApp::platform::runTask(fromJava(env, key));
}

JNIEXPORT void JNICALL Java_jp_co_corvex_gorvan_lib_CXBackgroundTaskHelper_nativeCallbackFuncForFinish(
    JNIEnv* env, jclass, jstring key)
{
    gorvanApp::platform::finishTask(fromJava(env, key));
}

} // extern "C"
