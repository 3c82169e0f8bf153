/*
 * Packs the facts of an archive's members into one block and reads them back. A plain header holds
 * version, identifier, length, checksum and count; the enciphered records follow. The functions
 * for writing and reading mirror each other field by field, so a change to one needs the same
 * change in the other, and a new version number if old blocks are still to be read.
 */
#include "framework/core/archive/BurstIndex.h"

#include "framework/core/codec/Checksum.h"
#include "framework/core/crypto/CipherContext.h"

namespace gorvanBase::Data::BurstIndex {

namespace {

constexpr uint32_t kVersion = 2; // version 1 lacks the checksums of inflated contents
// Taken from the front of the identifier, which therefore must have at least as many bytes.
constexpr size_t kKeyLength = 32;
constexpr uint8_t kRecordMarker = 0xcc;
/// Marker, length of the title and the numbers of a version 1 record.
constexpr size_t kSmallestRecord = 1 + 4 + 6 * 4 + 12;

/// The block is little-endian, unlike the archive itself.
struct Writer {
    // A reference, so that copies of a Writer add to the same string.
    std::string& out;

    // Lowest byte first: 0x01020304 is written as 04 03 02 01.
    void number(uint32_t value)
    {
        for (int shift = 0; shift < 32; shift += 8)
            out.push_back(char(value >> shift));
    }
};

struct Reader {
    std::string_view left;
    // Stays set once a read has run short, so that callers can read several fields and check once.
    bool failed = false;

    std::string_view bytes(size_t length)
    {
        if (length > left.size()) {
            failed = true;
            return {};
        }
        const std::string_view result = left.substr(0, length);
        left.remove_prefix(length);
        return result;
    }

    // Gives 0 after a failure; the check must come before b is indexed, as it is empty then.
    uint32_t number()
    {
        const std::string_view b = bytes(4);
        if (failed) return 0;
        uint32_t value = 0;
        for (int i = 3; i >= 0; --i)
            value = value << 8 | uint8_t(b[i]);
        return value;
    }
};

uint32_t checksum(std::string_view bytes)
{
    return GX_adler32(0, bytes.data(), bytes.size());
}

// Serves both directions: create enciphers with it and load deciphers. It works in place, with a
// new context for each call, so both start from the same state.
bool cipher(std::string_view identifier, std::string& bytes)
{
    std::unique_ptr<GX159::CipherContext> context;
    if (GX_isFailure(GX_MD159_new(context, identifier.data(), kKeyLength, GX159::kWithMd40))) return false;
    return GX_MD40_round_bytes(*context, bytes.data(), bytes.data(), bytes.size()) == int64_t(bytes.size());
}

// The index is written so that readMember can tell a record that stands in the wrong place.
void writeMember(Writer out, const SegmentInfo& member, uint32_t index)
{
    out.out.push_back(char(kRecordMarker));
    out.number(uint32_t(member.title.size()));
    out.out.append(member.title);
    for (uint32_t value : {member.memberFlags, member.cipherFlags, index, member.dataOffset,
                           member.storedSize, member.padding}) {
        out.number(value);
    }
    for (uint32_t value : member.checksums)
        out.number(value);
    for (uint32_t value : member.inflatedChecksums)
        out.number(value);
}

/// False for a record that no archive of ours has.
bool readMember(Reader& in, SegmentInfo& member, uint32_t index, uint32_t version)
{
    const std::string_view marker = in.bytes(1);
    if (in.failed || uint8_t(marker[0]) != kRecordMarker) return false;
    const uint32_t titleLength = in.number();
    // Checked before the title is taken, so that a damaged length ends here.
    if (titleLength > kNtyMaxTitleLength) return false;
    member.title = in.bytes(titleLength);
    member.memberFlags = in.number();
    member.cipherFlags = in.number();
    const uint32_t storedIndex = in.number();
    member.dataOffset = in.number();
    member.storedSize = in.number();
    member.padding = in.number();
    for (uint32_t& value : member.checksums)
        value = in.number();
    // Members from a version 1 block keep the defaults of these checksums.
    if (version >= 2) {
        for (uint32_t& value : member.inflatedChecksums)
            value = in.number();
    }
    return !in.failed && storedIndex == index && member.isComplete();
}

} // namespace

std::optional<std::string> create(std::span<const SegmentInfo> members, std::string_view identifier)
{
    if (identifier.size() != kNtyIdentifierLength) return std::nullopt;
    std::string records;
    for (uint32_t i = 0; i < members.size(); ++i) {
        if (!members[i].isComplete() || members[i].title.size() > kNtyMaxTitleLength) return std::nullopt;
        writeMember({records}, members[i], i);
    }

    std::string block;
    Writer header{block};
    header.number(kVersion);
    block += identifier;
    header.number(uint32_t(records.size()));
    // Length and checksum describe the plain records, so this has to come before cipher changes
    // them in place.
    header.number(checksum(records));
    header.number(uint32_t(members.size()));
    if (!cipher(identifier, records)) return std::nullopt;
    return block + records;
}

std::optional<std::vector<SegmentInfo>> load(std::string_view block, std::string_view identifier)
{
    Reader header{block};
    const uint32_t version = header.number();
    const std::string_view owner = header.bytes(kNtyIdentifierLength);
    const uint32_t length = header.number();
    const uint32_t sum = header.number();
    const uint32_t count = header.number();
    // A copy, because cipher writes into it. A length beyond the end of the block gives an empty
    // string and sets failed.
    std::string records(header.bytes(length));
    // The smallest record has 41 bytes, so a length of 410 admits at most 10 members. This bounds
    // the vector below before it is allocated.
    if (header.failed || owner != identifier || count > length / kSmallestRecord) return std::nullopt;
    if (!cipher(identifier, records) || checksum(records) != sum) return std::nullopt;

    std::vector<SegmentInfo> members(count);
    Reader in{records};
    for (uint32_t i = 0; i < count; ++i) {
        if (!readMember(in, members[i], i, version)) return std::nullopt;
    }
    return members;
}

} // namespace gorvanBase::Data::BurstIndex
