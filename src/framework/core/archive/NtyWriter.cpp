/*
 * Appends members to a stream, each as its stored bytes followed by a main directory, an Exif
 * block and an area for long values. open() resets the member and gives it its tags, write() sums
 * the data while passing it on, and flush() works out the offsets, fills in the tags that depend
 * on the data and writes all that belongs behind it. Each flush also patches the header or the
 * directory before, so that the members form a chain. end_ and linkOffset_ carry over between
 * members and move on only when a flush succeeds.
 */
#include "framework/core/archive/NtyWriter.h"

#include "framework/core/codec/BigEndian.h"
#include "framework/core/codec/Checksum.h"
#include "framework/core/crypto/CipherTables.h"
#include "framework/core/time/Clock.h"
#include "framework/core/util/GX_UUID.h"

#include <algorithm>
#include <cstdio>
#include <ctime>

namespace gorvanBase::Data {

namespace {

uint32_t swapped(uint32_t value)
{
    return __builtin_bswap32(value);
}

std::tm localTime()
{
    const time_t now = Clock::seconds();
    std::tm time = {};
    localtime_r(&now, &time);
    return time;
}

// Unsigned 32-bit arithmetic wraps here: 739000 days times 86400 already passes 2^32, so just the
// lowest 32 bits of the sum are kept.
uint32_t timestampOf(const std::tm& t)
{
    const uint32_t year = uint32_t(t.tm_year) + 1900, month = uint32_t(t.tm_mon) + 1;
    const uint32_t days =
        year * 365 + year / 4 - year / 100 + year / 400 + uint32_t(t.tm_mday) + month * 306 / 10;
    return uint32_t(t.tm_hour * 3600 + t.tm_min * 60 + t.tm_sec) + days * 86400 + 1012458496;
}

/// Something that passes for the size of a picture: the length divided by four until it can't be divided
/// further, and how often that took.
struct PictureSize {
    uint32_t width = 0, length = 0;
};

// The first division happens whatever the length is, so 0 gives width 0 and length 1. 48 goes to
// 12 and then to 3, which isn't a multiple of four, and gives 3 and 2.
PictureSize pictureSizeOf(uint32_t bytes)
{
    PictureSize size{bytes, 0};
    do {
        size.width >>= 2;
        ++size.length;
    } while (size.width != 0 && (size.width & 3) == 0);
    return size;
}

/// Writes directories and collects the values that are too long for their entries.
struct DirectoryWriter {
    uint32_t valueArea;
    std::string values = "TEXT";

