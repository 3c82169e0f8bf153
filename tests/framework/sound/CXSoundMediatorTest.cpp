#include "framework/sound/CXSoundMediator.h"

#include "engine/director/director.h"
#include "framework/core/time/Clock.h"
#include "framework/sound/CXSoundWorkers.h"
#include "tests/framework/sound/Files.h"
#include "tests/support/MemoryAssets.h"
#include "tests/support/Speaker.h"

#include <gtest/gtest.h>

using namespace gorvanApp::sound;
using gorvanApp::util::CXScheduler;
using gorvanBase::Sound::Device;
namespace Clock = gorvanBase::Clock;

namespace {

/// Plays on the one player that the mediator knows.
class SoundMediator : public testing::Test {
protected:
    SoundMediator()
    {
        EXPECT_TRUE(Device::initialize());
        Device::setListener(&player);
    }
    ~SoundMediator() override
    {
        CXPortList::unbind(player.getPortList().all());
        passTime(60'000);
        Device::setListener(nullptr);
        Device::terminate();
        Clock::setOffset(offset);
    }

    static void passTime(int64_t milliseconds)
    {
        Clock::setOffset(Clock::getOffset() + milliseconds);
        engine::Director::get().step();
        engine::Director::get().step();
    }
    CXPort& playing() { return player.getPortList().getPlayingBGMPort(); }

    const int64_t offset = Clock::getOffset();
    MemoryAssets assets{{{"tone.ogg", oggBytes("tone")}, {"long.wav", steadyWav(4'000'000, 1000)}}};
    Speaker speaker;
    CXSoundPlayer& player = CXSoundPlayer::instance();
    CXSoundMediator& mediator = CXSoundMediator::instance();
};

} // namespace

TEST_F(SoundMediator, FadesInAndOutAndLetsThePortGo)
{
    ASSERT_TRUE(mediator.fadeInBGM("long.wav", 0.8f, 10, false));
    EXPECT_EQ(playing().getGain(), 0);
    passTime(5000);
    EXPECT_NEAR(playing().getGain(), 0.4f, 0.05f);
    passTime(6000);
    EXPECT_FLOAT_EQ(playing().getGain(), 0.8f);

    mediator.fadeOutBGM(0, 10, true);
    passTime(5000);
    mediator.fadeOutBGM(0.2f, 0, false); // the first fade ends, and unbinds nothing
    passTime(20'000);
    EXPECT_FLOAT_EQ(playing().getGain(), 0.2f);
    EXPECT_TRUE(playing().getBindMedia());

    mediator.fadeOutBGM(0, 1, true);
    passTime(1000);
    EXPECT_FALSE(playing().getBindMedia());
    EXPECT_FALSE(mediator.fadeInBGM("missing.ogg", 1, 1, false));
}

TEST_F(SoundMediator, ASecondPieceFollowsTheEndOfTheFirst)
{
    const auto row = mediator.sequentialPlayBGM("tone.ogg", 1, "long.wav", 0.5f);
    ASSERT_TRUE(row);
    const CXPort& first = playing();
    passTime(60'000);
    EXPECT_TRUE(first.holds("tone.ogg")) << "only the sound's own end counts";

    speaker.listen(44100);
    passTime(0);
    passTime(0);
    EXPECT_FALSE(first.getBindMedia());
    EXPECT_TRUE(playing().holds("long.wav"));
    EXPECT_TRUE(playing().getLoop());
    EXPECT_EQ(playing().getGain(), 0.5f);
}

TEST_F(SoundMediator, ASoundThatHasTakenThePortPlaysOn)
{
    player.playBGM("long.wav", 1, true);
    mediator.fadeOutBGM(0, 10, true);
    player.playBGM("tone.ogg", 1, true);
    player.playBGM("long.wav", 1, true); // where the one that fades was
    passTime(11'000);
    EXPECT_TRUE(playing().holds("long.wav"));
    EXPECT_EQ(playing().getGain(), 1);

    CXScheduler::start(worker::CXSoundStreamPlayWorker::createDoneWaitWorker("tone.ogg", 1, true));
    player.playStream("long.wav", 1, true);
    const CXPort* port = player.playStream("long.wav", 1, true); // ends the worker's
    passTime(0);
    EXPECT_TRUE(port->getBindMedia());
}

TEST_F(SoundMediator, APortStopsAfterAWhile)
{
    CXPort* port = player.playStream("long.wav", 1, true);
    ASSERT_TRUE(port);
    CXScheduler::start(std::make_unique<worker::CXSoundPortStopWorker>(*port, 2.0f, true));
    passTime(1000);
    EXPECT_TRUE(port->getBindMedia());
    passTime(1000);
    EXPECT_FALSE(port->getBindMedia());
}

TEST_F(SoundMediator, WhoStopsTheFirstPieceHearsNoSecond)
{
    mediator.sequentialPlayBGM("tone.ogg", 1, "long.wav", 0.5f);
    player.stopAllSound();
    passTime(0);
    passTime(0);
    EXPECT_FALSE(playing().holds("long.wav"));
}

TEST_F(SoundMediator, MusicThatTakesTheFirstPiecesPlaceStays)
{
    assets.add("other.wav", steadyWav(4'000'000, 1000));
    mediator.sequentialPlayBGM("tone.ogg", 1, "long.wav", 0.5f);
    player.playBGM("other.wav", 1, true);
    passTime(0);
    passTime(0);
    EXPECT_TRUE(playing().holds("other.wav"));
}
