#include "framework/core/archive/NtyPacker.h"

#include "framework/core/archive/NtyReader.h"
#include "framework/core/codec/Checksum.h"
#include "framework/core/codec/Compression.h"
#include "framework/core/io/BinaryStream.h"
#include "framework/core/io/File.h"

#include <cstdio>
#include <optional>

namespace gorvanBase::Data {

namespace {

uint32_t checksum(std::string_view bytes)
{
    return GX_adler32(0, bytes.data(), bytes.size());
}

std::optional<std::string> compressed(std::string_view bytes)
{
    IO::BinaryStream source{std::string(bytes)}, target;
    if (!Compression::GzStreamDeflater::deflate(source, target)) return std::nullopt;
    return target.takeBytes();
}

/// Fills the last block up and enciphers in place; false when the key has no such cipher.
bool encipher(PackedMember& member, const GX159::GorvanKey& key)
{
    if (!key.isUsable()) return false;
    std::string& bytes = member.bytes;
    const auto fillUp = [&](size_t block) {
        member.info.padding = uint32_t((block - bytes.size() % block) % block);
        bytes.resize(bytes.size() + member.info.padding);
    };
    if (member.info.cipherFlags & kCipherMd159) {
        fillUp(16);
        return GX_MD159_encrypt_ex(*key.context(), bytes.data(), bytes.data(), bytes.size()) >= 0;
    }
    if (member.info.cipherFlags & kCipherMd144) {
        fillUp(8);
        return GX_MD144_encrypt_ex(*key.context(), bytes.data(), bytes.data(), bytes.size()) >= 0;
    }
    GX159::GorvanKey ownStream = key;
    GX_MD40_reset(*ownStream.context());
    return GX_MD40_round_bytes(*ownStream.context(), bytes.data(), bytes.data(), bytes.size()) >= 0;
}

} // namespace

PackedMember packMember(std::string_view title, std::string_view bytes, const GX159::GorvanKey& key,
                        uint32_t flags)
{
    PackedMember member;
    member.info.title = title;
    member.info.memberFlags = kMemberIsContent;
    member.info.checksums[1] = checksum(bytes);
    member.bytes = bytes;

    if (flags & kPackCompressed) {
        auto smaller = compressed(bytes);
        if (smaller && smaller->size() < bytes.size()) {
            member.info.memberFlags |= kMemberIsCompressed;
            member.info.inflatedChecksums[2] = checksum(bytes);
            member.info.checksums[1] = checksum(*smaller);
            member.bytes = std::move(*smaller);
        }
    }

    member.info.cipherFlags = flags & (kCipherMd159 | kCipherMd40 | kCipherMd144);
    if (member.info.cipherFlags == 0) {
        member.info.memberFlags |= kMemberIsPlain;
    } else if (!encipher(member, key)) {
        member.info.title.clear(); // no archive takes it
    }
    return member;
}

bool writeMember(NtyWriter& writer, const PackedMember& member)
{
    const SegmentInfo& info = member.info;
    if (info.title.empty() || info.title.size() > kNtyMaxTitleLength) return false;

    writer.open();
    writer.setTitle(info.title);
    writer.setContentChecksum(info.checksums[1]);
    writer.setTag(kTagPadding, NtyValue::shorts({uint16_t(info.padding)}));
    writer.setTag(kTagMemberFlags, NtyValue::longs({info.memberFlags}));
    writer.setTag(kTagCipherFlags, NtyValue::longs({info.cipherFlags}));
    if (info.isCompressed()) {
        writer.setTag(kTagInflatedChecksums, NtyValue::rationals({0, 0, info.inflatedChecksums[2], 0}));
    }
    return writer.write(member.bytes) && writer.flush();
}

NtyPacker::NtyPacker(std::string path, const GX159::GorvanKey& key)
    : path_(std::move(path)), unfinished_(path_ + ".tmp"), key_(key), writer_(file_),
      good_(file_.open(unfinished_, IO::kModeNewFile))
{
}

NtyPacker::~NtyPacker()
{
    if (file_.getDescriptorBlock()) std::remove(unfinished_.c_str());
}

bool NtyPacker::add(std::string_view title, std::string_view bytes, uint32_t flags)
{
    return good_ && add(packMember(title, bytes, key_, flags));
}

bool NtyPacker::add(const PackedMember& member)
{
    good_ = good_ && writeMember(writer_, member);
    ++count_;
    return good_;
}

bool NtyPacker::finish()
{
    good_ = good_ && count_ > 0 && file_.flush();
    if (good_) {
        file_.close();
        good_ = std::rename(unfinished_.c_str(), path_.c_str()) == 0;
        if (!good_) std::remove(unfinished_.c_str());
    }
    return good_;
}

bool NtyPacker::finishWithIndex()
{
    if (!finish()) return false;
    const auto reader = NtyReader::fromFile(path_);
    const auto index = reader ? reader->createNettyBurstIndex() : std::nullopt;
    return index && IO::File::write(path_ + ".vb", *index);
}

} // namespace gorvanBase::Data
