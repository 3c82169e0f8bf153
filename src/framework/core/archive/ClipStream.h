#pragma once

#include "framework/core/archive/SharedFile.h"

namespace gorvanBase::Data {

/// A piece of an archive as a stream of its own: the bytes of one member as they are stored.
class ClipStream : public IO::Stream {
public:
    ClipStream(std::shared_ptr<SharedFile> file, uint64_t start, uint64_t length);

    int64_t read(void* buffer, size_t length) override;
    int64_t seek(int64_t offset, IO::tagSEEK_ORIGIN origin) override;
    int64_t getPosition() const override { return position_; }
    int64_t getLength() const override { return int64_t(length_); }
    void close() override;
    const IO::DescriptorBlock* getDescriptorBlock() const override;

private:
    std::shared_ptr<SharedFile> file_;
    uint64_t start_;
    uint64_t length_;
    int64_t position_ = 0;
    IO::DescriptorBlock descriptorBlock_;
};

} // namespace gorvanBase::Data
