/*
 * Implements a stream over an operating system descriptor, for regular files only. A successful
 * open() sets the descriptor, the length and the caps, close() resets all three, and the methods
 * in between hand the descriptor to system calls. While nothing is open the descriptor is -1, so
 * those system calls fail by themselves and reading or seeking needs no test of its own.
 */
#include "framework/core/io/FileStream.h"

#include <cerrno>
#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>
#include <utility>

namespace gorvanBase::IO {

namespace {

constexpr mode_t kNewFileRights = 0666;

// Read-write outranks write, and a mode with neither opens for reading, so kModeRead itself is
// never tested; capsOf() follows the same order.
int accessFlag(uint32_t mode)
{
    if (mode & kModeReadWrite) return O_RDWR;
    return mode & kModeWrite ? O_WRONLY : O_RDONLY;
}

int openFlags(uint32_t mode)
{
    int flags = accessFlag(mode) | O_CLOEXEC | O_NONBLOCK; // a pipe would wait for its other end
    constexpr std::pair<uint32_t, int> kFlags[] = {
        {kModeCreate, O_CREAT},
        {kModeTruncate, O_TRUNC},
        {kModeAppend, O_APPEND},
    };
    for (const auto& [bit, flag] : kFlags) {
        if (mode & bit) flags |= flag;
    }
    return flags;
}

int capsOf(uint32_t mode)
{
    constexpr int kBoth = Stream::kCanRead | Stream::kCanWrite;
    if (mode & kModeReadWrite) return kBoth | Stream::kCanSeek;
    return (mode & kModeWrite ? Stream::kCanWrite : Stream::kCanRead) | Stream::kCanSeek;
}

/// Devices and pipes have no end, and folders no bytes.
bool isFile(int descriptor)
{
    struct stat status = {};
    return fstat(descriptor, &status) == 0 && S_ISREG(status.st_mode);
}

} // namespace

FileStream::~FileStream()
{
    // Qualified, since virtual dispatch reaches no further than this class once its destructor
    // runs.
    FileStream::close();
}

bool FileStream::open(const std::string& path, uint32_t mode)
{
    // The old file is let go first, so it is gone even when the new path fails.
    close();
    const int descriptor = ::open(path.c_str(), openFlags(mode), kNewFileRights);
    if (descriptor < 0) return false;
    // Tested on the descriptor instead of the path, so the answer is about the very file that was
    // opened.
    if (!isFile(descriptor)) {
        ::close(descriptor);
        return false;
    }
    path_ = path;
    file_.descriptor = descriptor;
    // Needs the descriptor set one line above. This is the length at opening; getLength() asks the
    // system anew.
    file_.length = getLength();
    setCaps(capsOf(mode));
    return true;
}

int64_t FileStream::read(void* buffer, size_t length)
{
    ssize_t count;
    do
        count = ::read(file_.descriptor, buffer, length);
    while (count < 0 && errno == EINTR);
    return count;
}

int64_t FileStream::write(const void* bytes, size_t length)
{
    const auto* next = static_cast<const char*>(bytes);
    size_t left = length;
    // The system may take fewer bytes than offered: if 6 of 10 go out, the next turn offers the 4
    // that are left.
    while (left > 0) {
        const ssize_t count = ::write(file_.descriptor, next, left);
        if (count < 0 && errno == EINTR) continue;
        if (count <= 0) return -1;
        next += count;
        left -= static_cast<size_t>(count);
    }
    return static_cast<int64_t>(length);
}

int64_t FileStream::seek(int64_t offset, tagSEEK_ORIGIN origin)
{
    // Resolved to an absolute place here because kSeekEnd counts back, the reverse of SEEK_END; a
    // target before the start is refused without moving.
    const int64_t target = seekTarget(offset, origin, getPosition(), getLength());
    return target < 0 ? -1 : lseek(file_.descriptor, target, SEEK_SET);
}

int64_t FileStream::getPosition() const
{
    return lseek(file_.descriptor, 0, SEEK_CUR);
}

int64_t FileStream::getLength() const
{
    struct stat status = {};
    return fstat(file_.descriptor, &status) == 0 ? status.st_size : -1;
}

void FileStream::close()
{
    if (file_.descriptor >= 0) ::close(file_.descriptor);
    file_ = {};
    setCaps(0);
}

const DescriptorBlock* FileStream::getDescriptorBlock() const
{
    return file_.descriptor >= 0 ? &file_ : nullptr;
}

bool FileStream::resize(int64_t length)
{
    return ftruncate(file_.descriptor, length) == 0;
}

bool FileStream::flush()
{
    return fsync(file_.descriptor) == 0;
}

} // namespace gorvanBase::IO
