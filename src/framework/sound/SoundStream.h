#pragma once

#include "framework/core/io/Stream.h"

#include <atomic>
#include <cstdint>
#include <span>
#include <string>
#include <vector>

namespace gorvanBase::Sound {

/// How much of a sound is in memory while it plays.
enum tagGX_SOUND_STREAM_TYPE : uint32_t {
    kStreamTypeNone = 0x80000000,
    kBuffered = 0x40000000, ///< all of it: effects and voices
    kStreamed = 0x20000000, ///< a block at a time: music and jingles
};

/// How a sound is written. The device itself plays those with the top bit.
enum TypeHint : uint32_t {
    kHintNone = 0,
    kHintWav = 0x80000001,
    kHintAiff = 0x80000002,
    kHintMp3 = 0x80000003,
    kHintM4a = 0x80000004,
    kHintVorbis = 0x40000002,
};

/// One sound that can be decoded, samples of 16 bits. It owns the encoded bytes, so that the audio thread
/// never waits for a disk.
///
/// Whoever opened the stream uses it until it plays; from then on it's the audio thread's alone, but for
/// setLoopInt().
class SoundStream {
public:
    enum Status : uint32_t {
        kClosed = 0,
        kOpen = 1,
        kBlockFilled = 0x804000,
        kEnded = 0x808000,
        kDecodedWhole = 0x1808001,
    };
    static constexpr int kEndless = -1;
    static constexpr int kMostChannels = 8;
    /// A higher one stands only in damaged files, and would keep the mixer busy for ever.
    static constexpr int kHighestRate = 384'000;
    /// Bytes of a streamed sound's block.
    static constexpr size_t OV_DECODE_SIZE = 2048;

    virtual ~SoundStream() = default;
    SoundStream(const SoundStream&) = delete;
    SoundStream& operator=(const SoundStream&) = delete;

    /// Reads all of the source. False when there is no sound in it.
    bool attachStream(IO::Stream& source, tagGX_SOUND_STREAM_TYPE type, TypeHint hint);

    tagGX_SOUND_STREAM_TYPE getStreamType() const { return type_; }
    TypeHint getContainerFormat() const { return hint_; }
    Status getStreamStat() const { return status_; }
    int getChannels() const { return channels_; }
    int getSampleRate() const { return sampleRate_; }
    int getBitsPerSample() const { return 16; }

    /// Of a streamed sound the next block, valid until the next call; empty at the end. Of a buffered one the
    /// whole, which stays.
    std::span<const int16_t> getPcmData();
    /// Bytes of a buffered sound's samples; 0 until they're asked for. Any thread may call it.
    size_t getBufferSize() const { return bufferSize_; }
    /// Goes on at the given frame (a sample of each channel), with all loops still to come. Changes nothing
    /// for a buffered sound.
    void seek(int64_t frame);
    /// How often a streamed sound is played; 0 counts as 1. Any thread may call it.
    void setLoopInt(int count) { loops_ = count; }

protected:
    SoundStream() = default;

    struct Format {
        int channels = 0;
        int sampleRate = 0;
    };
    /// Keeps the bytes. Without channels in the answer they can't be played.
    virtual Format open(std::string bytes) = 0;
    /// Decodes as many samples as it likes, but none at the end or at an error.
    virtual size_t decode(std::span<int16_t> samples) = 0;
    virtual bool goTo(int64_t frame) = 0;

private:
    bool fill(std::span<int16_t> samples, size_t& filled);
    void decodeWhole();

    tagGX_SOUND_STREAM_TYPE type_ = kStreamTypeNone;
    TypeHint hint_ = kHintNone;
    Status status_ = kClosed;
    int channels_ = -1;
    int sampleRate_ = 0;
    std::atomic<int> loops_ = 1;
    int passes_ = 0;               // that are over
    bool heard_ = false;           // this pass has had a sample
    std::vector<int16_t> samples_; // a block, or the whole sound
    std::atomic<size_t> bufferSize_ = 0;
};

} // namespace gorvanBase::Sound
