#pragma once

#include "framework/core/archive/NtyFormat.h"
#include "framework/core/io/Stream.h"

#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

namespace gorvanBase::Data {

/// The value of a directory entry in the order of the file.
struct NtyValue {
    NtyType type;
    uint32_t count;
    std::string bytes;

    static NtyValue text(std::string_view text);
    static NtyValue undefined(std::string_view bytes);
    static NtyValue shorts(std::initializer_list<uint16_t> values);
    static NtyValue longs(std::initializer_list<uint32_t> values);
    /// Numerators and denominators by turns.
    static NtyValue rationals(std::initializer_list<uint32_t> words, NtyType type = kTypeRational);
};

/// Writes an archive, one member after another. Points to the stream, which must be empty and able to seek.
///
/// Takes members as they shall be stored; NtyPacker enciphers and packs them.
class NtyWriter {
public:
    explicit NtyWriter(IO::Stream& out) : out_(out) {}

    /// Begins the next member; the one before must have been flushed.
    void open();
    /// Any number of pieces makes the member's stored bytes.
    bool write(std::string_view bytes);

    void setTitle(std::string_view title);
    /// The sum that the deciphered bytes must have.
    void setContentChecksum(uint32_t adler) { contentChecksum_ = adler; }
    /// A tag that is set again keeps its place.
    void setTag(NtyTag tag, NtyValue value) { set(main_, tag, std::move(value)); }
    void setExtendTag(NtyTag tag, NtyValue value) { set(exif_, tag, std::move(value)); }

    /// Closes the member and writes its directories; false when the archive can't be written or gets too
    /// long.
    bool flush();

private:
    struct Entry {
        NtyTag tag;
        NtyValue value;
    };
    using Directory = std::vector<Entry>;

    static void set(Directory& directory, NtyTag tag, NtyValue value);
    void setPictureTags();
    void setDataTags(uint32_t exifDirectory, uint32_t valueArea, uint32_t valueAreaLength);
    uint32_t valueAreaLength() const;
    /// Lets the header, or the directory before, lead to this one.
    bool linkTo(uint32_t directory);
    bool writeAt(uint32_t offset, std::string_view bytes);

    IO::Stream& out_;
    uint32_t end_ = kNtyHeaderSize; // of the last member
    uint32_t linkOffset_ = 0;       // where the offset of the next directory belongs; 0 before the first
    std::string identifier_;        ///< the archive's own name, made with its first member

    // The member being written.
    uint64_t dataLength_ = 0;
    uint32_t dataChecksum_ = 0;
    uint32_t contentChecksum_ = 0;
    uint32_t timestamp_ = 0;
    Directory main_;
    Directory exif_;
};

} // namespace gorvanBase::Data
