#pragma once

#include <jni.h>

#include <functional>
#include <string>

namespace gorvanBase::IO {
class AssetManager;
}

/// What the shell gave the process at its start. Empty until GX_android_init has run.
struct GXAndroidContext {
    jobject javaAssetManager = nullptr;                   ///< global reference; keeps `assetManager` alive
    gorvanBase::IO::AssetManager* assetManager = nullptr; ///< the packed content, owned by the shell
    std::string filesDirectory; ///< absolute, at most kLongestFilesDirectory characters
};

constexpr size_t kLongestFilesDirectory = 1023;

/// The process's Java machine, or null before the shell has loaded the library.
JavaVM* GX_android_get_VM();
void GX_android_set_VM(JavaVM* vm);

/// The calling thread's way into Java, or null when the thread isn't attached: then don't call Java.
JNIEnv* GX_android_get_current_JNIEnv();

GXAndroidContext* GX_android_get_context();

/// The shell's class through which work reaches the frame thread; a global reference, set when the library
/// is loaded.
extern jclass gorvanJNI_GlobalReferenceClass_GXHandler;

/// Looks the class above up and keeps it.
void setGlobalReference();

/// Attaches the calling thread to the Java machine. Attaching twice changes nothing. A thread that ends
/// without detachThread is detached by itself.
void attachThread();
void detachThread();

/// Calls `function(data)` on the frame thread in one of the next frames: exactly once, in the order of the
/// posts. Any thread may call it. The function owns the data. `mode` is always 1. False: the shell couldn't
/// take it, the function won't be called and the data stays the caller's.
bool handlerPost(void (*function)(void*), void* data, int mode = 1);

/// The same for anything that can be called.
bool postToFrameThread(std::function<void()> work);

/// The shell has loaded the library: keeps the machine and the class above.
extern "C" JNIEXPORT jint JNICALL JNI_OnLoad(JavaVM* vm, void* reserved);
