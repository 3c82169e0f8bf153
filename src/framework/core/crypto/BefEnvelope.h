#pragma once

#include "framework/core/Result.h"
#include "framework/core/crypto/GorvanKey.h"

#include <string>
#include <string_view>

/// A compact envelope around any bytes: enciphered, with their length and checksum, and at a glance the head
/// of something packed with gzip.
namespace gorvanBase::Data::BEF {

inline constexpr GXResult kFailed = GX_failure(0x80000000);
inline constexpr GXResult kAllocFailed = GX_failure(0x80000001);
inline constexpr GXResult kEncodeFailed = GX_failure(0xc0000000);
inline constexpr GXResult kDecodeFailed = GX_failure(0xa0000000);
inline constexpr GXResult kInvalidDataLength = GX_failure(0xa0000004);
/// The content is said to be longer than the envelope, or much shorter.
inline constexpr GXResult kContentTooLong = GX_failure(0xa0000008);
inline constexpr GXResult kContentTooShort = GX_failure(0xa0000010);
inline constexpr GXResult kChecksumIncorrect = GX_failure(0xa0000020);
inline constexpr GXResult kVersionInvalid = GX_failure(0xa0000040);
inline constexpr GXResult kInvalidHeader = GX_failure(0xa0000080);

/// Both leave `out` alone when they fail.
GXResult BEF_int_encode(const GX159::GorvanKey& key, std::string_view content, std::string& out);
GXResult BEF_int_decode(const GX159::GorvanKey& key, std::string_view envelope, std::string& out);

/// The name of a result for the log.
const char* BEF_result_to_string(GXResult result);

} // namespace gorvanBase::Data::BEF
