/*
 * Presents a range of a shared archive file as a stream that starts at 0. The position is kept
 * here and turned into an absolute one for each read, so clips of the same file don't move each
 * other.
 */
#include "framework/core/archive/ClipStream.h"

#include <algorithm>

namespace gorvanBase::Data {

ClipStream::ClipStream(std::shared_ptr<SharedFile> file, uint64_t start, uint64_t length)
    : Stream(kCanRead | kCanSeek), file_(std::move(file)), start_(start), length_(length)
{
    if (const IO::DescriptorBlock* block = file_->descriptorBlock()) {
        // Offsets add up: an archive at 1000 in its descriptor with a member at 200 gives 1200.
        descriptorBlock_ = {block->descriptor, block->offset + int64_t(start), int64_t(length)};
    }
}

int64_t ClipStream::read(void* buffer, size_t length)
{
    if (!file_) return -1;
    // At or past the end there is nothing left, and the subtraction below would wrap past it.
    if (position_ >= getLength()) return 0;
    const uint64_t left = length_ - uint64_t(position_);
    const int64_t count =
        file_->readAt(start_ + uint64_t(position_), buffer, std::min<uint64_t>(length, left));
    if (count > 0) position_ += count;
    return count;
}

int64_t ClipStream::seek(int64_t offset, IO::tagSEEK_ORIGIN origin)
{
    const int64_t target = IO::seekTarget(offset, origin, position_, getLength());
    return target < 0 ? -1 : position_ = target;
}

void ClipStream::close()
{
    file_.reset();
    descriptorBlock_ = {};
}

const IO::DescriptorBlock* ClipStream::getDescriptorBlock() const
{
    return descriptorBlock_.descriptor >= 0 ? &descriptorBlock_ : nullptr;
}

} // namespace gorvanBase::Data
