#include "framework/sound/CXSoundPlayer.h"

#include "engine/base/log.h"
#include "engine/director/director.h"
#include "tests/framework/sound/Files.h"
#include "tests/support/MemoryAssets.h"
#include "tests/support/Speaker.h"

#include <gmock/gmock.h>

using namespace gorvanApp::sound;
using gorvanBase::Sound::Device;
using testing::ElementsAre;

namespace {

MemoryAssets::Files someSounds()
{
    MemoryAssets::Files files = {{"broken.ogg", "no sound at all"}, {"tone.ogg", oggBytes("tone")}};
    for (int i = 1; i <= 12; ++i)
        files["effect" + std::to_string(i) + ".wav"] = steadyWav(40000, 1000);
    return files;
}

class SoundPlayer : public testing::Test, public ICXSoundEventListener {
protected:
    SoundPlayer()
    {
        EXPECT_TRUE(Device::initialize());
        player = std::make_unique<CXSoundPlayer>();
        player->registerSoundEventListner(this);
    }
    ~SoundPlayer() override
    {
        player = nullptr;
        Device::terminate();
    }

    void beganStream(CXPort& port) override { events.push_back(port.getPortNo()); }
    void doneStream(CXPort& port) override { events.push_back(-port.getPortNo()); }

    int play(int effect, bool reuse = true)
    {
        const CXPort* port = player->playBuffer("effect" + std::to_string(effect) + ".wav", 1, false, reuse);
        return port ? port->getPortNo() : -1;
    }

    MemoryAssets assets{someSounds()};
    Speaker speaker;
    std::unique_ptr<CXSoundPlayer> player;
    std::vector<int> events; // the port, negative at its end
};

} // namespace

TEST_F(SoundPlayer, TheTwelfthEffectTakesThePortOfTheFirst)
{
    for (int i = 1; i <= 11; ++i)
        EXPECT_EQ(play(i), i);
    EXPECT_EQ(play(2), 2) << "what a port holds begins anew in it";
    EXPECT_EQ(play(12), 1);
    EXPECT_EQ(play(1), 3) << "2 has begun later";
}

TEST_F(SoundPlayer, LockedPortsKeepTheirSound)
{
    for (int i = 1; i <= 11; ++i) {
        play(i);
        EXPECT_TRUE(player->getPortList().getPort(i)->lock());
    }
    EXPECT_EQ(play(12), -1);
    player->getPortList().getPort(7)->unlock();
    EXPECT_EQ(play(12), 7);
}

TEST_F(SoundPlayer, MissingAndBrokenSoundsAreSilentAndNamed)
{
    std::vector<std::string> lines;
    engine::setLog([&](const std::string& line) { lines.push_back(line); });
    EXPECT_FALSE(player->playBuffer("missing.ogg", 1, false, true));
    EXPECT_FALSE(player->playStream("broken.ogg", 1, false));
    EXPECT_THAT(lines,
                ElementsAre("No such sound: missing.ogg", "No such sound: broken.ogg (it can't be played)"));
    engine::setLog([](const std::string&) {});

    EXPECT_EQ(play(1), 1) << "the ports are as good as before";
    EXPECT_EQ(speaker.loudest(1000), 1000);
    EXPECT_TRUE(player->playStream("tone.ogg", 1, false));
}

TEST_F(SoundPlayer, TellsWhenAStreamBeginsAndEnds)
{
    const CXPort* port = player->playStream("tone.ogg", 1, false);
    ASSERT_TRUE(port);
    EXPECT_EQ(port->getStatus(), CXPort::Status::Began);
    speaker.listen(44100);
    engine::Director::get().step();
    EXPECT_EQ(port->getStatus(), CXPort::Status::Done);
    EXPECT_THAT(events, ElementsAre(12, -12));
}

TEST_F(SoundPlayer, MusicTakesTurnsOnTwoPorts)
{
    const CXPort* first = player->playBGM("tone.ogg", 0.5f, true);
    ASSERT_TRUE(first);
    EXPECT_EQ(first->getPortNo(), 14);
    EXPECT_EQ(player->playBGM("tone.ogg", 1, true), first);
    EXPECT_THAT(events, ElementsAre(14)) << "it plays on";
    const CXPort* second = player->playBGM("effect1.wav", 1, true);
    ASSERT_TRUE(second);
    EXPECT_EQ(second->getPortNo(), 15);
    EXPECT_EQ(player->playBGM("tone.ogg", 1, true), first);
}

TEST_F(SoundPlayer, PreloadedEffectsStayInMemory)
{
    player->getPreloadBufferCache().add(std::vector<std::string>{"effect1.wav", "missing.ogg"});
    EXPECT_EQ(player->getPreloadBufferCache().count(), 1u);
    EXPECT_EQ(player->getPreloadBufferCache().getTotalFileSize(), 0);
    play(1);
    speaker.listen(1);
    EXPECT_EQ(player->getPreloadBufferCache().getTotalFileSize(), 80'000);
    EXPECT_EQ(player->getPortList().getPort(1)->getBindMedia(),
              player->getPreloadBufferCache().get("effect1.wav"));
    player->enablePlayBufferCache();
    play(2);
    EXPECT_TRUE(player->getPlayBufferCache().exists("effect2.wav"));
    player->disablePlayBufferCache(true);
    EXPECT_EQ(player->getPlayBufferCache().count(), 0u);
    EXPECT_EQ(play(2), 2) << "a port still has it";
}
