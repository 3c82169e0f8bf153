/*
 * Computes running checksums over memory, and over streams and files block by block. CRC-32 and
 * Adler-32 come from zlib, CRC-16 from a table built at compile time.
 */
#include "framework/core/codec/Checksum.h"

#include "framework/core/io/File.h"

#include <array>
#include <zlib.h>

namespace {

constexpr uint32_t kCcittReflected = 0x8408;

constexpr std::array<uint16_t, 256> makeCrc16Table()
{
    std::array<uint16_t, 256> table = {};
    // Each entry is the remainder of one byte after eight steps, lowest bit first: 1 becomes
    // 0x8408 and ends as 0x1189.
    for (uint32_t i = 0; i < table.size(); ++i) {
        uint32_t crc = i;
        for (int bit = 0; bit < 8; ++bit)
            crc = crc & 1 ? (crc >> 1) ^ kCcittReflected : crc >> 1;
        table[i] = static_cast<uint16_t>(crc);
    }
    return table;
}

constexpr auto kCrc16Table = makeCrc16Table();

} // namespace

uint32_t GX_crc32(uint32_t crc, const void* bytes, size_t length)
{
    // Given a null pointer, zlib returns its starting value instead of the sum so far, so an empty
    // piece must not reach it. The same holds for Adler-32 below.
    return length == 0 ? crc : static_cast<uint32_t>(crc32_z(crc, static_cast<const Bytef*>(bytes), length));
}

uint32_t GX_crc16(uint32_t crc, const void* bytes, size_t length)
{
    const auto* next = static_cast<const uint8_t*>(bytes);
    for (size_t i = 0; i < length; ++i)
        crc = (crc >> 8) ^ kCrc16Table[(crc ^ next[i]) & 0xff];
    return crc;
}

uint32_t GX_adler32(uint32_t adler, const void* bytes, size_t length)
{
    return length == 0 ? adler
                       : static_cast<uint32_t>(adler32_z(adler, static_cast<const Bytef*>(bytes), length));
}

uint32_t GX_crc_from_stream(gorvanBase::IO::Stream& stream, ChecksumFunction function)
{
    std::array<char, 8192> block;
    uint32_t checksum = 0;
    int64_t count;
    // A failed read ends the loop just as the end of the stream does, and the sum so far is
    // returned.
    while ((count = stream.read(block.data(), block.size())) > 0)
        checksum = function(checksum, block.data(), static_cast<size_t>(count));
    return checksum;
}

uint32_t GX_crc_from_file(const std::string& path, ChecksumFunction function)
{
    const gorvanBase::IO::StreamPtr stream = gorvanBase::IO::File::open(path);
    return stream ? GX_crc_from_stream(*stream, function) : 0;
}
