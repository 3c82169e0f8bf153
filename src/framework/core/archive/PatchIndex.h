#pragma once

#include "framework/core/Result.h"

#include <cstdint>
#include <string>
#include <vector>

/// The list of a volume's patches, kept beside it.
namespace gorvanBase::util::GNP::PatchIndex {

inline constexpr GXResult kNoFile = GX_failure(0xc000000c);
inline constexpr GXResult kIdentifierCutShort = GX_failure(0xc000000d);
inline constexpr GXResult kWrongFormat = GX_failure(0xc000000e);
inline constexpr GXResult kCutShort = GX_failure(0xc000000f);

struct Record {
    uint64_t id = 0;
    /// Of the patch's archive.
    std::string identifier;
};

/// The newest patch comes first.
GXResult load(const std::string& path, std::vector<Record>& out);
bool save(const std::string& path, const std::vector<Record>& records);

/// The name of a patch's archive in the store of its volume.
std::string fileName(uint64_t id);

} // namespace gorvanBase::util::GNP::PatchIndex
