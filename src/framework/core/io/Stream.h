#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <string>

namespace gorvanBase::IO {

enum tagSEEK_ORIGIN {
    kSeekBegin = 0,
    kSeekCurrent = 1,
    /// The offset counts back: 4 stands four bytes before the end.
    kSeekEnd = 2,
};

/// Where a stream's bytes lie in an open file, for decoders that read the file themselves.
struct DescriptorBlock {
    int descriptor = -1;
    int64_t offset = 0;
    int64_t length = 0;
};

/// Everything that is read or written goes through this: files, assets, memory, members of archives.
///
/// Amounts and positions are bytes; -1 is a failure or "unknown". A stream belongs to one thread at a time.
/// Its destructor closes it.
class Stream {
public:
    enum Caps { kCanRead = 1, kCanWrite = 2, kCanSeek = 4 };

    virtual ~Stream() = default;
    Stream(const Stream&) = delete;
    Stream& operator=(const Stream&) = delete;

    /// Returns how many bytes came, which may be fewer than asked for; 0 at the end.
    virtual int64_t read(void* buffer, size_t length);
    virtual int64_t write(const void* bytes, size_t length);

    /// Returns the new position.
    virtual int64_t seek(int64_t offset, tagSEEK_ORIGIN origin);
    virtual int64_t getPosition() const;
    virtual int64_t getLength() const;

    /// Gives back what the stream holds; nothing can be read or written afterwards.
    virtual void close();

    /// The file beneath, or null for a stream that isn't a plain piece of one. Lives as long as the open
    /// stream.
    virtual const DescriptorBlock* getDescriptorBlock() const;

    int getCaps() const { return caps_; }
    bool canRead() const { return caps_ & kCanRead; }
    bool canWrite() const { return caps_ & kCanWrite; }
    bool canSeek() const { return caps_ & kCanSeek; }

protected:
    explicit Stream(int caps = 0) : caps_(caps) {}
    void setCaps(int caps) { caps_ = caps; }

private:
    int caps_;
};

using StreamPtr = std::unique_ptr<Stream>;

/// The place that a seek leads to, or -1 for an unknown origin.
int64_t seekTarget(int64_t offset, tagSEEK_ORIGIN origin, int64_t position, int64_t length);

/// Appends the rest of the stream to `out`; false when a read fails.
bool readToEnd(Stream& stream, std::string& out);

/// Copies the rest of `from`; returns the number of bytes, -1 when a read or a write fails.
int64_t copyStream(Stream& from, Stream& to);

} // namespace gorvanBase::IO
