/*
 * Asks the Java shell about the device, the installed game, its memory and its storage. The
 * constructor reads the lasting facts into fields, while memory, disk space and battery are asked
 * anew at each call. An answer that doesn't come turns into the zero value of its type, so a
 * caller can't tell it from a real 0, false or empty text.
 */
#include "framework/platform/GXAppPlatform.h"

#include "framework/core/java/ShellCall.h"

namespace gorvanBase {

namespace {

template <typename Result>
Result ask(const char* method, const char* signature)
{
    // The signature's return type has to fit `Result`, as `()J` fits int64_t; the compiler can't
    // check the text.
    return askShell<Result>("GXAppPlatformManager", method, signature).value_or(Result());
}

std::string askText(const char* method)
{
    return ask<std::string>(method, "()Ljava/lang/String;");
}

int64_t askSize(const char* method, SIZE_UNIT unit)
{
    // Each step of the enum is a factor of 1024, so its order matters: kMiB is 2, and 5,500,000 >>
    // 20 gives 5.
    return ask<int64_t>(method, "()J") >> (10 * unit);
}

} // namespace

const GXAppPlatform& GXAppPlatform::instance()
{
    // Built by the first caller; other threads that come meanwhile wait until the constructor is
    // through.
    static const GXAppPlatform platform;
    return platform;
}

GXAppPlatform::GXAppPlatform()
    : osVersion(askText("getOsVersion")), osVersionCode(ask<int>("getOsVersionCode", "()I")),
      modelName(askText("getModelName")), androidId(askText("getAndroidID")),
      versionName(askText("getVersionName")), versionCode(askText("getVersionCode")),
      isEmulator(ask<bool>("isEmulator", "()Z")), countryCode(askText("getCountryCode")),
      currencyCode(askText("getCurrencyCode")), trustStorePath_(askText("getTrustStorePath"))
{
}

std::optional<std::string> GXAppPlatform::getDeviceId() const
{
    return androidId.empty() ? std::nullopt : std::optional(androidId);
}

int64_t GXAppPlatform::getUsedMemorySize(SIZE_UNIT unit) const
{
    // Adds bytes and rounds once: 1,536 + 1,536 gives 3 KiB, where rounding each part first would
    // give 2.
    return (askSize("getNativeHeapAllocatedSize", kBytes) + askSize("getDalvikHeapAllocatedSize", kBytes)) >>
           (10 * unit);
}

MemoryInfo GXAppPlatform::getMemoryInfo(SIZE_UNIT unit) const
{
    return {
        .used = getUsedMemorySize(unit),
        .nativeHeapSize = askSize("getNativeHeapSize", unit),
        .nativeHeapAllocated = askSize("getNativeHeapAllocatedSize", unit),
        .nativeHeapFree = askSize("getNativeHeapFreeSize", unit),
        .javaHeapTotal = askSize("getDalvikHeapTotalSize", unit),
        .javaHeapMaximum = askSize("getDalvikHeapMaxSize", unit),
        .javaHeapFree = askSize("getDalvikHeapFreeSize", unit),
        .javaHeapAllocated = askSize("getDalvikHeapAllocatedSize", unit),
        .javaPss = askSize("getDalvikPss", unit),
        .nativePss = askSize("getNativePss", unit),
        .otherPss = askSize("getOtherPss", unit),
        .totalPss = askSize("getTotalPss", unit),
        .isLow = ask<bool>("isLowMemory", "()Z"),
        .lowThreshold = askSize("getThreshold", unit),
        .available = askSize("getAvailMem", unit),
    };
}

int64_t GXAppPlatform::getDiskFreeSpace(DFI_TARGET target, SIZE_UNIT unit) const
{
    switch (target) {
    case kInternalStorage: return askSize("getDiskFreeSpaceInternal", unit);
    case kExternalStorage: return askSize("getDiskFreeSpaceExternal", unit);
    default: return 0;
    }
}

float GXAppPlatform::getBatteryLevel() const
{
    return ask<float>("getBatteryLevel", "()F");
}

bool GXAppPlatform::isExternalPowerSupplyConnected() const
{
    return ask<bool>("isExternalPowerSupplyConnected", "()Z");
}

int64_t GXAppPlatform::getMockLocation() const
{
    return ask<int64_t>("getMockLocation", "()J");
}

} // namespace gorvanBase
