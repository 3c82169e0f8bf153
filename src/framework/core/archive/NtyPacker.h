#pragma once

#include "framework/core/archive/NtyWriter.h"
#include "framework/core/crypto/GorvanKey.h"
#include "framework/core/io/FileStream.h"

#include <string>
#include <string_view>

namespace gorvanBase::Data {

/// How a member is kept in its archive. The flags are or-ed.
enum PackFlags : uint32_t {
    /// Readable without the key.
    kPackPlain = 0,
    kPackMd159 = kCipherMd159,
    kPackMd40 = kCipherMd40,
    kPackMd144 = kCipherMd144,
    /// Compressed where that makes it smaller; worth it for everything but pictures, sounds and movies.
    kPackCompressed = kMemberIsCompressed,
    kPackDefault = kPackMd159 | kPackCompressed,
};

/// A member made ready for its archive.
struct PackedMember {
    SegmentInfo info; // title, flags, padding and checksums
    std::string bytes;
};

/// Compresses and enciphers one member. Any number of threads may do this at once.
PackedMember packMember(std::string_view title, std::string_view bytes, const GX159::GorvanKey& key,
                        uint32_t flags = kPackDefault);
/// Adds it to an archive in any stream; false for a member with an unfit title or key.
bool writeMember(NtyWriter& writer, const PackedMember& member);

/// Makes an archive file: add the members, then finish.
///
///     NtyPacker packer("content/DATA.DAT", key);
///     packer.add("ui/button.png", bytes, kPackMd159);
///     if (!packer.finish()) ...
///
/// The file appears under its name when it is whole; a packer that isn't finished leaves none. Points to the
/// key.
class NtyPacker {
public:
    NtyPacker(std::string path, const GX159::GorvanKey& key);
    ~NtyPacker();

    /// Titles are the names by which the game asks for members, at most 511 bytes. False when the title is
    /// unfit, the key is empty or the file can't be written; nothing more can be added then.
    bool add(std::string_view title, std::string_view bytes, uint32_t flags = kPackDefault);
    bool add(const PackedMember& member);

    bool finish();
    /// Finishes, and puts beside the archive the index by which it opens at once (suffix ".vb").
    bool finishWithIndex();

private:
    std::string path_;
    std::string unfinished_;
    const GX159::GorvanKey& key_;
    IO::FileStream file_;
    NtyWriter writer_;
    bool good_;
    size_t count_ = 0;
};

} // namespace gorvanBase::Data
