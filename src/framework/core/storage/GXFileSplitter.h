#pragma once

#include "framework/core/Result.h"

#include <cstdint>
#include <string>
#include <vector>

/// Large files are installed in numbered parts: "A.DAT.00", "A.DAT.01" and so on beside their index
/// "A.DAT.idx". This puts them together again.
namespace gorvanBase::util::GXFileSplitter {

inline constexpr GXResult kNoIndex = GX_failure(0x80000001);
inline constexpr GXResult kIndexUnreadable = GX_failure(0x80000002);
inline constexpr GXResult kIndexCutShort = GX_failure(0x80000003);
inline constexpr GXResult kPartWrong = GX_failure(0x80000004);
inline constexpr GXResult kCannotCreate = GX_failure(0x80000005);
inline constexpr GXResult kWholeWrong = GX_failure(0x80000006);
inline constexpr GXResult kNoSerial = GX_failure(0x80000007);
inline constexpr GXResult kSerialCutShort = GX_failure(0x80000008);
inline constexpr GXResult kSerialDiffers = GX_failure(0x80000009);

struct Part {
    uint32_t size = 0;
    /// Of all parts up to and with this one.
    uint32_t checksum = 0;
};

struct Index {
    uint32_t format = 0;
    uint64_t serial = 0;
    uint32_t totalSize = 0;
    uint32_t checksum = 0;
    std::vector<Part> parts;
};

GXResult loadIndex(const std::string& indexPath, Index& out);

/// Makes the whole file from the parts beside `base`; sizes are always checked, checksums when `check` is
/// set. A failure leaves no file behind.
GXResult combine(const std::string& base, const std::string& output, bool check);

/// Which edition of the parts was put together last, kept in the cache folder.
GXResult storeSerial(const std::string& base, uint64_t serial);
GXResult getStoredSerial(const std::string& base, uint64_t& out);
/// GX_OK when the parts that are installed now are still those.
GXResult compareSerial(const std::string& path);

} // namespace gorvanBase::util::GXFileSplitter
