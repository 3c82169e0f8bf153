#pragma once

#include "framework/core/java/ShellCall.h"
#include "host/shell/JavaMachine.h"

#include <deque>
#include <mutex>

/// The real shell for the tests of one program: a Java machine with the shell's classes, to which the test
/// program itself is the native library. `JavaShell::start()` in a test or fixture is all it takes; later
/// calls change nothing. Work for the frame thread waits until the test runs it.
class JavaShell {
public:
    static JavaShell& start()
    {
        static JavaShell shell;
        return shell;
    }

    JavaVM* vm() const { return GX_android_get_VM(); }

    /// Does what a frame does with the posted work: runs what waits now; what is posted meanwhile waits for
    /// the next call. Returns how many there were.
    size_t runPosted()
    {
        std::deque<jobject> now;
        {
            std::lock_guard hold(lock_);
            now.swap(posted_);
        }
        JNIEnv* env = GX_android_get_current_JNIEnv();
        for (jobject work : now) {
            env->CallVoidMethod(work, env->GetMethodID(env->FindClass("java/lang/Runnable"), "run", "()V"));
            env->DeleteGlobalRef(work);
        }
        return now.size();
    }

    /// What the shell's start hands to the game: an activity with this files directory and native asset
    /// manager (a gorvanBase::IO::AssetManager).
    jobject activity(const std::string& files, void* assets)
    {
        JNIEnv* env = GX_android_get_current_JNIEnv();
        auto make = [env](const char* name, const char* signature, auto... arguments) {
            jclass type = env->FindClass(name);
            return env->NewObject(type, env->GetMethodID(type, "<init>", signature), arguments...);
        };
        jobject folder = make("java/io/File", "(Ljava/lang/String;)V", env->NewStringUTF(files.c_str()));
        jobject manager = make("android/content/res/AssetManager", "(J)V", reinterpret_cast<jlong>(assets));
        return make("android/app/Activity", "(Landroid/content/res/AssetManager;Ljava/io/File;)V", manager,
                    folder);
    }

    /// What the game asked of the store, the web pages, the notifications and so on since the last call: one
    /// line each, like "toast: saved".
    std::string takeRecord()
    {
        return askShell<std::string>(kServices, "takeRecord", "()Ljava/lang/String;").value_or("");
    }

    /// What a service answers from now on; see the class of the service.
    void setAnswer(const char* service, const char* answer)
    {
        callShell(kServices, "setAnswer", "(Ljava/lang/String;Ljava/lang/String;)V", service, answer);
    }

private:
    static constexpr char kServices[] = "jp/co/corvex/gorvan/desktop/Services";

    JavaShell()
    {
        JNIEnv* env = host::startJavaMachine(host::shellJar());
        JNINativeMethod post{const_cast<char*>("post"), const_cast<char*>("(Ljava/lang/Runnable;)V"),
                             reinterpret_cast<void*>(&JavaShell::post)};
        env->RegisterNatives(env->FindClass("jp/co/corvex/gorvan/desktop/FrameThread"), &post, 1);
        host::loadLibrary(env, "/libgorvan.so"); // built in: see JNI_OnLoad_gorvan
    }

    static void JNICALL post(JNIEnv* env, jclass, jobject work)
    {
        std::lock_guard hold(start().lock_);
        start().posted_.push_back(env->NewGlobalRef(work));
    }

    std::mutex lock_;
    std::deque<jobject> posted_;
};

/// Tells Java that the library "gorvan" is part of this program.
extern "C" __attribute__((used)) JNIEXPORT inline jint JNICALL JNI_OnLoad_gorvan(JavaVM* vm, void* reserved)
{
    JNI_OnLoad(vm, reserved);
    return JNI_VERSION_1_8;
}