    // A template, because the entry type is private to NtyWriter and can't be named here.
    template <class Entries>
    std::string write(const Entries& entries)
    {
        std::string out;
        appendBigEndian(out, uint32_t(entries.size()), 2);
        for (const auto& [tag, value] : entries) {
            appendBigEndian(out, tag, 2);
            appendBigEndian(out, value.type, 2);
            appendBigEndian(out, value.count, 4);
            if (value.bytes.size() <= 4) {
                out += value.bytes;
                out.append(4 - value.bytes.size(), '\0');
            } else {
                // The offset counts from the start of the archive. "TEXT" already stands in the
                // area, so the first long value lies at valueArea + 4. Both directories must go
                // through the same writer, or their values would overlap.
                appendBigEndian(out, valueArea + uint32_t(values.size()), 4);
                values += value.bytes;
            }
        }
        return out;
    }
};

} // namespace

NtyValue NtyValue::text(std::string_view text)
{
    return {kTypeText, uint32_t(text.size()), std::string(text)};
}

NtyValue NtyValue::undefined(std::string_view bytes)
{
    return {kTypeUndefined, uint32_t(bytes.size()), std::string(bytes)};
}

NtyValue NtyValue::shorts(std::initializer_list<uint16_t> values)
{
    NtyValue value{kTypeShort, uint32_t(values.size()), {}};
    for (uint16_t v : values)
        appendBigEndian(value.bytes, v, 2);
    return value;
}

NtyValue NtyValue::longs(std::initializer_list<uint32_t> values)
{
    NtyValue value{kTypeLong, uint32_t(values.size()), {}};
    for (uint32_t v : values)
        appendBigEndian(value.bytes, v, 4);
    return value;
}

// Two words make one rational: {0, 0, 0, 0} gets a count of 2 and 16 bytes. The number of words
// must be even.
NtyValue NtyValue::rationals(std::initializer_list<uint32_t> words, NtyType type)
{
    NtyValue value = longs(words);
    value.type = type;
    value.count /= 2;
    return value;
}

void NtyWriter::set(Directory& directory, NtyTag tag, NtyValue value)
{
    const auto entry =
        std::find_if(directory.begin(), directory.end(), [&](auto& e) { return e.tag == tag; });
    if (entry != directory.end()) {
        entry->value = std::move(value);
    } else {
        directory.push_back({tag, std::move(value)});
    }
}

// Empties both directories, so a title or further tags must be set after this call. The
// identifier, end_ and linkOffset_ belong to the whole archive and stay.
void NtyWriter::open()
{
    dataLength_ = 0;
    dataChecksum_ = contentChecksum_ = 0;
    main_.clear();
    exif_.clear();
    setPictureTags();
}

void NtyWriter::setPictureTags()
{
    // Read once, so that the date, the timestamp and the shutter speed agree.
    const std::tm now = localTime();
    timestamp_ = timestampOf(now);
    char date[64];
    std::snprintf(date, sizeof date, "%04d:%02d:%02d %02d:%02d:%02d", now.tm_year + 1900, now.tm_mon + 1,
                  now.tm_mday, now.tm_hour, now.tm_min, now.tm_sec);

    // What depends on the data gets its place here and its value at the end.
    const NtyValue later = NtyValue::longs({0});
    setTag(kTagWidth, later);
    setTag(kTagLength, later);
    setTag(kTagBitsPerSample, NtyValue::shorts({8, 8, 8, 8}));
    setTag(kTagCompression, NtyValue::shorts({1}));
    setTag(kTagPhotometric, NtyValue::shorts({2}));
    setTag(kTagDataOffset, later);
    setTag(kTagRowsPerStrip, NtyValue::longs({1}));
    setTag(kTagStoredSize, later);
    setTag(kTagXResolution, NtyValue::rationals({72, 1}));
    setTag(kTagYResolution, NtyValue::rationals({72, 1}));
    // Four words, as in setDataTags(): flush() measures the value area before the real sums
    // replace these, and a placeholder of another size would upset the layout.
    setTag(kTagChecksums, NtyValue::rationals({0, 0, 0, 0}));
    setTag(kTagResolutionUnit, NtyValue::shorts({2}));
    setTag(kTagSamplesPerPixel, NtyValue::shorts({4}));
    setTag(kTagValueArea, later);
    setTag(kTagValueAreaLength, later);
    setTag(kTagExifDirectory, later);
    setTag(kTagMemberFlags, NtyValue::longs({0}));
    setTag(kTagCipherFlags, NtyValue::longs({0}));
    // 19 characters and the terminating zero, since text() adds none itself.
    setTag(kTagDateTime, NtyValue::text({date, 20}));

    setExtendTag(kTagExifVersion, NtyValue::undefined("0221"));
    setExtendTag(kTagFlashPixVersion, NtyValue::undefined("0100"));
    if (linkOffset_ != 0) return;
    // Adding one keeps the denominator from being zero at the full hour: 14:00 gives 15/1.
    const uint32_t hour = uint32_t(now.tm_hour) + 1, minute = uint32_t(now.tm_min) + 1;
    setExtendTag(kTagExposureTime, NtyValue::rationals({95, 100}));
    setExtendTag(kTagFocalLength, NtyValue::rationals({300, 1}));
    setExtendTag(kTagShutterSpeed, NtyValue::rationals({hour, minute}, kTypeSignedRational));
    setExtendTag(kTagAperture, NtyValue::rationals({28, 10}));
}

void NtyWriter::setTitle(std::string_view title)
{
    // A longer title is cut by bytes. Below, the cast to uint8_t keeps a negative char from
    // indexing before the table.
    std::string stored(title.substr(0, kNtyMaxTitleLength));
    for (char& c : stored)
        c = char(NTY_A2E_TABLE[uint8_t(c)]);
    setTag(kTagTitle, NtyValue::text(stored));
}

bool NtyWriter::write(std::string_view bytes)
{
    // flush() leaves the stream elsewhere, so the first piece seeks to the end of the last member.
    // Later pieces rely on the position, so nothing else may move the stream between them.
    if (dataLength_ == 0 && out_.seek(end_, IO::kSeekBegin) < 0) return false;
    dataChecksum_ = GX_adler32(dataChecksum_, bytes.data(), bytes.size());
    dataLength_ += bytes.size();
    return out_.write(bytes.data(), bytes.size()) == int64_t(bytes.size());
}

void NtyWriter::setDataTags(uint32_t exifDirectory, uint32_t valueArea, uint32_t valueAreaLength)
{
    const auto length = uint32_t(dataLength_);
    const PictureSize size = pictureSizeOf(length);
    setTag(kTagWidth, NtyValue::longs({size.width}));
    setTag(kTagLength, NtyValue::longs({size.length}));
    setTag(kTagDataOffset, NtyValue::longs({end_}));
    setTag(kTagStoredSize, NtyValue::longs({length}));
    // longs() writes the highest byte first, so the swapped timestamp ends up with its lowest byte
    // first: 0x11223344 is stored as 44 33 22 11.
    setTag(kTagChecksums, NtyValue::rationals({dataChecksum_, contentChecksum_, swapped(timestamp_), 0}));
    setTag(kTagExifDirectory, NtyValue::longs({exifDirectory}));
    setTag(kTagValueArea, NtyValue::longs({valueArea}));
    setTag(kTagValueAreaLength, NtyValue::longs({valueAreaLength}));
}

// Must count just what DirectoryWriter moves out of the entries: values above 4 bytes, behind the
// 4 of "TEXT". The closing "VKTN" isn't included; flush() adds it.
uint32_t NtyWriter::valueAreaLength() const
{
    size_t length = 4;
    for (const Directory* directory : {&main_, &exif_}) {
        for (const Entry& entry : *directory) {
            if (entry.value.bytes.size() > 4) length += entry.value.bytes.size();
        }
    }
    return uint32_t(length);
}

bool NtyWriter::flush()
{
    // The identifier must be set before the layout below, because it adds an entry and a long
    // value. One byte more than its length takes in the terminating zero.
    if (linkOffset_ == 0) {
        identifier_ = GX_UUID::makeGuid();
        setTag(kTagIdentifier, NtyValue::text({identifier_.c_str(), kNtyIdentifierLength + 1}));
    }

    // Behind the data follow the main directory, the Exif block and the values, each on a place of its own.
    const uint64_t dataEnd = end_ + dataLength_;
    const uint64_t main = (dataEnd + kNtyAlignment - 1) / kNtyAlignment * kNtyAlignment;
    // The additional entry leaves room for the 2-byte count, and the 4 bytes for the link to the
    // next directory.
    const uint64_t exif = main + ntyAlign(kNtyEntrySize * uint32_t(main_.size() + 1) + 4);
    const uint64_t values = exif + ntyAlign(kNtyEntrySize * uint32_t(exif_.size() + 1));
    const uint64_t end = values + ntyAlign(valueAreaLength() + 4);
    // The offsets are 64 bits wide so that an archive beyond 4 GiB is noticed here instead of
    // wrapping. The casts to 32 bits below depend on this check.
    if (end > UINT32_MAX) return false;
    // The Exif offset skips the marker "FIXE" and leads straight to the entry count.
    setDataTags(uint32_t(exif) + 4, uint32_t(values), valueAreaLength());

    DirectoryWriter directories{uint32_t(values)};
    std::string out;
    // Offsets become positions behind the data, and the gap before each piece is filled with
    // zeros. Pieces must come in rising order, since resize() would cut off what lies beyond.
    const auto place = [&](uint64_t offset, const std::string& bytes) {
        out.resize(offset - dataEnd);
        out += bytes;
    };
    place(main, directories.write(main_));
    // The link lies right behind the last main entry. Its bytes stay zero, which ends the chain,
    // until the next flush writes an offset there.
    const auto link = uint32_t(dataEnd + out.size());
    place(exif, "FIXE" + directories.write(exif_));
    place(values, directories.values + "VKTN");
    out.resize(end - dataEnd);

    if (!linkTo(uint32_t(main)) || !writeAt(uint32_t(dataEnd), out)) return false;
    linkOffset_ = link;
    end_ = uint32_t(end);
    return true;
}

bool NtyWriter::linkTo(uint32_t directory)
{
    std::string bytes;
    // Offset 0 is the place of the header and also the sign that no member has been flushed. Later
    // calls overwrite just the four link bytes of the directory before.
    if (linkOffset_ == 0) {
        appendBigEndian(bytes, kNtyByteOrder, 2);
        appendBigEndian(bytes, kNtyMagic, 2);
        appendBigEndian(bytes, directory, 4);
        appendBigEndian(bytes, 1, 2); // version of the format
        bytes.resize(kNtyHeaderSize);
    } else {
        appendBigEndian(bytes, directory, 4);
    }
    return writeAt(linkOffset_, bytes);
}

bool NtyWriter::writeAt(uint32_t offset, std::string_view bytes)
{
    return out_.seek(offset, IO::kSeekBegin) >= 0 &&
           out_.write(bytes.data(), bytes.size()) == int64_t(bytes.size());
}

} // namespace gorvanBase::Data
