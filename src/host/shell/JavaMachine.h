#pragma once

#include <jni.h>

#include <cstdlib>
#include <filesystem>
#include <string>
#include <vector>

namespace host {

/// The shell's classes, beside the program's folder in the build.
inline std::string shellJar()
{
    std::error_code error;
    auto program = std::filesystem::read_symlink("/proc/self/exe", error);
    return program.parent_path().parent_path() / "lib" / "shell.jar";
}

/// Starts the process's Java machine with the shell's classes and returns the calling thread's environment,
/// or null. Tuned for a start of under 0.1 s: the classes of Java itself come from its shared archive, code
/// is compiled once and lightly. Java leaves the signals of the terminal alone, and no other program may load
/// code into it.
inline JNIEnv* startJavaMachine(const std::string& jar, const std::vector<std::string>& more = {})
{
    std::vector<std::string> texts = {"-Djava.class.path=" + jar,
                                      "-Djava.awt.headless=true",
                                      "-Xshare:auto",
                                      "-XX:TieredStopAtLevel=1",
                                      "-XX:+UseSerialGC",
                                      "-XX:-UsePerfData",
                                      "-XX:+DisableAttachMechanism",
                                      "-Xrs",
                                      "-Xms4m",
                                      "-Xmx64m"};
    texts.insert(texts.end(), more.begin(), more.end());
    std::vector<JavaVMOption> options;
    for (std::string& text : texts) {
        options.push_back({text.data(), nullptr});
    }
    JavaVMInitArgs arguments{JNI_VERSION_1_8, static_cast<jint>(options.size()), options.data(), JNI_FALSE};
    JavaVM* vm = nullptr;
    void* env = nullptr;

    // Java takes the process along to the desktop's language. There a number may have a comma, and a path no
    // Japanese letters; in this one both are as the game writes them.
    const char* found = std::getenv("LC_ALL");
    const std::string language = found ? found : "";
    setenv("LC_ALL", "C.UTF-8", 1);
    const bool started = JNI_CreateJavaVM(&vm, &env, &arguments) == JNI_OK;
    found ? setenv("LC_ALL", language.c_str(), 1) : unsetenv("LC_ALL");
    return started ? static_cast<JNIEnv*>(env) : nullptr;
}

/// Lets the shell load the native library at `path`, as it does on a phone.
inline bool loadLibrary(JNIEnv* env, const std::string& path)
{
    jclass library = env->FindClass("jp/co/corvex/gorvan/desktop/Launcher");
    jmethodID load = library ? env->GetStaticMethodID(library, "load", "(Ljava/lang/String;)V") : nullptr;
    if (load) {
        env->CallStaticVoidMethod(library, load, env->NewStringUTF(path.c_str()));
    }
    if (!env->ExceptionCheck()) {
        return load;
    }
    env->ExceptionDescribe();
    env->ExceptionClear();
    return false;
}

} // namespace host
