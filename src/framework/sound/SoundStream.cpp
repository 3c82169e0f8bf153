#include "framework/sound/SoundStream.h"

namespace gorvanBase::Sound {

bool SoundStream::attachStream(IO::Stream& source, tagGX_SOUND_STREAM_TYPE type, TypeHint hint)
{
    std::string bytes;
    if (!IO::readToEnd(source, bytes)) return false;
    const Format format = open(std::move(bytes));
    const bool isSound = format.channels >= 1 && format.channels <= kMostChannels && format.sampleRate >= 1 &&
                         format.sampleRate <= kHighestRate;
    if (!isSound) return false;
    channels_ = format.channels;
    sampleRate_ = format.sampleRate;
    type_ = type;
    hint_ = hint;
    status_ = kOpen;
    return true;
}

std::span<const int16_t> SoundStream::getPcmData()
{
    if (type_ == kBuffered) {
        if (status_ != kDecodedWhole) decodeWhole();
        return samples_;
    }
    if (status_ == kClosed) return {};
    constexpr size_t kMost = OV_DECODE_SIZE / sizeof(int16_t);
    samples_.resize(kMost - kMost % static_cast<size_t>(channels_)); // decoders give no part of a frame
    size_t filled = 0;
    status_ = fill(samples_, filled) ? kBlockFilled : kEnded;
    return std::span(samples_).first(filled);
}

/// False at the end of the last pass; `filled` says how much there was until then.
bool SoundStream::fill(std::span<int16_t> samples, size_t& filled)
{
    while (filled < samples.size()) {
        if (const size_t count = decode(samples.subspan(filled))) {
            filled += count;
            heard_ = true;
            continue;
        }
        ++passes_;
        const int loops = loops_;
        // A pass without a sample would be followed by others without end.
        if (!heard_ || (loops != kEndless && passes_ >= loops) || !goTo(0)) return false;
        heard_ = false;
    }
    return true;
}

/// Some bytes can decode into hours: of those only the beginning is kept.
void SoundStream::decodeWhole()
{
    constexpr size_t kLeastRoom = 4 * OV_DECODE_SIZE;
    constexpr size_t kMostSamples = 16 << 20; // three minutes
    size_t filled = 0;
    for (size_t count = 1; count > 0 && filled < kMostSamples; filled += count) {
        if (samples_.size() - filled < kLeastRoom) samples_.resize(2 * samples_.size() + 2 * kLeastRoom);
        count = decode(std::span(samples_).subspan(filled));
    }
    samples_.resize(filled);
    samples_.shrink_to_fit();
    bufferSize_ = samples_.size() * sizeof(int16_t);
    status_ = kDecodedWhole;
}

void SoundStream::seek(int64_t frame)
{
    if (status_ == kClosed || status_ == kDecodedWhole) return;
    goTo(frame);
    passes_ = 0;
    heard_ = false;
    status_ = kOpen;
}

} // namespace gorvanBase::Sound
