/*
 * Keeps one map from watched path to listener and has the shell report changes. A watch enters the
 * map before the shell hears of it and leaves after the shell was told to stop. The shell's
 * callback looks its path up there and calls the listener. An empty `path_` means that the object
 * has no watch to end.
 */
#include "framework/platform/CXFileSystemNotify.h"

#include "engine/base/immortal.h"
#include "framework/core/io/Directory.h"
#include "framework/core/java/ShellCall.h"
#include "framework/platform/CXBackupAttribute.h"

#include <map>
#include <mutex>
#include <utility>

namespace gorvanApp::platform {

namespace {

constexpr char kClass[] = "CXFileSystemNotifyHelper";
constexpr char kTakesPath[] = "(Ljava/lang/String;)Z";

/// Who hears of which path. The shell's thread calls the listener under the lock, so that none is called
/// after its watch has ended.
struct FSNotifyManager {
    // Recursive, because the listener runs with the lock held and may itself set another listener
    // or path, which locks again on the same thread.
    std::recursive_mutex mutex;
    std::map<std::string, CXFileSystemNotifyEventListener*> listeners;
};
auto& g_watches = engine::immortal<FSNotifyManager>(); // the shell's thread outlives `main`

} // namespace

CXFileSystemNotify::CXFileSystemNotify() : ready_(askShell<bool>(kClass, "initialize", "()Z").value_or(false))
{
}

CXFileSystemNotify::~CXFileSystemNotify()
{
    unsetPath();
}

void CXFileSystemNotify::setEventListener(CXFileSystemNotifyEventListener* listener)
{
    const std::scoped_lock lock(g_watches.mutex);
    listener_ = listener;
    // A null listener keeps the watch; the callback just passes over it.
    if (!path_.empty()) g_watches.listeners[path_] = listener;
}

bool CXFileSystemNotify::setPath(const std::string& path)
{
    if (!ready_ || !CXBackupAttribute::isInTargetDirectoryPath(path) ||
        !gorvanBase::IO::Directory::exists(path))
        return false;
    {
        const std::scoped_lock lock(g_watches.mutex);
        // A path has one watch in all, so setting the same path again fails here, even for the
        // object that watches it. Its watch then stays as it was.
        if (!g_watches.listeners.emplace(path, listener_).second) return false;
    }
    unsetPath();
    path_ = path;
    // By now the earlier watch has ended: if the shell refuses, this object watches nothing.
    if (askShell<bool>(kClass, "setPath", kTakesPath, path).value_or(false)) return true;
    unsetPath();
    return false;
}

void CXFileSystemNotify::unsetPath()
{
    const std::string path = std::exchange(path_, {});
    if (path.empty()) return;
    callShell(kClass, "unsetPath", "(Ljava/lang/String;)V", path);
    // Waits for a callback under way on another thread; after the erase none finds the listener.
    const std::scoped_lock lock(g_watches.mutex);
    g_watches.listeners.erase(path);
}

} // namespace gorvanApp::platform

extern "C" JNIEXPORT void JNICALL
Java_jp_co_corvex_gorvan_lib_CXFileSystemNotifyHelper_nativeCallbackFuncForReceiveNotify(JNIEnv* env, jclass,
                                                                                         jstring event,
                                                                                         jstring path)
{
    using namespace gorvanApp::platform;
    if (fromJava(env, event) != "NOTIFY_UPDATE") return;
    const std::scoped_lock lock(g_watches.mutex);
    const auto found = g_watches.listeners.find(fromJava(env, path));
    if (found == g_watches.listeners.end() || !found->second) return;
    found->second->fileSystemChanged(CXFileSystemNotifyEventListener::kUpdated);
}
