#include "host/shell/Shell.h"

#include "engine/director/director.h"
#include "framework/core/java/ShellCall.h"
#include "host/shell/JavaMachine.h"

#include <dlfcn.h>

namespace host::Shell {

namespace {

constexpr char kServices[] = "jp/co/corvex/gorvan/desktop/Services";
constexpr char kLauncher[] = "jp/co/corvex/gorvan/desktop/Launcher";
constexpr char kWebViews[] = "GXWebViewDispatcherNotify";

/// The shared library that this function is part of, or the program itself.
std::string libraryPath()
{
    Dl_info info = {};
    dladdr(reinterpret_cast<void*>(&JNI_OnLoad), &info);
    return std::filesystem::absolute(info.dli_fname);
}

} // namespace

bool start(const std::string& files, gorvanBase::IO::AssetManager& assets, const std::string& crashLogs)
{
    JNIEnv* env = startJavaMachine(shellJar(), {"-XX:ErrorFile=" + crashLogs + "/crash-%p.log"});
    if (!env || !loadLibrary(env, libraryPath())) return false;
    callShell(kLauncher, "useHostWindow", "()V");
    const auto result = askShell<int>(kLauncher, "start", "(Ljava/lang/String;JZ)I", files,
                                      reinterpret_cast<int64_t>(&assets), true);
    return result && *result >= 0;
}

std::string takeRecord()
{
    return askShell<std::string>(kServices, "takeRecord", "()Ljava/lang/String;").value_or("");
}

void note(const std::string& service, const std::string& text)
{
    callShell(kServices, "note", "(Ljava/lang/String;Ljava/lang/String;)V", service, text);
}

void setAnswer(const std::string& service, const std::string& answer)
{
    callShell(kServices, "setAnswer", "(Ljava/lang/String;Ljava/lang/String;)V", service, answer);
}

bool followLink(const std::string& link, int page)
{
    return askShell<bool>(kWebViews, "follow", "(Ljava/lang/String;I)Z", link, page).value_or(false);
}

bool pageMayLoad(int page, const std::string& address)
{
    return askShell<bool>(kWebViews, "mayLoad", "(Ljava/lang/String;I)Z", address, page).value_or(false);
}

void pageHasLoaded(int page, const std::string& problem)
{
    callShell(kWebViews, "hasLoaded", "(Ljava/lang/String;I)V", problem, page);
}

void notify(const std::string& key, const std::string& message)
{
    callShell("Notification/GXNotificationManagerHelper", "receive",
              "(Ljava/lang/String;Ljava/lang/String;)V", key, message);
}

} // namespace host::Shell

/// Work that Java leaves for the frame thread.
extern "C" JNIEXPORT void JNICALL Java_jp_co_corvex_gorvan_desktop_FrameThread_post(JNIEnv* env, jclass,
                                                                                    jobject work)
{
    jobject kept = env->NewGlobalRef(work);
    engine::Director::get().post([kept] {
        callShell(kept, "run", "()V");
        GX_android_get_current_JNIEnv()->DeleteGlobalRef(kept);
    });
}
