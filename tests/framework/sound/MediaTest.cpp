#include "framework/sound/Media.h"

#include "framework/core/io/BinaryStream.h"
#include "tests/framework/sound/Files.h"

#include <gmock/gmock.h>

#include <algorithm>

using namespace gorvanBase::Sound;
using gorvanBase::IO::BinaryStream;

namespace {

constexpr size_t kToneFrames = 11025;

std::unique_ptr<Media> open(std::string bytes, tagGX_SOUND_STREAM_TYPE type, TypeHint hint = kHintVorbis)
{
    BinaryStream source(std::move(bytes));
    return Media::fromStream(source, type, hint);
}

/// How many samples come until the end, at most `most`.
size_t countSamples(Media& media, size_t most = 1 << 20)
{
    size_t count = 0;
    for (auto block = media.getAudioRawPCM(); !block.empty() && count < most; block = media.getAudioRawPCM())
        count += block.size();
    return count;
}

} // namespace

TEST(Media, TheNameTellsTheFormat)
{
    const std::pair<const char*, TypeHint> kNames[] = {
        {"coin.ogg", kHintVorbis}, {"coin.wav", kHintWav},     {"coin.aif", kHintAiff},
        {"coin.mp3", kHintMp3},    {"coin.m4a", kHintM4a},     {"coin.OGG", kHintNone},
        {"ogg", kHintNone},        {"coin.ogg.txt", kHintNone}};
    for (const auto& [name, hint] : kNames)
        EXPECT_EQ(Media::getTypeHintFromFileExt(name, kHintNone), hint) << name;
}

TEST(Media, ABufferedSoundIsThereAsAWhole)
{
    auto media = open(oggBytes("tone"), kBuffered);
    ASSERT_TRUE(media);
    EXPECT_EQ(media->getAudioChannels(), 2);
    EXPECT_EQ(media->getAudioSampleRate(), 44100);
    const auto samples = media->getAudioRawPCM();
    ASSERT_EQ(samples.size(), kToneFrames * 2);
    int left = 0, right = 0;
    for (size_t i = 0; i < samples.size(); i += 2) {
        left = std::max<int>(left, samples[i]);
        right = std::max<int>(right, samples[i + 1]);
    }
    EXPECT_NEAR(left, 16384, 600);
    EXPECT_NEAR(right, 8192, 600);
    EXPECT_EQ(media->getAudioRawPCM().data(), samples.data());
}

