#pragma once

#include <cstdint>
#include <optional>
#include <string>

namespace gorvanBase {

/// Sizes are counted in bytes, KiB, MiB or GiB and rounded down.
enum SIZE_UNIT { kBytes, kKiB, kMiB, kGiB };

enum DFI_TARGET : uint32_t { kInternalStorage = 0x80000000, kExternalStorage = 0x40000000 };

struct MemoryInfo {
    int64_t used = 0; ///< by native code and Java together
    int64_t nativeHeapSize = 0, nativeHeapAllocated = 0, nativeHeapFree = 0;
    int64_t javaHeapTotal = 0, javaHeapMaximum = 0, javaHeapFree = 0, javaHeapAllocated = 0;
    /// What the process really takes, with its share of what it has in common with others.
    int64_t javaPss = 0, nativePss = 0, otherPss = 0, totalPss = 0;
    bool isLow = false;
    int64_t lowThreshold = 0;
    int64_t available = 0;
};

/// The device and the installed game. What never changes was read from the shell by the first `instance()`;
/// the functions ask it each time. Any thread may ask.
class GXAppPlatform {
public:
    static const GXAppPlatform& instance();

    std::string osVersion;
    int osVersionCode = 0;
    std::string modelName;
    std::string androidId;
    std::string versionName;
    std::string versionCode;
    bool isEmulator = false;
    std::string countryCode;
    std::string currencyCode;

    /// Nothing before the shell knows it.
    std::optional<std::string> getDeviceId() const;
    /// The file with the certificates to trust; empty when the shell gave none.
    const std::string& getTrustStorePath() const { return trustStorePath_; }

    int64_t getUsedMemorySize(SIZE_UNIT unit) const;
    MemoryInfo getMemoryInfo(SIZE_UNIT unit) const;
    /// 0 for any other target, and when the shell doesn't know.
    int64_t getDiskFreeSpace(DFI_TARGET target, SIZE_UNIT unit) const;
    float getBatteryLevel() const;
    bool isExternalPowerSupplyConnected() const;
    int64_t getMockLocation() const;

private:
    GXAppPlatform();

    std::string trustStorePath_;
};

} // namespace gorvanBase
