#include "framework/sound/SoundStream_Mp3.h"

#include "framework/core/io/BinaryStream.h"

#include <mpg123.h>

namespace gorvanBase::Sound::Codec {

/// The decoder's own state and the bytes that it reads.
struct SoundStream_Mp3::Decoder {
    explicit Decoder(std::string bytes) : source(std::move(bytes)) {}
    ~Decoder() { mpg123_delete(handle); }

    IO::BinaryStream source;
    mpg123_handle* handle = mpg123_new(nullptr, nullptr);
};

namespace {

ssize_t readSource(void* source, void* target, size_t length)
{
    return static_cast<IO::BinaryStream*>(source)->read(target, length);
}

off_t seekSource(void* source, off_t offset, int origin)
{
    auto* stream = static_cast<IO::BinaryStream*>(source);
    // Our last origin counts backwards.
    if (origin == SEEK_END) return stream->seek(-offset, IO::kSeekEnd);
    return stream->seek(offset, origin == SEEK_SET ? IO::kSeekBegin : IO::kSeekCurrent);
}

} // namespace

SoundStream_Mp3::SoundStream_Mp3() = default;
SoundStream_Mp3::~SoundStream_Mp3() = default;

SoundStream::Format SoundStream_Mp3::open(std::string bytes)
{
    decoder_ = std::make_unique<Decoder>(std::move(bytes));
    mpg123_handle* handle = decoder_->handle;
    long rate = 0;
    int channels = 0, encoding = 0;
    const bool isOpen = handle && mpg123_param(handle, MPG123_ADD_FLAGS, MPG123_QUIET, 0) == MPG123_OK &&
                        mpg123_replace_reader_handle(handle, readSource, seekSource, nullptr) == MPG123_OK &&
                        mpg123_open_handle(handle, &decoder_->source) == MPG123_OK &&
                        mpg123_getformat(handle, &rate, &channels, &encoding) == MPG123_OK;
    return isOpen && encoding == MPG123_ENC_SIGNED_16 ? Format{channels, int(rate)} : Format();
}

size_t SoundStream_Mp3::decode(std::span<int16_t> samples)
{
    size_t bytes = 0;
    mpg123_read(decoder_->handle, reinterpret_cast<unsigned char*>(samples.data()), samples.size_bytes(),
                &bytes);
    return bytes / sizeof(int16_t);
}

bool SoundStream_Mp3::goTo(int64_t frame)
{
    return mpg123_seek(decoder_->handle, frame, SEEK_SET) >= 0;
}

} // namespace gorvanBase::Sound::Codec
