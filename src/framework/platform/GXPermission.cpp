/*
 * Sends permission questions to the Java shell and passes the answers to one listener. The three
 * questions share `ask`, which returns at once; each kind of answer comes back through its own
 * exported function. An answer doesn't say which permission it is about, so whoever asks must
 * remember that, and had better wait for one answer before asking the same question about another
 * permission.
 */
#include "framework/platform/GXPermission.h"

#include "framework/core/java/ShellCall.h"

namespace gorvanBase::Device::GXPermission {

namespace {

Listener* g_listener = nullptr;

GXResult ask(const char* question, GXPERMISSION_IDX permission)
{
    callShell("GXPermissionHelper", question, "(I)V", permission);
    // Says only that the question was passed on; the answer itself goes to the listener.
    return GX_OK;
}

} // namespace

void setListener(Listener* listener)
{
    // Null is allowed: answers that arrive then are dropped.
    g_listener = listener;
}

GXResult checkPermission(GXPERMISSION_IDX permission)
{
    return ask("checkPermission", permission);
}

GXResult shouldShowRequestPermissionRationale(GXPERMISSION_IDX permission)
{
    return ask("shouldShowRequestPermissionRationale", permission);
}

GXResult requestPermission(GXPERMISSION_IDX permission)
{
    return ask("requestPermission", permission);
}

} // namespace gorvanBase::Device::GXPermission

extern "C" {

using gorvanBase::Device::GXPermission::g_listener;

JNIEXPORT void JNICALL Java_jp_co_corvex_gorvan_lib_GXPermissionHelper_nativeCheckPermission(JNIEnv*, jclass,
                                                                                             jint result)
{
    // Handed on as the shell's raw number, unlike the two answers below, where 1 means yes and
    // anything else no.
    if (g_listener) g_listener->didCheckPermission(result);
}

JNIEXPORT void JNICALL
Java_jp_co_corvex_gorvan_lib_GXPermissionHelper_nativeShouldShowRequestPermissionRationale(JNIEnv*, jclass,
                                                                                           jint show)
{
    if (g_listener) g_listener->shouldExplainPermission(show == 1);
}

JNIEXPORT void JNICALL Java_jp_co_corvex_gorvan_lib_GXPermissionHelper_nativePermissionResult(JNIEnv*, jclass,
                                                                                              jint granted)
{
    if (g_listener) g_listener->didRequestPermission(granted == 1);
}

} // extern "C"
