#include "framework/core/archive/NtyReader.h"

#include "framework/core/archive/BurstIndex.h"
#include "framework/core/archive/ClipStream.h"
#include "framework/core/archive/DirectoryWalk.h"
#include "framework/core/archive/GX159ReadStream.h"

#include <algorithm>

namespace gorvanBase::Data {

std::unique_ptr<NtyReader> NtyReader::fromFile(const std::string& path, std::string_view burstIndex)
{
    std::shared_ptr<SharedFile> file = SharedFile::open(path);
    if (!file) return nullptr;
    std::unique_ptr<NtyReader> reader(new NtyReader(std::move(file)));
    return reader->open(burstIndex) ? std::move(reader) : nullptr;
}

std::unique_ptr<NtyReader> NtyReader::fromStream(IO::StreamPtr stream, std::string_view burstIndex)
{
    std::unique_ptr<NtyReader> reader(new NtyReader(std::make_shared<SharedFile>(std::move(stream))));
    return reader->open(burstIndex) ? std::move(reader) : nullptr;
}

GXResult NtyReader::checkNtyFileHeader(const std::string& path)
{
    constexpr GXResult kUnreadable = GX_failure(0xa0000000);
    constexpr GXResult kWrongByteOrder = GX_failure(0xa0000020);
    constexpr GXResult kWrongMagic = GX_failure(0xa0000040);

    const std::shared_ptr<SharedFile> file = SharedFile::open(path);
    std::array<uint8_t, 14> header;
    if (!file || !file->readAllAt(0, header.data(), header.size())) return kUnreadable;
    if ((header[0] << 8 | header[1]) != kNtyByteOrder) return kWrongByteOrder;
    return (header[2] << 8 | header[3]) == kNtyMagic ? GX_OK : kWrongMagic;
}

bool NtyReader::open(std::string_view burstIndex)
{
    DirectoryWalk walk(*file_);
    if (!walk.begin()) return false;
    do {
        SegmentInfo& member = members_.emplace_back();
        if (!walk.readMember(member) || !holds(member)) return false;
        identifier_ = walk.identifier();
        if (members_.size() == 1 && !walk.atEnd() && loadNettyBurstIndex(burstIndex)) break;
    } while (!walk.atEnd());
    titles_ = TitleIndex(members_);
    return true;
}

bool NtyReader::loadNettyBurstIndex(std::string_view block)
{
    if (block.empty()) return false;
    auto members = BurstIndex::load(block, identifier_);
    if (!members ||
        !std::all_of(members->begin(), members->end(), [&](auto& member) { return holds(member); })) {
        return false;
    }
    members_ = std::move(*members);
    openedByBurstIndex_ = true;
    return true;
}

bool NtyReader::holds(const SegmentInfo& member) const
{
    return uint64_t(member.dataOffset) + member.storedSize <= file_->length() &&
           member.padding <= member.storedSize;
}

std::optional<std::string> NtyReader::createNettyBurstIndex() const
{
    return BurstIndex::create(members_, identifier_);
}

std::optional<uint32_t> NtyReader::findSegmentByTitle(std::string_view name) const
{
    const auto exact = titles_.find(TitleKey(name));
    return exact ? exact : titles_.findBeginning(name);
}

GXResult NtyReader::getStream(size_t index, IO::StreamPtr& out) const
{
    if (index >= members_.size()) return kNoSuchMember;
    const SegmentInfo& member = members_[index];
    out = std::make_unique<ClipStream>(file_, member.dataOffset, member.storedSize);
    return GX_OK;
}

GXResult NtyReader::getContentStream(size_t index, const GX159::GorvanKey& key, IO::StreamPtr& out) const
{
    if (index >= members_.size()) return kNoSuchMember;
    const SegmentInfo& member = members_[index];
    if (member.memberFlags & kMemberIsPlain) {
        out = std::make_unique<ClipStream>(file_, member.dataOffset, member.contentSize());
        return GX_OK;
    }
    for (const NtyCipherFlags cipher : {kCipherMd159, kCipherMd144, kCipherMd40}) {
        if (member.cipherFlags & cipher) {
            out = std::make_unique<GX159::GX159ReadStream>(file_, member, key, cipher);
            return GX_OK;
        }
    }
    return kNoDecoder;
}

} // namespace gorvanBase::Data
