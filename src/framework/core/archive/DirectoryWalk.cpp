/*
 * Walks the chain of directories in an archive and fills one SegmentInfo for each. begin must
 * succeed first, as it finds the first directory; readMember then takes the one at next_ and moves
 * next_ on. It gathers the entries of that directory and of its Exif directory, from which
 * readMetaData picks the known tags. All bytes come through the window of peek, and the checks on
 * the way keep damaged offsets and counts from leading the walk in circles.
 */
#include "framework/core/archive/DirectoryWalk.h"

#include "framework/core/crypto/CipherTables.h"

#include <algorithm>

namespace gorvanBase::Data {

namespace {

/// Holds all directories and values of a usual member.
constexpr size_t kWindow = 1024;
/// Values begin right behind the last directory, but for what fills the block up.
constexpr uint64_t kMaxGap = 192;

// The archive is big-endian: 12 34 is 0x1234.
uint16_t short16(const uint8_t* p)
{
    return uint16_t(p[0] << 8 | p[1]);
}
uint32_t long32(const uint8_t* p)
{
    return uint32_t(short16(p)) << 16 | short16(p + 2);
}

} // namespace

// Unknown types have size 0 and so never count as stored outside their entry. The product is made
// in 64 bits, where a large count can't overflow.
uint64_t DirectoryWalk::Entry::size() const
{
    return type < NTY_DATA_SIZE_TABLE.size() ? uint64_t(count) * NTY_DATA_SIZE_TABLE[type] : 0;
}

// Short values stand at the front of the four bytes: a 2-byte number in 12 34 00 00 is 0x1234, not
// 0x12340000.
uint32_t DirectoryWalk::Entry::number() const
{
    const uint8_t elementSize = type < NTY_DATA_SIZE_TABLE.size() ? NTY_DATA_SIZE_TABLE[type] : 0;
    if (elementSize == 1) return field[0];
    return elementSize == 2 ? short16(field.data()) : long32(field.data());
}

// The pointer holds until the next call, which may refill or move the window. A refill starts at
// the wanted offset, so reading onwards mostly stays inside it. Null when the file ends before the
// wanted length.
const uint8_t* DirectoryWalk::peek(uint64_t offset, size_t length)
{
    if (offset < windowStart_ || offset + length > windowStart_ + window_.size()) {
        window_.resize(std::max(length, kWindow));
        const int64_t count = file_.readAt(offset, window_.data(), window_.size());
        // Cut to what has arrived, with nothing for an error, so that the test above never counts
        // bytes that weren't read.
        window_.resize(size_t(std::max<int64_t>(0, count)));
        windowStart_ = offset;
        if (window_.size() < length) return nullptr;
    }
    return window_.data() + (offset - windowStart_);
}

bool DirectoryWalk::begin()
{
    const uint8_t* header = peek(0, 14);
    if (!header) return false;
    next_ = long32(header + 4);
    return next_ != 0;
}

bool DirectoryWalk::readMember(SegmentInfo& member)
{
    // Copied, since readNdd overwrites next_ with the link to the following directory.
    const uint32_t offset = next_;
    // A link back to a directory already seen would never end.
    if (!visited_.insert(offset).second) return false;
    entries_.clear();
    if (!readNdd(offset, next_)) return false;

    const auto exif = std::find_if(entries_.begin(), entries_.end(),
                                   [](const Entry& entry) { return entry.tag == kTagExifDirectory; });
    // A directory that names itself isn't read twice. The number is taken before readNdd adds to
    // entries_, which may invalidate the iterator; the link of the Exif directory isn't followed.
    if (exif != entries_.end() && exif->number() != offset) {
        uint32_t ignored = 0;
        if (!readNdd(exif->number(), ignored)) return false;
    }
    return readMetaData(member);
}

bool DirectoryWalk::readNdd(uint32_t offset, uint32_t& next)
{
    const uint8_t* start = peek(offset, 2);
    if (!start) return false;
    const size_t count = short16(start);
    const size_t length = 2 + count * kNtyEntrySize + 4;
    // The directories of a sound archive lie side by side, so that together they are shorter than the file.
    directoryBytes_ += length;
    if (directoryBytes_ > file_.length()) return false;
    // Asked for again, because the first call guaranteed just the two bytes of the count.
    start = peek(offset, length);
    if (!start) return false;

    for (size_t i = 0; i < count; ++i) {
        const uint8_t* p = start + 2 + i * kNtyEntrySize;
        entries_.push_back({short16(p), short16(p + 2), long32(p + 4), {p[8], p[9], p[10], p[11]}});
    }
    next = long32(start + length - 4);
    // Ends up behind the directory read last, where findValues expects the values.
    position_ = offset + length;
    return true;
}

// Values of up to four bytes lie in the entry itself; for longer ones the field is an offset. With
// position_ at 1000, the lowest offset must be from 1000 to 1192, and no value may reach past the
// end of the file.
bool DirectoryWalk::findValues(bool& hasValues) const
{
    uint64_t lowest = UINT64_MAX, end = 0;
    for (const Entry& entry : entries_) {
        if (entry.size() <= entry.field.size()) continue;
        const uint64_t offset = long32(entry.field.data());
        lowest = std::min(lowest, offset);
        end = std::max(end, offset + entry.size());
    }
    hasValues = end != 0;
    return !hasValues || (lowest >= position_ && lowest - position_ <= kMaxGap && end <= file_.length());
}

bool DirectoryWalk::readText(const Entry& entry, size_t longest, std::string& out)
{
    const uint64_t size = entry.size();
    // Before peek, so that a damaged count can't enlarge the window.
    if (size > longest) return false;
    const uint8_t* bytes =
        size <= entry.field.size() ? entry.field.data() : peek(long32(entry.field.data()), size);
    if (!bytes) return false;
    out.assign(bytes, std::find(bytes, bytes + size, 0)); // some writers count the zero at its end
    return true;
}

// Takes the first 12 of 16 bytes as three numbers and leaves the last four. An entry of another
// shape isn't an error: the checksums stay as they were.
bool DirectoryWalk::readWords(const Entry& entry, std::array<uint32_t, 3>& out)
{
    if (entry.count != 2 || entry.size() != 16) return true;
    const uint8_t* words = peek(long32(entry.field.data()), 16);
    if (!words) return false;
    for (size_t i = 0; i < out.size(); ++i)
        out[i] = long32(words + 4 * i);
    return true;
}

bool DirectoryWalk::readMetaData(SegmentInfo& member)
{
    bool hasValues = false;
    if (!findValues(hasValues)) return false;
    if (!hasValues) return true; // a member without a title, which nobody can ask for

    for (const Entry& entry : entries_) {
        bool read = true;
        std::string identifier;
        switch (entry.tag) {
        case kTagTitle:
            // One more than the longest title, for the zero that may be counted. The translation
            // below comes after the text has been cut at that zero.
            read = readText(entry, kNtyMaxTitleLength + 1, member.title);
            for (char& c : member.title)
                c = char(NTY_E2A_TABLE[uint8_t(c)]);
            break;
        case kTagDataOffset: member.dataOffset = entry.number(); break;
        case kTagStoredSize: member.storedSize = entry.number(); break;
        case kTagPadding: member.padding = entry.number(); break;
        case kTagMemberFlags: member.memberFlags = entry.number(); break;
        case kTagCipherFlags: member.cipherFlags = entry.number(); break;
        case kTagChecksums: read = readWords(entry, member.checksums); break;
        case kTagInflatedChecksums: read = readWords(entry, member.inflatedChecksums); break;
        case kTagIdentifier:
            read = readText(entry, kNtyIdentifierLength + 1, identifier);
            // The first one found holds for the whole archive; those of later members don't
            // replace it.
            if (identifier_.empty()) identifier_ = identifier;
            break;
        default: break;
        }
        if (!read) return false;
    }
    return true;
}

} // namespace gorvanBase::Data
