/*
 * Passes vibration requests to the Java shell, after `initialize` has looked up the method there.
 * Two flags keep "was looked up" apart from "was found".
 */
#include "framework/platform/DeviceControl.h"

#include "framework/core/java/ShellCall.h"
#include "framework/core/log/Log.h"

namespace gorvanBase::Device::DeviceControl {

namespace {

constexpr char kClass[] = "GXJNIHelper";
constexpr char kMethod[] = "vibrate";
constexpr char kSignature[] = "(II)V";

bool g_initialized = false;
bool g_hasMotor = false;

} // namespace

GXResult initialize()
{
    if (g_initialized) return GX_OK;
    // Set before the lookup, so that it runs once even when it finds nothing; only `dispose` makes
    // the next call look again.
    g_initialized = true;
    g_hasMotor = static_cast<bool>(ShellCall(kClass, kMethod, kSignature));
    if (g_hasMotor) return GX_OK;
    GX_independence_log(kLogFatal, "ZEREZ_DEVC_CTX ",
                        "GetMethodID<jp.co.corvex.gorvan.lib.GXJNIHelper.vibrate> failed");
    return GX_FAILED;
}

void dispose()
{
    g_initialized = false;
    g_hasMotor = false;
}

GXResult vibrate(unsigned first, unsigned second)
{
    if (!g_initialized) return GX_FAILED;
    if (g_hasMotor) callShell(kClass, kMethod, kSignature, static_cast<int>(first), static_cast<int>(second));
    return GX_OK;
}

} // namespace gorvanBase::Device::DeviceControl
