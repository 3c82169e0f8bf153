#include "framework/sound/SoundStream_Vorbis.h"

#include "framework/core/io/BinaryStream.h"

#include <algorithm>
#include <tremor/ivorbisfile.h>

namespace gorvanBase::Sound::Codec {

/// The decoder's own state and the bytes that it reads.
struct SoundStream_Vorbis::Decoder {
    explicit Decoder(std::string bytes) : source(std::move(bytes)) {}
    ~Decoder()
    {
        if (isOpen) ov_clear(&file);
    }

    IO::BinaryStream source;
    OggVorbis_File file = {};
    bool isOpen = false;
};

namespace {

size_t readSource(void* target, size_t size, size_t count, void* source)
{
    const int64_t length = static_cast<IO::BinaryStream*>(source)->read(target, size * count);
    return length > 0 && size > 0 ? static_cast<size_t>(length) / size : 0;
}

int seekSource(void* source, ogg_int64_t offset, int origin)
{
    auto* stream = static_cast<IO::BinaryStream*>(source);
    // Our last origin counts backwards.
    if (origin == SEEK_END) return stream->seek(-offset, IO::kSeekEnd) < 0 ? -1 : 0;
    return stream->seek(offset, origin == SEEK_SET ? IO::kSeekBegin : IO::kSeekCurrent) < 0 ? -1 : 0;
}

long tellSource(void* source)
{
    return static_cast<long>(static_cast<IO::BinaryStream*>(source)->getPosition());
}

} // namespace

SoundStream_Vorbis::SoundStream_Vorbis() = default;
SoundStream_Vorbis::~SoundStream_Vorbis() = default;

SoundStream::Format SoundStream_Vorbis::open(std::string bytes)
{
    decoder_ = std::make_unique<Decoder>(std::move(bytes));
    const ov_callbacks callbacks = {readSource, seekSource, nullptr, tellSource};
    decoder_->isOpen = ov_open_callbacks(&decoder_->source, &decoder_->file, nullptr, 0, callbacks) == 0;
    const vorbis_info* info = decoder_->isOpen ? ov_info(&decoder_->file, -1) : nullptr;
    if (!info) {
        decoder_ = nullptr;
        return {};
    }
    return {info->channels, static_cast<int>(info->rate)};
}

size_t SoundStream_Vorbis::decode(std::span<int16_t> samples)
{
    constexpr size_t kMostBytes = 1 << 20; // what the decoder can count
    int link = 0;
    const long bytes = ov_read(&decoder_->file, reinterpret_cast<char*>(samples.data()),
                               static_cast<int>(std::min(samples.size_bytes(), kMostBytes)), &link);
    return bytes > 0 ? static_cast<size_t>(bytes) / sizeof(int16_t) : 0;
}

bool SoundStream_Vorbis::goTo(int64_t frame)
{
    return ov_pcm_seek(&decoder_->file, frame) == 0;
}

} // namespace gorvanBase::Sound::Codec
