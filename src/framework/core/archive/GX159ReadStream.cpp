#include "framework/core/archive/GX159ReadStream.h"

#include <algorithm>
#include <cstring>

namespace gorvanBase::Data::GX159 {

namespace {

/// Every cipher has blocks that fit in here a whole number of times.
constexpr int64_t kBlock = 16;
constexpr size_t kChunk = 16 * 1024;

} // namespace

GX159ReadStream::GX159ReadStream(std::shared_ptr<SharedFile> file, const SegmentInfo& member,
                                 const GorvanKey& key, NtyCipherFlags cipher)
    : Stream(kCanRead | kCanSeek), file_(std::move(file)), cipher_(cipher), start_(member.dataOffset),
      storedSize_(member.storedSize), contentSize_(member.contentSize())
{
    const CipherContext* context = key.context();
    if (!context) return;
    if (cipher == kCipherMd159) context_.md159 = context->md159;
    if (cipher == kCipherMd144) context_.md144 = context->md144;
    if (cipher == kCipherMd40) context_.md40 = context->md40;
    GX_MD40_reset(context_);
    hasCipher_ = true;
}

int64_t GX159ReadStream::read(void* buffer, size_t length)
{
    if (!file_ || !hasCipher_) return -1;
    if (position_ >= contentSize_) return 0;
    auto* out = static_cast<uint8_t*>(buffer);
    length = size_t(std::min<int64_t>(int64_t(length), contentSize_ - position_));

    size_t done = 0;
    while (done < length) {
        if (const size_t count = readFromChunk(out + done, length - done)) {
            done += count;
            continue;
        }
        const size_t whole = (length - done) / kBlock * kBlock;
        if (whole >= kChunk && position_ % kBlock == 0) {
            if (!decode(position_, out + done, whole)) break;
            position_ += int64_t(whole);
            done += whole;
        } else if (!fillChunk()) {
            break;
        }
    }
    return done > 0 || length == 0 ? int64_t(done) : -1;
}

size_t GX159ReadStream::readFromChunk(uint8_t* out, size_t length)
{
    const int64_t from = position_ - chunkStart_;
    if (from < 0 || from >= int64_t(chunk_.size())) return 0;
    const size_t count = std::min(length, chunk_.size() - size_t(from));
    std::memcpy(out, chunk_.data() + from, count);
    position_ += int64_t(count);
    return count;
}

bool GX159ReadStream::fillChunk()
{
    chunkStart_ = position_ / kBlock * kBlock;
    chunk_.resize(size_t(std::min<int64_t>(kChunk, storedSize_ - chunkStart_)));
    if (decode(chunkStart_, chunk_.data(), chunk_.size())) return true;
    chunk_.clear();
    return false;
}

bool GX159ReadStream::decode(int64_t offset, uint8_t* out, size_t length)
{
    if (!file_->readAllAt(start_ + uint64_t(offset), out, length)) return false;
    switch (cipher_) {
    case kCipherMd159: return GX_MD159_decrypt_ex(context_, out, out, length) >= 0;
    case kCipherMd144: return GX_MD144_decrypt_ex(context_, out, out, length) >= 0;
    case kCipherMd40:
        if (offset != streamPosition_) GX_MD40_seek(context_, uint64_t(offset));
        streamPosition_ = offset + int64_t(length);
        return GX_MD40_round_bytes(context_, out, out, length) >= 0;
    }
    return false;
}

int64_t GX159ReadStream::seek(int64_t offset, IO::tagSEEK_ORIGIN origin)
{
    const int64_t target = IO::seekTarget(offset, origin, position_, contentSize_);
    return target < 0 ? -1 : position_ = target;
}

void GX159ReadStream::close()
{
    file_.reset();
    chunk_.clear();
}

} // namespace gorvanBase::Data::GX159
