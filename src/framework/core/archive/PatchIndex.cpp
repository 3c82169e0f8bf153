/*
 * Reads and writes a patch list as a 4-byte format, a 4-byte count and records of an 8-byte id and
 * an identifier of fixed length. Loading takes the bytes from the front of a view one after
 * another, and hands out records only when the whole list could be read.
 */
#include "framework/core/archive/PatchIndex.h"

#include "framework/core/archive/NtyFormat.h"
#include "framework/core/codec/BigEndian.h"
#include "framework/core/io/File.h"

#include <cinttypes>
#include <cstdio>

namespace gorvanBase::util::GNP::PatchIndex {

namespace {

constexpr uint32_t kFormat = 0;

struct Reader {
    std::string_view left;

    /// False when fewer bytes are left.
    bool number(size_t bytes, uint64_t& out)
    {
        if (left.size() < bytes) return false;
        out = Data::readBigEndian(left.substr(0, bytes));
        left.remove_prefix(bytes);
        return true;
    }
};

} // namespace

GXResult load(const std::string& path, std::vector<Record>& out)
{
    out.clear();
    const auto bytes = IO::File::read(path);
    if (!bytes) return kNoFile;
    Reader in{*bytes};
    uint64_t format = 0, count = 0;
    // A file of fewer than four bytes also counts as a wrong format, not as cut short.
    if (!in.number(4, format) || format != kFormat) return kWrongFormat;
    if (!in.number(4, count)) return kCutShort;

    std::vector<Record> records;
    // The list grows record by record, so a count that is too high ends in an error when the bytes
    // run out, without memory being reserved for it.
    for (uint64_t i = 0; i < count; ++i) {
        Record& record = records.emplace_back();
        if (!in.number(8, record.id)) return kCutShort;
        if (in.left.size() < Data::kNtyIdentifierLength) return kIdentifierCutShort;
        record.identifier = in.left.substr(0, Data::kNtyIdentifierLength);
        in.left.remove_prefix(Data::kNtyIdentifierLength);
    }
    out = std::move(records);
    return GX_OK;
}

bool save(const std::string& path, const std::vector<Record>& records)
{
    std::string bytes;
    Data::appendBigEndian(bytes, kFormat, 4);
    Data::appendBigEndian(bytes, records.size(), 4);
    for (const Record& record : records) {
        Data::appendBigEndian(bytes, record.id, 8);
        // No length is stored, so the identifier must have exactly kNtyIdentifierLength bytes, or
        // load() would misread the records after it.
        bytes += record.identifier;
    }
    return IO::File::write(path, bytes);
}

std::string fileName(uint64_t id)
{
    char name[40];
    // The bytes of the id are reversed before it is printed in decimal: 0x0100000000000000 becomes
    // "00000001.assets".
    std::snprintf(name, sizeof name, "%08" PRIu64 ".assets", __builtin_bswap64(id));
    return name;
}

} // namespace gorvanBase::util::GNP::PatchIndex
