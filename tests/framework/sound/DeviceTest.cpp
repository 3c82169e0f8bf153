#include "framework/sound/Device_Android.h"

#include "engine/director/director.h"
#include "framework/core/io/BinaryStream.h"
#include "framework/sound/Media.h"
#include "tests/framework/sound/Files.h"
#include "tests/support/Speaker.h"

#include <gmock/gmock.h>

#include <thread>

using namespace gorvanBase::Sound;
using testing::ElementsAre;

namespace {

constexpr int16_t kLevel = 10000;

std::unique_ptr<Media> steady(size_t frames, tagGX_SOUND_STREAM_TYPE type, int rate = 44100)
{
    gorvanBase::IO::BinaryStream source(steadyWav(frames, kLevel, rate));
    return Media::fromStream(source, type, kHintWav);
}

class SoundDevice : public testing::Test, public DeviceEventListener {
protected:
    SoundDevice()
    {
        EXPECT_TRUE(device.start());
        device.setListener(this);
    }

    void soundDeviceEvent(DeviceEvent event, int port) override
    {
        events.push_back((event == DeviceEvent::Began ? "began " : "done ") + std::to_string(port));
    }
    void passFrame() { engine::Director::get().step(); }

    Speaker speaker;
    Device_Android device;
    std::vector<std::string> events;
};

} // namespace

TEST_F(SoundDevice, PlaysAPortOnce)
{
    auto effect = steady(1000, kBuffered);
    EXPECT_EQ(device.bind(effect.get(), 3), GX_OK);
    EXPECT_EQ(device.getPortStatus(3), Device::kPortStopped);
    EXPECT_EQ(speaker.loudest(100), 0);
    EXPECT_EQ(device.play(3), GX_OK);
    EXPECT_EQ(device.getPortStatus(3), Device::kPortPlaying);
    EXPECT_EQ(speaker.loudest(500), kLevel);
    speaker.listen(3000);
    EXPECT_EQ(device.getPortStatus(3), Device::kPortStopped);
    EXPECT_EQ(speaker.loudest(500), 0);
    EXPECT_EQ(device.play(3), GX_OK); // from its beginning
    EXPECT_EQ(speaker.loudest(500), kLevel);
    EXPECT_TRUE(events.empty()) << "effects come and go without a word";
}

TEST_F(SoundDevice, HasPortsFromNoughtToThirtyOne)
{
    auto effect = steady(10, kBuffered);
    EXPECT_EQ(device.bind(effect.get(), 31), GX_OK);
    EXPECT_EQ(device.bind(effect.get(), 31), GX_FAILED) << "it holds one";
    for (const int port : {-1, 32}) {
        EXPECT_EQ(device.bind(effect.get(), port), GX_FAILED);
        EXPECT_EQ(device.play(port), GX_FAILED);
        EXPECT_EQ(device.getPortStatus(port), GX_FAILED);
    }
    EXPECT_EQ(device.play(0), GX_FAILED) << "it holds none";
    EXPECT_EQ(device.unbind(31), GX_OK);
    EXPECT_EQ(device.unbind(31), GX_FAILED);
}

TEST_F(SoundDevice, ASoundThatCantBePlayedLeavesThePortAsItWas)
{
    Media nothing;
    EXPECT_EQ(device.bind(&nothing, 1), GX_FAILED);
    EXPECT_EQ(device.bind(nullptr, 1), GX_FAILED);
    auto effect = steady(1000, kBuffered);
    EXPECT_EQ(device.bind(effect.get(), 1), GX_OK);
    device.play(1);
    EXPECT_EQ(speaker.loudest(500), kLevel);
}

TEST_F(SoundDevice, TellsEveryEndOnce)
{
    auto first = steady(500, kStreamed), second = steady(500, kStreamed);
    device.bind(first.get(), 12);
    device.play(12);
    EXPECT_THAT(events, ElementsAre("began 12"));
    speaker.listen(2000);
    EXPECT_THAT(events, ElementsAre("began 12")) << "never on the audio thread";
    passFrame();
    passFrame();
    EXPECT_THAT(events, ElementsAre("began 12", "done 12"));

    events.clear();
    device.play(12);
    speaker.listen(2000);
    device.unbind(12); // before the frame that would have told it
    device.bind(second.get(), 12);
    device.play(12);
    passFrame();
    EXPECT_THAT(events, ElementsAre("began 12", "done 12", "began 12"));
    device.stop(12);
    device.stop(12);
    passFrame();
    EXPECT_THAT(events, ElementsAre("began 12", "done 12", "began 12", "done 12"));
}

TEST_F(SoundDevice, LoopsUntilItIsStopped)
{
    for (const auto type : {kBuffered, kStreamed}) {
        auto media = steady(100, type);
        device.bind(media.get(), 5);
        device.setLoop(5, true);
        device.play(5);
        const auto samples = speaker.listen(5000);
        // A frame of silence opens the sound; there is none where it begins anew.
        EXPECT_EQ(std::count(samples.begin() + 4, samples.end(), kLevel), 2 * 5000 - 4);
        device.unbind(5);
        speaker.listen(2000);
        EXPECT_EQ(speaker.loudest(100), 0);
    }
}

TEST_F(SoundDevice, ASoundOfAnotherRateKeepsItsLength)
{
    auto media = steady(1000, kBuffered, 22050);
    device.bind(media.get(), 2);
    device.play(2);
    const auto samples = speaker.listen(4000);
    EXPECT_NEAR(std::count(samples.begin(), samples.end(), kLevel), 2 * 2000, 10);
}

