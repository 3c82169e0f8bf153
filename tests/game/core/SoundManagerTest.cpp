#include "game/core/sound/SoundManager.h"

#include "engine/director/director.h"
#include "framework/sound/CXSoundPlayer.h"
#include "game/core/records/PersonalDatabase.h"
#include "tests/framework/sound/Files.h"
#include "tests/support/MemoryAssets.h"
#include "tests/support/Speaker.h"

#include <gtest/gtest.h>

using gorvanApp::sound::CXPort;
using gorvanApp::sound::CXSoundPlayer;
using gorvanBase::Sound::Device;

namespace {

const std::string kMusic = soundFile(SOUND_BGM::kCommon), kOtherMusic = soundFile(SOUND_BGM::kBattle);
const std::string kJingle = soundFile(SOUND_JIN::kVictory), kOtherJingle = soundFile(SOUND_JIN::kDefeat);
const std::string kEffect = soundFile(SOUND_SE::kDecide);

class SoundManagerTest : public testing::Test {
protected:
    SoundManagerTest()
    {
        EXPECT_TRUE(Device::initialize());
        audio.init();
        setVolumes(1, 1);
    }
    ~SoundManagerTest() override
    {
        audio.stopALL();
        CXSoundPlayer::instance().getPortList().unbind(CXSoundPlayer::instance().getPortList().all());
        Device::terminate();
    }

    static void setVolumes(float music, float effects)
    {
        PersonalDatabase::getInstance()->updateBgmVolume(music);
        PersonalDatabase::getInstance()->updateSeVolume(effects);
    }
    /// The port that holds the file; null when it isn't playing.
    static CXPort* playing(const std::string& file)
    {
        for (CXPort& port : CXSoundPlayer::instance().getPortList().all())
            if (port.holds(file) &&
                Device::getDevice().getPortStatus(port.getPortNo()) == Device::kPortPlaying)
                return &port;
        return nullptr;
    }

    MemoryAssets assets{MemoryAssets::Files{{kMusic, oggBytes("tone")},
                                            {kOtherMusic, oggBytes("tone")},
                                            {kJingle, oggBytes("short")},
                                            {kOtherJingle, oggBytes("short")},
                                            {kEffect, oggBytes("tone")}}};
    Speaker speaker;
    SoundManager& audio = *SoundManager::getAudio();
};

} // namespace

TEST(SoundNames, NumbersMeanFiles)
{
    EXPECT_EQ(soundFile(SOUND_SE(0)), "se048_gamestart.ogg");
    EXPECT_EQ(soundFile(SOUND_SE::kDecide), "se049_decieds_b.ogg");
    EXPECT_EQ(soundFile(SOUND_SE(384)), "se510_gim_healing.ogg");
    EXPECT_EQ(soundFile(SOUND_SE(385)), "");
    EXPECT_EQ(soundFile(SOUND_SE(-1)), "");
    EXPECT_EQ(soundFile(SOUND_JIN(16)), "jin049_drop_comp_get.ogg");
    EXPECT_EQ(SoundManager::getNumBGM("bgm101.ogg"), 36);
    EXPECT_EQ(SoundManager::getNumBGM("bgm101"), kSoundBgmCount);
}

TEST_F(SoundManagerTest, MusicPlaysOnUntilAnotherIsWanted)
{
    setVolumes(0.6f, 1);
    audio.playBGM(SOUND_BGM::kCommon);
    CXPort* port = playing(kMusic);
    ASSERT_TRUE(port);
    EXPECT_EQ(port->getGain(), 0.6f);
    const uint64_t start = port->playTime();
    audio.playBGM(kMusic);
    audio.playBGM(kMusic.substr(0, 5));
    EXPECT_EQ(port->playTime(), start);

    audio.playBGM(SOUND_BGM::kBattle, 0.4f);
    EXPECT_FALSE(playing(kMusic));
    EXPECT_TRUE(playing(kOtherMusic));
    audio.stopALL();
    EXPECT_FALSE(playing(kOtherMusic));
    audio.playBGM(kOtherMusic);
    EXPECT_TRUE(playing(kOtherMusic));
    EXPECT_TRUE(audio.stopBGM());
    EXPECT_FALSE(audio.stopBGM());
}

TEST_F(SoundManagerTest, TheVolumeForEffectsLimitsThem)
{
    struct Case {
        float volume, gain, heard; ///< 0: not at all
    };
    for (const Case& test : {Case{0.5f, 0.4f, 0.4f}, Case{0.5f, 1, 0.5f}, Case{1, 1, 1}, Case{0, 1, 0}}) {
        setVolumes(1, test.volume);
        CXSoundPlayer::instance().stopAllSound();
        audio.playSE(SOUND_SE::kDecide, test.gain);
        CXPort* port = playing(kEffect);
        EXPECT_EQ(port ? port->getGain() : 0, test.heard) << test.volume;
    }
}

TEST_F(SoundManagerTest, AJingleLowersTheMusicUntilItsEnd)
{
    setVolumes(0.8f, 1);
    audio.playBGM(SOUND_BGM::kCommon);
    audio.playJIN(SOUND_JIN::kVictory);
    CXPort* music = playing(kMusic);
    ASSERT_TRUE(music);
    ASSERT_TRUE(playing(kJingle));
    EXPECT_EQ(audio.getPlayinJinglePortNo(), playing(kJingle)->getPortNo());
    EXPECT_LT(music->getGain(), 0.3f);
    speaker.listen(2000);
    engine::Director::get().step();
    EXPECT_EQ(music->getGain(), 0.8f);
    EXPECT_EQ(audio.getPlayinJinglePortNo(), -1);

    audio.playJIN(SOUND_JIN::kVictory);
    audio.playJIN("missing.ogg");
    audio.stopJIN();
    EXPECT_EQ(music->getGain(), 0.8f);
}

TEST_F(SoundManagerTest, NothingPlaysAgainstAJingle)
{
    audio.playBGM(SOUND_BGM::kCommon);
    audio.playJIN(SOUND_JIN::kVictory);
    audio.fadeVolumeBGMValue(1); // as a battle does after each action
    EXPECT_LT(playing(kMusic)->getGain(), 0.3f);

    audio.playBGM(SOUND_BGM::kBattle);
    EXPECT_FALSE(playing(kJingle));
    EXPECT_EQ(playing(kOtherMusic)->getGain(), 1);

    audio.stopBGM();
    audio.playJIN(SOUND_JIN::kVictory);
    audio.playJIN(SOUND_JIN::kDefeat);
    EXPECT_FALSE(playing(kJingle));
    ASSERT_TRUE(playing(kOtherJingle));
    const uint64_t start = playing(kOtherJingle)->playTime();
    audio.goOnWithJIN(SOUND_JIN::kDefeat);
    EXPECT_EQ(playing(kOtherJingle)->playTime(), start);
    audio.goOnWithJIN(SOUND_JIN::kVictory);
    EXPECT_TRUE(playing(kJingle));
}
