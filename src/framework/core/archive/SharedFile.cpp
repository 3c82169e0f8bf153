/*
 * Reads pieces of one open file at given offsets for several threads at once. With a descriptor it
 * uses pread, which leaves the file position alone and needs no lock; otherwise it seeks and reads
 * the stream under a mutex.
 */
#include "framework/core/archive/SharedFile.h"

#include "framework/core/io/File.h"

#include <algorithm>
#include <cerrno>
#include <unistd.h>

namespace gorvanBase::Data {

// The length is asked of stream_, as the parameter has been moved from by then. A negative length
// becomes 0, and every read then yields nothing.
SharedFile::SharedFile(IO::StreamPtr stream)
    : stream_(std::move(stream)), length_(uint64_t(std::max<int64_t>(0, stream_->getLength())))
{
}

std::shared_ptr<SharedFile> SharedFile::open(const std::string& path)
{
    IO::StreamPtr stream = IO::File::open(path);
    return stream ? std::make_shared<SharedFile>(std::move(stream)) : nullptr;
}

int64_t SharedFile::readAt(uint64_t offset, void* buffer, size_t length)
{
    if (offset >= length_) return 0;
    // Subtracting can't overflow as offset + length could: 20 bytes wanted at 90 of 100 become 10.
    length = size_t(std::min<uint64_t>(length, length_ - offset));

    const IO::DescriptorBlock* file = descriptorBlock();
    std::unique_lock lock(mutex_, std::defer_lock);
    if (!file) {
        // Held until the return, so that no other thread moves the position between the seek and
        // the last read.
        lock.lock();
        if (stream_->seek(int64_t(offset), IO::kSeekBegin) < 0) return -1;
    }

    auto* out = static_cast<char*>(buffer);
    size_t done = 0;
    while (done < length) {
        const int64_t count = file ? pread(file->descriptor, out + done, length - done,
                                           off_t(file->offset + int64_t(offset + done)))
                                   : stream_->read(out + done, length - done);
        if (file && count < 0 && errno == EINTR) continue;
        if (count < 0) return -1;
        if (count == 0) break;
        done += size_t(count);
    }
    return int64_t(done);
}

bool SharedFile::readAllAt(uint64_t offset, void* buffer, size_t length)
{
    return readAt(offset, buffer, length) == int64_t(length);
}

} // namespace gorvanBase::Data