TEST_F(SoundDevice, GainsFollowTheEar)
{
    // In hundredths of a decibel.
    const std::pair<float, double> kGains[] = {{0.11f, -5948}, {0.2f, -3106}, {0.5f, -1000}, {0.75f, -500},
                                               {0.9f, -301},   {1.0f, 0},     {2.0f, 0}};
    for (const auto& [gain, level] : kGains)
        EXPECT_NEAR(2000 * std::log10(factorOf(gain)), level, 1) << gain;
    EXPECT_EQ(factorOf(0.1f), 0);
}

TEST_F(SoundDevice, SilentModeRemembersTheGain)
{
    auto music = steady(1 << 20, kStreamed);
    device.setSilentMode(true);
    device.bind(music.get(), 12);
    device.play(12);
    EXPECT_EQ(speaker.loudest(1000), 0);
    device.setGain(12, 0.5f);
    device.setSilentMode(false);
    speaker.listen(10000);
    EXPECT_NEAR(speaker.loudest(100), kLevel * factorOf(0.5f), 2);
}

TEST_F(SoundDevice, PausesInTheBackground)
{
    auto music = steady(1 << 20, kStreamed), effect = steady(1000, kBuffered),
         other = steady(1000, kBuffered);
    device.bind(music.get(), 12);
    device.bind(effect.get(), 1);
    device.bind(other.get(), 2);
    device.play(12);
    device.play(1);
    speaker.listen(600);
    device.suspend();
    EXPECT_EQ(speaker.loudest(1000), 0);
    device.resume();
    EXPECT_EQ(device.getPortStatus(12), Device::kPortPlaying);
    EXPECT_EQ(device.getPortStatus(1), Device::kPortPlaying);
    EXPECT_EQ(device.getPortStatus(2), Device::kPortStopped);
    EXPECT_GT(speaker.loudest(100), kLevel);
}

TEST_F(SoundDevice, MusicComesBackAfterTwoPausesButNotOnceItWasStopped)
{
    auto music = steady(1 << 20, kStreamed), voice = steady(1 << 20, kStreamed);
    device.bind(music.get(), 12);
    device.bind(voice.get(), 13);
    device.play(12);
    device.play(13);
    device.suspend();
    device.suspend();
    device.stop(13);
    device.resume();
    EXPECT_EQ(device.getPortStatus(12), Device::kPortPlaying);
    EXPECT_EQ(device.getPortStatus(13), Device::kPortStopped);
    EXPECT_THAT(events, ElementsAre("began 12", "began 13", "done 13"));
}

TEST_F(SoundDevice, NothingClicksWhenASoundIsBrokenOff)
{
    auto music = steady(1 << 20, kStreamed);
    device.bind(music.get(), 12);
    device.play(12);
    int last = speaker.listen(1000).back();
    device.stop(12);
    const auto samples = speaker.listen(3000);
    for (size_t i = 0; i < samples.size(); i += 2) {
        ASSERT_LT(std::abs(samples[i] - last), kLevel / 50) << i;
        last = samples[i];
    }
    EXPECT_EQ(last, 0);
}

TEST_F(SoundDevice, NothingClicksWhenThePlayerComesBack)
{
    auto music = steady(1 << 20, kStreamed);
    device.bind(music.get(), 12);
    device.play(12);
    speaker.listen(1000);
    device.suspend();
    device.resume();
    int last = 0;
    const auto samples = speaker.listen(5000);
    for (size_t i = 0; i < samples.size(); i += 2) {
        ASSERT_LT(std::abs(samples[i] - last), kLevel / 50) << i;
        last = samples[i];
    }
    EXPECT_NEAR(last, kLevel, 2);
}

TEST_F(SoundDevice, ManyLoudSoundsDontOverflow)
{
    std::vector<std::unique_ptr<Media>> all;
    for (int port = 0; port < Device::kPortCount; ++port) {
        all.push_back(steady(1000, kBuffered));
        device.bind(all.back().get(), port);
        device.play(port);
    }
    const auto samples = speaker.listen(500);
    EXPECT_GT(*std::ranges::min_element(samples.begin() + 4, samples.end()), 30000);
}

TEST_F(SoundDevice, OrdersMayComeWhileItMixes)
{
    std::atomic<bool> isOver = false;
    std::thread audio([&] {
        while (!isOver)
            speaker.listen(64);
    });
    for (int i = 0; i < 3000; ++i) {
        const int port = i % 4;
        auto media = steady(50, i % 2 ? kBuffered : kStreamed);
        ASSERT_EQ(device.bind(media.get(), port), GX_OK);
        device.setLoop(port, i % 3 == 0);
        device.play(port);
        device.setGain(port, 0.5f);
        if (i % 5 == 0) device.stop(port);
        device.play(port);
        ASSERT_EQ(device.unbind(port), GX_OK); // the media goes at once
    }
    isOver = true;
    audio.join();
    EXPECT_EQ(std::ranges::count_if(events, [](const std::string& event) { return event[0] == 'b'; }),
              std::ranges::count_if(events, [](const std::string& event) { return event[0] == 'd'; }));
}

TEST(SoundWithoutALoudspeaker, EverythingFailsQuietly)
{
    EXPECT_FALSE(Device::initialize());
    auto effect = steady(10, kBuffered);
    EXPECT_EQ(Device::getDevice().bind(effect.get(), 1), GX_FAILED);
    EXPECT_EQ(Device::getDevice().play(1), GX_FAILED);
    Device::Info info;
    EXPECT_EQ(Device::getDeviceInfo(info), GX_FAILED);
}
