#include "framework/startup/Startup.h"

#include "framework/core/archive/GlobalNtyPool.h"
#include "framework/core/java/AndroidContext.h"
#include "framework/core/java/JavaVm.h"
#include "framework/core/net/WebRequest.h"
#include "framework/core/threading/Artillery.h"
#include "framework/platform/DeviceControl.h"
#include "framework/platform/GXFontLoader.h"
#include "framework/sound/Device.h"

using namespace gorvanBase;

GXResult gorvanBaseInitializeGlobals(const GXStartup& startup)
{
    if (!startup.vm) return GX_FAILED;
    Threading::Artillery::init();
    if (startup.sound) Sound::Device::initialize(); // the game also runs without
    Net::WebRequest::initializeTB();
    const GXResult result = Device::DeviceControl::initialize();
    GXFontLoader::initialize();
    return result;
}

GXResult gorvanBaseTerminateGlobals()
{
    Device::DeviceControl::dispose();
    GXFontLoader::dispose();
    util::GlobalNtyPool::terminate();
    Sound::Device::terminate();
    return GX_OK;
}

namespace {

jint start(jobject activity, bool sound)
{
    GX_android_init(GX_android_get_VM(), activity);
    return gorvanBaseInitializeGlobals({GX_android_get_VM(), sound});
}

} // namespace

extern "C" {

JNIEXPORT jint JNICALL Java_jp_co_corvex_gorvan_lib_GXJNIHelper_initNativeContext(JNIEnv*, jclass,
                                                                                  jobject activity)
{
    return start(activity, true);
}

JNIEXPORT jint JNICALL
Java_jp_co_corvex_gorvan_lib_GXJNIHelper_initNativeContextDisableSound(JNIEnv*, jclass, jobject activity)
{
    return start(activity, false);
}

/// The shell announces its own end here; there is nothing to do.
JNIEXPORT void JNICALL Java_jp_co_corvex_gorvan_lib_GXJNIHelper_abort(JNIEnv*, jclass) {}

// The switch that silences the phone; on a thread of the shell.

JNIEXPORT void JNICALL Java_jp_co_corvex_gorvan_lib_GXJNIHelper_enterAudioSilentMode(JNIEnv*, jclass)
{
    Sound::Device::getDevice().setSilentMode(true);
}

JNIEXPORT void JNICALL Java_jp_co_corvex_gorvan_lib_GXJNIHelper_leaveAudioSilentMode(JNIEnv*, jclass)
{
    Sound::Device::getDevice().setSilentMode(false);
}

} // extern "C"
