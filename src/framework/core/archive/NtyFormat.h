#pragma once

#include <array>
#include <cstdint>
#include <string>

/// What an archive file looks like: to a glance a picture with a directory a member, in big-endian order.
namespace gorvanBase::Data {

inline constexpr uint16_t kNtyByteOrder = 0x4d4d;
inline constexpr uint16_t kNtyMagic = 42;
inline constexpr uint32_t kNtyHeaderSize = 16;
inline constexpr uint32_t kNtyAlignment = 16;
inline constexpr uint32_t kNtyEntrySize = 12;

/// Longer titles can't be kept in a burst index.
inline constexpr size_t kNtyMaxTitleLength = 511;
/// A text of the form 8-4-4-4-12 that no other archive has.
inline constexpr size_t kNtyIdentifierLength = 36;

enum NtyTag : uint16_t {
    kTagWidth = 256,
    kTagLength = 257,
    kTagBitsPerSample = 258,
    kTagCompression = 259,
    kTagPhotometric = 262,
    kTagTitle = 270,
    kTagDataOffset = 273,
    kTagSamplesPerPixel = 277,
    kTagRowsPerStrip = 278,
    kTagStoredSize = 279,
    kTagXResolution = 282,
    kTagYResolution = 283,
    kTagResolutionUnit = 296,
    kTagDateTime = 306,
    kTagChecksums = 529,
    kTagValueArea = 533,
    kTagValueAreaLength = 534,
    kTagExifDirectory = 34665,
    kTagPadding = 34855,
    kTagMemberFlags = 34908,
    kTagCipherFlags = 34910,
    kTagInflatedChecksums = 42034,
    kTagIdentifier = 50735,

    kTagExposureTime = 33437,
    kTagExifVersion = 36864,
    kTagShutterSpeed = 37377,
    kTagAperture = 37378,
    kTagFocalLength = 37386,
    kTagFlashPixVersion = 40960,
};

enum NtyType : uint16_t {
    kTypeByte = 1,
    kTypeText = 2,
    kTypeShort = 3,
    kTypeLong = 4,
    kTypeRational = 5,
    kTypeSignedByte = 6,
    kTypeUndefined = 7,
    kTypeSignedShort = 8,
    kTypeSignedLong = 9,
    kTypeSignedRational = 10,
    kTypeFloat = 11,
    kTypeDouble = 12,
};

/// Bytes of one element of each type; a type that isn't known has none.
inline constexpr std::array<uint8_t, 13> NTY_DATA_SIZE_TABLE = {0, 1, 1, 2, 4, 8, 1, 1, 2, 4, 8, 4, 8};

enum NtyMemberFlags : uint32_t {
    /// Set on every member that we write: a burst index takes none without a flag.
    kMemberIsContent = 0x00000001,
    /// The bytes are stored as they are, not enciphered.
    kMemberIsPlain = 0x20000000,
    /// The content is one zlib stream.
    kMemberIsCompressed = 0x40000000,
};

enum NtyCipherFlags : uint32_t {
    kCipherMd159 = 1,
    kCipherMd40 = 2,
    kCipherMd144 = 4,
};

/// One member of an archive.
struct SegmentInfo {
    std::string title;
    uint32_t memberFlags = 0;
    uint32_t cipherFlags = 0;
    uint32_t dataOffset = 0;
    uint32_t storedSize = 0;
    /// Bytes at the end of the stored ones that only fill the last cipher block.
    uint32_t padding = 0;
    /// Sum of the stored bytes, sum of the content (0: none), time of writing.
    std::array<uint32_t, 3> checksums{};
    /// The third is the sum of a compressed member's inflated content (0: none).
    std::array<uint32_t, 3> inflatedChecksums{};

    uint32_t contentSize() const { return storedSize - padding; }
    bool isCompressed() const { return memberFlags & kMemberIsCompressed; }
    /// The sum that an extracted file must have; 0 when the archive doesn't tell.
    uint32_t contentChecksum() const { return isCompressed() ? inflatedChecksums[2] : checksums[1]; }
    /// Whether a reader can tell what the member is and how to decipher it.
    bool isComplete() const
    {
        return !title.empty() && memberFlags && (memberFlags & kMemberIsPlain || cipherFlags);
    }
};

constexpr uint32_t ntyAlign(uint32_t size)
{
    return (size + kNtyAlignment - 1) & ~(kNtyAlignment - 1);
}

} // namespace gorvanBase::Data
