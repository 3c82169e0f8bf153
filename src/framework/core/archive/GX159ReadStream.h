#pragma once

#include "framework/core/archive/NtyFormat.h"
#include "framework/core/archive/SharedFile.h"
#include "framework/core/crypto/GorvanKey.h"

#include <vector>

namespace gorvanBase::Data::GX159 {

/// An enciphered member of an archive, deciphered where it is read. Keeps what it needs of the key.
class GX159ReadStream : public IO::Stream {
public:
    /// `cipher` is one of the cipher flags of the member.
    GX159ReadStream(std::shared_ptr<SharedFile> file, const SegmentInfo& member, const GorvanKey& key,
                    NtyCipherFlags cipher);

    int64_t read(void* buffer, size_t length) override;
    int64_t seek(int64_t offset, IO::tagSEEK_ORIGIN origin) override;
    int64_t getPosition() const override { return position_; }
    int64_t getLength() const override { return contentSize_; }
    void close() override;

private:
    /// Reads stored bytes and deciphers them; `offset` is the start of a cipher block.
    bool decode(int64_t offset, uint8_t* out, size_t length);
    bool fillChunk();
    size_t readFromChunk(uint8_t* out, size_t length);

    std::shared_ptr<SharedFile> file_;
    CipherContext context_; // holds the one cipher that is needed
    bool hasCipher_ = false;
    NtyCipherFlags cipher_;
    uint64_t start_;
    int64_t storedSize_;
    int64_t contentSize_;
    int64_t position_ = 0;

    std::vector<uint8_t> chunk_; // deciphered bytes around the position, for small reads
    int64_t chunkStart_ = 0;
    int64_t streamPosition_ = 0; // where the stream cipher stands
};

} // namespace gorvanBase::Data::GX159
