/*
 * Joins the numbered parts of a large file into one and remembers which edition was joined.
 * `combine` reads the index with `loadIndex`, appends the parts in order to a temporary file and
 * compares their sizes and, if asked, the running checksum with the index. Only a complete result
 * gets the output's name. The index's serial goes into a cache file just before that, and
 * `compareSerial` later holds it against an index.
 */
#include "framework/core/storage/GXFileSplitter.h"

#include "framework/core/codec/BigEndian.h"
#include "framework/core/codec/Checksum.h"
#include "framework/core/io/Directory.h"
#include "framework/core/io/File.h"
#include "framework/core/io/Path.h"

#include <array>
#include <cstdio>

namespace gorvanBase::util::GXFileSplitter {

using Data::readBigEndian;

namespace {

// 4 bytes of format, 8 of serial, then 4 each for part count, total size and checksum. A table
// with `kPartSize` bytes for each part follows.
constexpr size_t kFixedSize = 24;
constexpr size_t kPartSize = 8;

// At least two digits: part 9 of "A.DAT" is "A.DAT.09", part 10 is "A.DAT.10".
std::string partName(const std::string& base, size_t number)
{
    return base + (number < 10 ? ".0" : ".") + std::to_string(number);
}

std::string serialPath(const std::string& base)
{
    const std::string name = IO::Path::getFileName(base).value_or("") + ".idx.erb";
    return IO::Path::combinePathName(IO::Directory::getCachePath(), name).value_or("");
}

struct Copied {
    uint64_t size = 0;
    uint32_t checksum = 0;
};

/// Appends a part to the file and to the running size and sum.
bool copyPart(const std::string& name, IO::Stream& out, Copied& all)
{
    const IO::StreamPtr part = IO::File::open(name);
    std::array<char, 64 * 1024> block;
    // A missing part keeps the -1 and so fails at the end, while an empty one ends with 0 and
    // counts as copied.
    int64_t count = part ? 0 : -1;
    while (part && (count = part->read(block.data(), block.size())) > 0) {
        if (out.write(block.data(), size_t(count)) != count) return false;
        all.size += uint64_t(count);
        all.checksum = GX_adler32(all.checksum, block.data(), size_t(count));
    }
    return count == 0;
}

// The checksum runs on across the parts, so an entry's checksum is compared with the sum so far,
// but its size only with the growth. After parts of 100 and 50 bytes `all.size` is 150, and the
// second entry must say 50.
GXResult copyAll(const std::string& base, const Index& index, IO::Stream& out, bool check)
{
    Copied all;
    for (size_t i = 0; i < index.parts.size(); ++i) {
        const uint64_t before = all.size;
        if (!copyPart(partName(base, i), out, all)) return kPartWrong;
        const Part& part = index.parts[i];
        if (all.size - before != part.size || (check && all.checksum != part.checksum)) return kPartWrong;
    }
    return all.size == index.totalSize && (!check || all.checksum == index.checksum) ? GX_OK : kWholeWrong;
}

} // namespace

GXResult loadIndex(const std::string& indexPath, Index& out)
{
    const auto bytes = IO::File::read(indexPath);
    if (!bytes) return kIndexUnreadable;
    const std::string_view view = *bytes;
    if (view.size() < kFixedSize) return kIndexCutShort;
    out.format = uint32_t(readBigEndian(view.substr(0, 4)));
    out.serial = readBigEndian(view.substr(4, 8));
    const uint64_t count = readBigEndian(view.substr(12, 4));
    out.totalSize = uint32_t(readBigEndian(view.substr(16, 4)));
    out.checksum = uint32_t(readBigEndian(view.substr(20, 4)));
    // Checked before the loop, as `substr` throws when it begins past the end: 40 bytes have room
    // for (40 - 24) / 8 = 2 parts, so a count of 3 is refused. The header fields of `out` are
    // already overwritten by then.
    if (count > (view.size() - kFixedSize) / kPartSize) return kIndexCutShort;

    out.parts.clear();
    for (size_t i = 0; i < count; ++i) {
        const std::string_view part = view.substr(kFixedSize + i * kPartSize, kPartSize);
        out.parts.push_back(
            {uint32_t(readBigEndian(part.substr(0, 4))), uint32_t(readBigEndian(part.substr(4)))});
    }
    return GX_OK;
}

GXResult combine(const std::string& base, const std::string& output, bool check)
{
    const std::string indexPath = base + ".idx";
    if (IO::Directory::getType(indexPath) != IO::PathType::File) return kNoIndex;
    Index index;
    if (GX_isFailure(loadIndex(indexPath, index))) return GX_FAILED;

    // An earlier output stays untouched until the new file has passed its checks and is flushed.
    const std::string unfinished = output + ".tmp";
    IO::FileStream file;
    if (!file.open(unfinished, IO::kModeNewFile)) return kCannotCreate;
    GXResult result = copyAll(base, index, file, check);
    if (result == GX_OK && !file.flush()) result = kPartWrong;
    file.close();
    if (result == GX_OK) {
        // In this order, a game that is killed in between never takes an old edition for the new one.
        std::remove(output.c_str());
        const bool isStored = !GX_isFailure(storeSerial(base, index.serial)) &&
                              std::rename(unfinished.c_str(), output.c_str()) == 0;
        if (!isStored) result = kCannotCreate;
    }
    // Any failure since the file was created ends up here, after it was closed.
    if (GX_isFailure(result)) std::remove(unfinished.c_str());
    return result;
}

GXResult storeSerial(const std::string& base, uint64_t serial)
{
    std::string bytes;
    Data::appendBigEndian(bytes, serial, 8);
    return IO::File::write(serialPath(base), bytes) ? GX_OK : GX_FAILED;
}

GXResult getStoredSerial(const std::string& base, uint64_t& out)
{
    // A stored serial may be 0 as well, so only the result tells a failure.
    out = 0;
    const auto bytes = IO::File::read(serialPath(base));
    if (!bytes) return kNoSerial;
    if (bytes->size() < 8) return kSerialCutShort;
    out = readBigEndian(std::string_view(*bytes).substr(0, 8));
    return GX_OK;
}

GXResult compareSerial(const std::string& path)
{
    uint64_t stored = 0;
    // Passed on as it is, so that a caller can tell a missing serial from one that differs.
    if (const GXResult result = getStoredSerial(path, stored); GX_isFailure(result)) return result;
    Index index;
    const std::string indexName = IO::Path::getFileName(path).value_or("") + ".idx";
    if (const GXResult result = loadIndex(indexName, index); GX_isFailure(result)) return result;
    return index.serial == stored ? GX_OK : kSerialDiffers;
}

} // namespace gorvanBase::util::GXFileSplitter
