/*
 * Collects through JNI what the native side needs from the activity and keeps it in the shared
 * context and g_activity. Initialising has a fixed order: the machine, the thread's attachment,
 * the activity, then the assets and the files directory, which are read from that activity.
 * Terminating drops the references and empties the context. The last function formats a message,
 * hands it to the shell and then aborts.
 */
#include "framework/core/java/AndroidContext.h"

#include "framework/core/io/AssetManager.h"
#include "framework/core/io/Directory.h"
#include "framework/core/io/File.h"
#include "framework/core/java/ShellCall.h"
#include "framework/core/log/Log.h"

#include <array>
#include <cstdarg>
#include <cstdio>

namespace {

constexpr char kMarkerFile[] = "/corvex.sign";

jobject g_activity = nullptr;

/// Calls a method without arguments that gives an object; null when it's missing.
jobject get(JNIEnv* env, jobject from, const char* method, const char* signature)
{
    // A missing method leaves an exception pending, which bars further JNI calls until the
    // ExceptionClear() below; that line also swallows what the called method throws.
    jmethodID id = env->GetMethodID(env->GetObjectClass(from), method, signature);
    jobject result = id ? env->CallObjectMethod(from, id) : nullptr;
    env->ExceptionClear();
    return result;
}

/// The shell's asset manager stands for a native one and knows its address.
gorvanBase::IO::AssetManager* nativeManager(JNIEnv* env, jobject assets)
{
    jfieldID address = env->GetFieldID(env->GetObjectClass(assets), "nativeManager", "J");
    env->ExceptionClear();
    return address ? reinterpret_cast<gorvanBase::IO::AssetManager*>(env->GetLongField(assets, address))
                   : nullptr;
}

void GX_android_init_helper(jobject activity)
{
    callShell("GXJNIHelper", "setContext", "(Landroid/app/Activity;)V", activity);
}

bool keepAssets(JNIEnv* env, GXAndroidContext& context)
{
    jobject assets = get(env, g_activity, "getAssets", "()Landroid/content/res/AssetManager;");
    // The local reference dies with the frame that GX_android_init pops, so the context needs a
    // global one.
    context.javaAssetManager = assets ? env->NewGlobalRef(assets) : nullptr;
    context.assetManager = assets ? nativeManager(env, assets) : nullptr;
    gorvanBase::IO::AssetManager::setInstance(context.assetManager);
    return context.assetManager;
}

bool keepFilesDirectory(JNIEnv* env, GXAndroidContext& context)
{
    jobject directory = get(env, g_activity, "getFilesDir", "()Ljava/io/File;");
    jobject path = directory ? get(env, directory, "getAbsolutePath", "()Ljava/lang/String;") : nullptr;
    if (!path) return false;
    context.filesDirectory = fromJava(env, static_cast<jstring>(path)).substr(0, kLongestFilesDirectory);
    return true;
}

} // namespace

void GX_android_init(JavaVM* vm, jobject activity)
{
    GXAndroidContext& context = *GX_android_get_context();
    // Set aside because the next line wipes the context and g_activity is overwritten further
    // down; the end of the function releases both, once the new ones are in place.
    const jobject oldActivity = g_activity, oldAssets = context.javaAssetManager;
    context = {};
    // attachThread() reads the machine set here and does nothing without one.
    GX_android_set_VM(vm);
    attachThread();
    JNIEnv* env = GX_android_get_current_JNIEnv();
    // The frame gathers the local references that get() and the helpers leave behind;
    // PopLocalFrame() frees them together.
    if (!env || !activity || env->PushLocalFrame(16) != 0) return;

    // Comes before keepAssets() and keepFilesDirectory(), which call methods on g_activity.
    g_activity = env->NewGlobalRef(activity);
    GX_android_init_helper(activity);
    // Stops at the first failure, so the directories are made only after the asset manager and the
    // files directory were found.
    if (keepAssets(env, context) && keepFilesDirectory(env, context) &&
        gorvanBase::IO::Directory::initialize(context.filesDirectory)) {
        // Says that this directory is the game's.
        gorvanBase::IO::File::open(gorvanBase::IO::Directory::getCachePath() + kMarkerFile,
                                   gorvanBase::IO::kModeNewFile);
    }
    env->DeleteGlobalRef(oldActivity);
    env->DeleteGlobalRef(oldAssets);
    env->PopLocalFrame(nullptr);
}

void GX_android_terminate()
{
    if (JNIEnv* env = GX_android_get_current_JNIEnv()) {
        env->DeleteGlobalRef(GX_android_get_context()->javaAssetManager);
        env->DeleteGlobalRef(g_activity);
    }
    g_activity = nullptr;
    gorvanBase::IO::AssetManager::setInstance(nullptr);
    *GX_android_get_context() = {};
}

void GX_android_throw(const char* format, ...)
{
    std::array<char, 1024> message;
    va_list arguments;
    va_start(arguments, format);
    std::vsnprintf(message.data(), message.size(), format, arguments);
    va_end(arguments);
    callShell("IndependenceCrasher", "crash", "(Ljava/lang/String;)V", message.data());
    GX_independence_abort(__FILE__, __LINE__, message.data()); // the shell's exception ends at the call
}
