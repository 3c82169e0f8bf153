#pragma once

#include "framework/core/archive/NtyReader.h"

#include <atomic>
#include <string>

/// Members as their makers saved them: deciphered and, where they were compressed, unpacked.
namespace gorvanBase::util::GXFileDecoder {

/// A stream that can seek. Compressed members are unpacked into memory.
GXResult openMember(const Data::NtyReader& reader, size_t index, const Data::GX159::GorvanKey& key,
                    IO::StreamPtr& out);
GXResult extractToStream(const Data::NtyReader& reader, size_t index, const Data::GX159::GorvanKey& key,
                         IO::Stream& out);
/// The file appears under its name when it is whole and its checksum right; else what was there stays. Its
/// bytes are taken from the room that is left, which must hold them.
GXResult extractToFile(const Data::NtyReader& reader, size_t index, const Data::GX159::GorvanKey& key,
                       const std::string& path, std::atomic<int64_t>& room);

/// Whether a file holds the member, as far as the archive tells.
bool isContentOf(const std::string& path, const Data::SegmentInfo& member);

} // namespace gorvanBase::util::GXFileDecoder
