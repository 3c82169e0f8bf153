/*
 * Keeps the process's Java machine and gives threads their way into it. JNI_OnLoad stores the
 * machine first, since attaching and looking up classes both go through it. Work for the frame
 * thread leaves as two addresses in a Java call and comes back through the exported callback,
 * which turns them into a function and its argument again.
 */
#include "framework/core/java/JavaVm.h"

#include <cstdint>
#include <memory>

jclass gorvanJNI_GlobalReferenceClass_GXHandler = nullptr;

namespace {

constexpr jint kJniVersion = JNI_VERSION_1_4;

JavaVM* g_vm = nullptr;
GXAndroidContext g_context;

/// Java walks the stacks of attached threads, so none may end while attached.
struct DetachAtThreadEnd {
    // Set by attachThread() alone, and only when it did the attaching, so a thread that Java
    // itself created isn't detached here.
    bool armed = false;
    ~DetachAtThreadEnd()
    {
        if (armed) {
            detachThread();
        }
    }
};
thread_local DetachAtThreadEnd t_detach;

// The unsigned step keeps a 32-bit address such as 0x80000000 from being sign-extended.
jlong toJavaLong(const void* pointer)
{
    return static_cast<jlong>(reinterpret_cast<uintptr_t>(pointer));
}

void runPostedWork(void* data)
{
    // Owns the function again, so it is deleted after the call.
    std::unique_ptr<std::function<void()>> work(static_cast<std::function<void()>*>(data));
    (*work)();
}

} // namespace

JavaVM* GX_android_get_VM()
{
    return g_vm;
}

void GX_android_set_VM(JavaVM* vm)
{
    g_vm = vm;
}

JNIEnv* GX_android_get_current_JNIEnv()
{
    void* env = nullptr;
    if (!g_vm || g_vm->GetEnv(&env, kJniVersion) != JNI_OK) {
        return nullptr;
    }
    return static_cast<JNIEnv*>(env);
}

GXAndroidContext* GX_android_get_context()
{
    return &g_context;
}

void setGlobalReference()
{
    attachThread();
    JNIEnv* env = GX_android_get_current_JNIEnv();
    if (!env) {
        return;
    }
    jclass local = env->FindClass("jp/co/corvex/gorvan/lib/GXHandlerDispatcherNotify");
    if (!local) {
        env->ExceptionClear();
        return;
    }
    // A local reference would not outlast the native call, while handlerPost() needs the class
    // later and on other threads.
    gorvanJNI_GlobalReferenceClass_GXHandler = static_cast<jclass>(env->NewGlobalRef(local));
    env->DeleteLocalRef(local);
}

void attachThread()
{
    if (!g_vm || GX_android_get_current_JNIEnv()) {
        return;
    }
    void* env = nullptr;
    if (g_vm->AttachCurrentThreadAsDaemon(&env, nullptr) == JNI_OK) {
        t_detach.armed = true;
    }
}

void detachThread()
{
    // After an early detach the armed destructor calls this once more, finds no environment and
    // does nothing.
    if (GX_android_get_current_JNIEnv()) {
        g_vm->DetachCurrentThread();
    }
}

bool handlerPost(void (*function)(void*), void* data, int mode)
{
    attachThread();
    JNIEnv* env = GX_android_get_current_JNIEnv();
    jclass handler = gorvanJNI_GlobalReferenceClass_GXHandler;
    if (!env || !handler) {
        return false;
    }
    if (jmethodID post = env->GetStaticMethodID(handler, "handlerPost", "(JJI)V")) {
        env->CallStaticVoidMethod(handler, post, toJavaLong(reinterpret_cast<void*>(function)),
                                  toJavaLong(data), static_cast<jint>(mode));
    }
    if (env->ExceptionCheck()) {
        env->ExceptionDescribe();
        env->ExceptionClear();
        return false;
    }
    return true;
}

bool postToFrameThread(std::function<void()> work)
{
    // Until the post has succeeded the pointer stays here, so refused work is deleted on return.
    // The frame thread may have run and deleted the function before release(), which only forgets
    // the address and doesn't touch it.
    auto posted = std::make_unique<std::function<void()>>(std::move(work));
    if (!handlerPost(runPostedWork, posted.get())) {
        return false;
    }
    posted.release(); // runPostedWork owns it now
    return true;
}

extern "C" JNIEXPORT void JNICALL Java_jp_co_corvex_gorvan_lib_GXHandler_nativeCallbackFuncForHandlerPost(
    JNIEnv*, jclass, jlong function, jlong data, jint)
{
    auto call = reinterpret_cast<void (*)(void*)>(static_cast<uintptr_t>(function));
    call(reinterpret_cast<void*>(static_cast<uintptr_t>(data)));
}

extern "C" JNIEXPORT jint JNICALL JNI_OnLoad(JavaVM* vm, void*)
{
    GX_android_set_VM(vm);
    // Needs the machine stored above, as it attaches and looks up through it.
    setGlobalReference();
    return kJniVersion;
}
