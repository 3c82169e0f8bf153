#pragma once

#include "framework/core/io/Stream.h"

#include <memory>
#include <mutex>
#include <string>

namespace gorvanBase::Data {

/// An open archive that any number of members are read from at once, from any thread.
class SharedFile {
public:
    explicit SharedFile(IO::StreamPtr stream);

    /// Null when neither a file nor an asset of that name can be opened.
    static std::shared_ptr<SharedFile> open(const std::string& path);

    /// Returns how many bytes came, fewer only at the end of the file; -1 when reading fails.
    int64_t readAt(uint64_t offset, void* buffer, size_t length);
    bool readAllAt(uint64_t offset, void* buffer, size_t length);

    uint64_t length() const { return length_; }
    /// Null when the archive isn't a plain piece of a file.
    const IO::DescriptorBlock* descriptorBlock() const { return stream_->getDescriptorBlock(); }

private:
    IO::StreamPtr stream_;
    uint64_t length_;
    std::mutex mutex_; // guards the position of a stream without a descriptor
};

} // namespace gorvanBase::Data
