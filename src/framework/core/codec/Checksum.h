#pragma once

#include "framework/core/io/Stream.h"

#include <cstddef>
#include <cstdint>
#include <string>

// Each checksum goes on from the value given, so that bytes may come in pieces.

/// The usual CRC-32; starts from 0.
uint32_t GX_crc32(uint32_t crc, const void* bytes, size_t length);
/// The reflected CCITT polynomial, neither inverted before nor after; starts from 0.
uint32_t GX_crc16(uint32_t crc, const void* bytes, size_t length);
/// The usual Adler-32 starts from 1; everything in our archives and envelopes starts from 0.
uint32_t GX_adler32(uint32_t adler, const void* bytes, size_t length);

using ChecksumFunction = uint32_t (*)(uint32_t, const void*, size_t);

/// Of the rest of the stream, from 0.
uint32_t GX_crc_from_stream(gorvanBase::IO::Stream& stream, ChecksumFunction function = GX_crc32);
/// 0 when the file can't be opened.
uint32_t GX_crc_from_file(const std::string& path, ChecksumFunction function = GX_crc32);
