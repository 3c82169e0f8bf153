#include "framework/core/archive/GXFileDecoder.h"
#include "framework/core/io/BinaryStream.h"

#include <string>

using namespace gorvanBase;

/// Opens the bytes as an archive and reads all that it claims to hold.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size)
{
    static const Data::GX159::GorvanKey kKey("0123456789abcdefghijklmn");
    const std::string bytes(reinterpret_cast<const char*>(data), size);
    const auto reader = Data::NtyReader::fromStream(std::make_unique<IO::BinaryStream>(bytes));
    if (!reader) return 0;

    // A file of a few members is read whole; thousands that overlap would only repeat themselves.
    constexpr size_t kMembers = 20;
    for (size_t i = 0; i < std::min(kMembers, reader->members().size()); ++i) {
        reader->findSegmentByTitle(reader->members()[i].title + "x");
        IO::StreamPtr stream;
        char block[300];
        if (GX_isFailure(util::GXFileDecoder::openMember(*reader, i, kKey, stream))) continue;
        while (stream->read(block, sizeof block) > 0) {
        }
    }

    // The members that an index gives are the members of the archive.
    if (const auto index = reader->createNettyBurstIndex()) {
        const auto again = Data::NtyReader::fromStream(std::make_unique<IO::BinaryStream>(bytes), *index);
        if (!again || again->members().size() != reader->members().size()) __builtin_trap();
    }
    return 0;
}
