#pragma once

#include "framework/core/io/Stream.h"

#include <string>

namespace gorvanBase::IO {

/// How a file is opened: bits that are or-ed, and the two sets that the game uses.
enum tagFILE_MODE : uint32_t {
    kModeRead = 0x40000000,
    kModeWrite = 0x20000000,
    kModeReadWrite = 0x10000000,
    kModeCreate = 0x08000000,
    kModeTruncate = 0x04000000,
    kModeAppend = 0x02000000,
    /// A new file, or an old one emptied.
    kModeNewFile = kModeWrite | kModeCreate | kModeTruncate,
};

/// A file of the file system. File::open() also finds assets.
class FileStream : public Stream {
public:
    FileStream() = default;
    ~FileStream() override;

    /// Closes the file that was open before. False when the path can't be opened so.
    bool open(const std::string& path, uint32_t mode = kModeRead);

    int64_t read(void* buffer, size_t length) override;
    /// Writes all or fails.
    int64_t write(const void* bytes, size_t length) override;
    int64_t seek(int64_t offset, tagSEEK_ORIGIN origin) override;
    int64_t getPosition() const override;
    int64_t getLength() const override;
    void close() override;
    const DescriptorBlock* getDescriptorBlock() const override;

    /// Cuts the file or fills it with zero bytes.
    bool resize(int64_t length);
    /// Waits until the written bytes have reached the storage; false when they haven't.
    bool flush();

    const std::string& getInternalPathName() const { return path_; }

private:
    std::string path_;
    DescriptorBlock file_;
};

} // namespace gorvanBase::IO