TEST(Media, ABufferedSoundWithoutAnEndIsCut)
{
    constexpr size_t kBlock = 1024, kBlocks = 20'000; // four minutes
    class Endless : public SoundStream {
        Format open(std::string) override { return {.channels = 2, .sampleRate = 44'100}; }
        size_t decode(std::span<int16_t>) override { return blocks_-- > 0 ? kBlock : 0; }
        bool goTo(int64_t) override { return true; }
        int blocks_ = kBlocks; // the test has an end
    } sound;
    BinaryStream source("bytes");
    ASSERT_TRUE(sound.attachStream(source, kBuffered, kHintVorbis));
    EXPECT_LT(sound.getPcmData().size(), kBlock * kBlocks);
}

TEST(Media, AnMp3SoundsLikeAnyOther)
{
    const std::string bytes = gorvanBase::IO::File::read("tests/framework/sound/files/tone.mp3").value();
    auto whole = open(bytes, kBuffered, kHintMp3);
    ASSERT_TRUE(whole);
    EXPECT_EQ(whole->getAudioChannels(), 2);
    const auto samples = whole->getAudioRawPCM();
    ASSERT_EQ(samples.size(), kToneFrames * 2);
    EXPECT_NEAR(*std::ranges::max_element(samples), 16384, 600);

    auto twice = open(bytes, kStreamed, kHintMp3);
    twice->setLoopEx(2);
    EXPECT_EQ(countSamples(*twice), 4 * kToneFrames);
    EXPECT_FALSE(open(std::string(5000, 'x'), kStreamed, kHintMp3));
}

TEST(Media, AStreamedSoundIsPlayedAsOftenAsItsLoopsSay)
{
    const std::pair<int, size_t> kLoops[] = {{0, 1}, {1, 1}, {3, 3}};
    for (const auto& [loops, passes] : kLoops) {
        auto media = open(oggBytes("tone"), kStreamed);
        media->setLoopEx(loops);
        EXPECT_EQ(countSamples(*media), passes * kToneFrames * 2) << loops;
    }
    auto endless = open(oggBytes("short"), kStreamed);
    endless->setLoop(true);
    EXPECT_GE(countSamples(*endless, 100'000), 100'000u);
}

TEST(Media, ALoopOfAnyNumberOfChannelsIsHeardToItsEnd)
{
    constexpr size_t kFrames = 5000;
    class WholeFrames : public SoundStream {
    public:
        explicit WholeFrames(size_t channels) : channels_(channels) {}

    private:
        Format open(std::string) override { return {.channels = int(channels_), .sampleRate = 44'100}; }
        size_t decode(std::span<int16_t> samples) override
        {
            const size_t frames = std::min(samples.size() / channels_, left_);
            left_ -= frames;
            return frames * channels_;
        }
        bool goTo(int64_t) override
        {
            left_ = kFrames;
            return true;
        }
        const size_t channels_;
        size_t left_ = kFrames;
    };
    for (size_t channels = 1; channels <= SoundStream::kMostChannels; ++channels) {
        BinaryStream source("bytes");
        auto sound = std::make_unique<WholeFrames>(channels);
        ASSERT_TRUE(sound->attachStream(source, kStreamed, kHintVorbis));
        Media media;
        media.addSoundStream(std::move(sound));
        media.setLoopEx(2);
        EXPECT_EQ(countSamples(media), 2 * kFrames * channels) << channels;
    }
}

TEST(Media, ALoopWithoutASampleEnds)
{
    for (const std::string& bytes : {oggBytes("empty"), steadyWav(0, 0)}) {
        auto media = open(bytes, kStreamed, bytes[0] == 'O' ? kHintVorbis : kHintWav);
        if (!media) continue; // also good
        media->setLoop(true);
        EXPECT_EQ(countSamples(*media), 0u);
    }
}

TEST(Media, AnotherSoundOfTheQueueFollows)
{
    auto media = open(oggBytes("tone"), kStreamed);
    auto more = open(oggBytes("short"), kStreamed);
    media->SUCK(*more);
    EXPECT_EQ(media->getStreamCount(), 2u);
    EXPECT_EQ(more->getStreamCount(), 0u);
    EXPECT_EQ(countSamples(*media), (kToneFrames + 300) * 2);
    EXPECT_EQ(media->getStreamCount(), 1u);
}

TEST(Media, RawSamplesBecomeSixteenBits)
{
    const std::string kHalf32("\0\0\0\x3f", 4); // 0.5f
    const std::string kAiff = std::string("FORM\0\0\0\x30"
                                          "AIFFCOMM\0\0\0\x12\0\1\0\0\0\1\0\x10\x40\x0e\xac\x44\0\0\0\0\0\0"
                                          "SSND\0\0\0\xa\0\0\0\0\0\0\0\0\x40\0",
                                          56);
    // As many programs write 24 bits: the format's number stands further behind.
    std::string extensible = wavBytes(littleEndian(0xC00000, 3), 0xFFFE, 24);
    extensible.replace(16, 4, littleEndian(40, 4));
    extensible.insert(36, littleEndian(22, 2) + littleEndian(24, 2) + littleEndian(4, 4) +
                              littleEndian(1, 2) + std::string(14, '\0'));
    const std::string kTurnedAiff =
        std::string("FORM\0\0\0\x34"
                    "AIFCCOMM\0\0\0\x16\0\1\0\0\0\1\0\x10\x40\x0e\xac\x44\0\0\0\0\0\0sowt"
                    "SSND\0\0\0\xa\0\0\0\0\0\0\0\0\0\xe0",
                    60);
    struct Case {
        const char* name;
        std::string bytes;
        TypeHint hint;
        int16_t sample;
    };
    const Case kCases[] = {
        {"8 bits", wavBytes("\xc0", 1, 8), kHintWav, 16384},
        {"16 bits", wavBytes(littleEndian(0xE000, 2)), kHintWav, -8192},
        {"24 bits", wavBytes(littleEndian(0x400000, 3), 1, 24), kHintWav, 16384},
        {"32 bits", wavBytes(littleEndian(0xC0000000, 4), 1, 32), kHintWav, -16384},
        {"float", wavBytes(kHalf32, 3, 32), kHintWav, 16383},
        {"extensible", extensible, kHintWav, -16384},
        {"aiff", kAiff, kHintAiff, 16384},
        {"aiff with its bytes turned round", kTurnedAiff, kHintAiff, -8192},
    };
    for (const Case& test : kCases) {
        auto media = open(test.bytes, kBuffered, test.hint);
        ASSERT_TRUE(media) << test.name;
        EXPECT_EQ(media->getAudioSampleRate(), 44100) << test.name;
        EXPECT_THAT(media->getAudioRawPCM(), testing::ElementsAre(test.sample)) << test.name;
    }
}

TEST(Media, WhatCantBePlayedIsRefused)
{
    EXPECT_FALSE(open("not a sound", kBuffered));
    EXPECT_FALSE(open("not a sound", kBuffered, kHintWav));
    EXPECT_FALSE(open(wavBytes("x", 85, 16), kBuffered, kHintWav)); // packed in some other way
    EXPECT_FALSE(open(wavBytes("xx", 1, 16, 0), kBuffered, kHintWav));
    EXPECT_FALSE(open(wavBytes("xx", 1, 16, 1, 2'000'000'000), kBuffered, kHintWav));
    EXPECT_FALSE(open(oggBytes("tone"), kBuffered, kHintMp3));
    EXPECT_FALSE(Media::fromFile("tests/framework/sound/files/missing.ogg", kBuffered));
}

TEST(Media, CutAndBentFilesDoNoHarm)
{
    const std::pair<std::string, TypeHint> kFiles[] = {{oggBytes("tone"), kHintVorbis},
                                                       {steadyWav(40, 1000), kHintWav}};
    for (const auto& [bytes, hint] : kFiles) {
        const size_t step = std::max<size_t>(1, bytes.size() / 150);
        for (size_t at = 0; at < bytes.size(); at += step) {
            std::string bent = bytes;
            bent[at] = static_cast<char>(~bent[at]);
            for (const std::string& broken : {bytes.substr(0, at), bent}) {
                auto media = open(broken, kStreamed, hint);
                if (!media) continue;
                media->setLoop(true);
                countSamples(*media, 60'000);
            }
        }
    }
}
