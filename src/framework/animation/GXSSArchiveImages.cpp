/*
 * Looks for each picture in the archives in their given order and puts the first one that decodes
 * into the engine's textures. The image list is then created in the usual way and finds those
 * pictures by the same names.
 */
#include "framework/animation/GXSSArchiveImages.h"

#include "framework/core/archive/GXFileDecoder.h"
#include "framework/core/archive/NtyReader.h"

using gorvanBase::Data::NtyReader;
using gorvanBase::Data::GX159::GorvanKey;

namespace {

struct Archive {
    std::unique_ptr<NtyReader> reader;
    GorvanKey key;

    engine::Image picture(const std::string& name) const
    {
        const auto index = reader->findSegmentByTitle(name);
        // An index alone isn't enough: the member's title must equal the name, or the picture
        // counts as missing.
        if (!index || reader->members()[*index].title != name) return {};
        gorvanBase::IO::StreamPtr stream;
        std::string bytes;
        // A member that can't be opened or read gives an empty image, which makes the caller try
        // the next archive.
        if (GX_isFailure(gorvanBase::util::GXFileDecoder::openMember(*reader, *index, key, stream)) ||
            !gorvanBase::IO::readToEnd(*stream, bytes))
            return {};
        return engine::Image::decode(engine::Bytes(bytes.begin(), bytes.end()));
    }
};

} // namespace

engine::Ref<GXSSImageList> createImageListFromArchives(std::span<const GXSSArchiveFileData> archives,
                                                       const std::vector<std::string>& names,
                                                       const std::string& directory)
{
    std::vector<Archive> open;
    // An archive that can't be opened is left out, and the others keep their order.
    for (const GXSSArchiveFileData& archive : archives)
        if (auto reader = NtyReader::fromFile(archive.path))
            open.push_back({std::move(reader), GorvanKey(archive.key)});

    for (const std::string& name : names) {
        for (const Archive& archive : open) {
            const engine::Image picture = archive.picture(name);
            if (picture.empty()) continue;
            engine::Textures::add(directory + name, picture); // where the list looks first
            break;
        }
    }
    return GXSSImageList::create(names, directory);
}
