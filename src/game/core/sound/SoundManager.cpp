/*
 * Plays music, jingles, effects and voices through the sound player, and keeps the music and the
 * jingle from drowning each other. Two ports are remembered, one for the looping music and one for
 * the jingle; effects are started and forgotten. A new jingle lowers the music, and the listener
 * registered in init() reports its end to doneEventJIN, which raises the music again. Without
 * init() first, the music would stay low after a jingle.
 */
#include "game/core/sound/SoundManager.h"

#include "engine/base/immortal.h"
#include "framework/animation/GXSSUserDataManager.h"
#include "framework/sound/CXSoundPlayer.h"
#include "game/core/app/AppStep.h"
#include "game/core/records/PersonalDatabase.h"

#include <algorithm>
#include <optional>

using gorvanApp::sound::CXPort;
using gorvanApp::sound::CXSoundPlayer;
using gorvanBase::Sound::Device;

namespace {

/// The music's gain while a jingle plays.
constexpr float kBehindJingle = 0.2f;

const AppStep kStart(AppMoment::Launch, [] { SoundManager::getAudio()->init(); });
const AppStep kPause(AppMoment::Background, [] { Device::getDevice().suspend(); });
const AppStep kGoOn(AppMoment::Foreground, [] { Device::getDevice().resume(); });

float musicVolume()
{
    return PersonalDatabase::getInstance()->getAppConfig().bgmVolume;
}

float effectVolume()
{
    return PersonalDatabase::getInstance()->getAppConfig().seVolume;
}

/// At what gain an effect is heard; nothing when it isn't.
std::optional<float> limited(float gain)
{
    // With a volume of 0.5, a gain of 0.4 stays 0.4, while 0.8 becomes 0.5 * 0.8 = 0.4.
    const float volume = effectVolume();
    if (volume <= 0) return std::nullopt;
    return gain <= volume ? gain : volume * gain;
}

} // namespace

/// Gives the music its volume back when the jingle is over.
class SoundEventRecheiver : public gorvanApp::sound::ICXSoundEventListener {
public:
    // The port's number goes along because doneEventJIN must tell the jingle from other streams.
    void doneStream(CXPort& port) override { SoundManager::getAudio()->doneEventJIN(port.getPortNo()); }
};

namespace {

/// Sounds that animations start.
class AnimationSounds : public SSSoundCommands {
public:
    void play(Kind kind, const std::string& file, std::optional<float> volume) override
    {
        SoundManager& audio = *SoundManager::getAudio();
        switch (kind) {
        // A volume from the animation goes to the music as it is; for the other kinds it still
        // passes through limited().
        case Kind::Bgm: return audio.playBGM(file, volume.value_or(musicVolume()));
        case Kind::Se: return audio.playSE(file, volume.value_or(effectVolume()));
        case Kind::Jingle: return audio.playJIN(file, volume.value_or(effectVolume()));
        case Kind::Voice: return audio.playVOICE(file, volume.value_or(effectVolume()));
        }
    }
};

} // namespace

SoundManager* SoundManager::getAudio()
{
    static SoundManager& manager = engine::immortal<SoundManager>();
    return &manager;
}

void SoundManager::init()
{
    static SoundEventRecheiver& receiver = engine::immortal<SoundEventRecheiver>();
    CXSoundPlayer::instance().registerSoundEventListner(&receiver);
    static AnimationSounds& sounds = engine::immortal<AnimationSounds>();
    GXSSUserDataManager::setSound(&sounds);
}

void SoundManager::playBGM(const std::string& name)
{
    playBGM(name, musicVolume());
}

void SoundManager::playBGM(const std::string& name, float gain)
{
    // Looks for the name within the current file name, so a part of it is enough to leave the
    // music running. Without music, `music_` is empty and no name is found in it.
    if (name.empty() || music_.find(name) != std::string::npos) return;
    // Goes before stopJIN: with the music port already gone, the end of the jingle has no old
    // music to raise.
    stopBGM();
    stopJIN(); // it belongs to what the player has left
    musicPort_ = CXSoundPlayer::instance().playStream(name, gain, true);
    // `music_` is still empty here, so the next request for the same piece tries again.
    if (!musicPort_) return;
    musicPort_->lock(); // or a jingle would take it
    music_ = name;
}

void SoundManager::playBGM(SOUND_BGM number)
{
    playBGM(soundFile(number));
}

void SoundManager::playBGM(SOUND_BGM number, float gain)
{
    playBGM(soundFile(number), gain);
}

bool SoundManager::stopBGM()
{
    if (!musicPort_) return false;
    // Takes back the lock from playBGM, so that the port can serve other streams again.
    musicPort_->unlock();
    const bool stopped = musicPort_->stop();
    musicPort_->unbind(); // the next music finds it empty, and spares a jingle in the other
    musicPort_ = nullptr;
    music_.clear();
    return stopped;
}

int SoundManager::getNumBGM(const std::string& name)
{
    int number = 0;
    // Compares whole names, unlike playBGM, which takes a part.
    while (number < kSoundBgmCount && soundFile(SOUND_BGM(number)) != name)
        ++number;
    return number;
}

void SoundManager::fadeVolumeBGM(bool lower)
{
    const float volume = musicVolume();
    // Lowering never makes the music louder: a volume of 1 goes down to 0.2, but 0.1 stays 0.1. At
    // 0 the gain isn't touched.
    if (volume > 0) fadeVolumeBGMValue(lower ? std::min(kBehindJingle, volume) : volume);
}

void SoundManager::fadeVolumeBGMValue(float gain)
{
    // While a jingle is held, no gain above 0.2 gets through, whoever asks for it.
    if (musicPort_) musicPort_->setGain(jinglePort_ ? std::min(kBehindJingle, gain) : gain);
}

void SoundManager::playJIN(const std::string& name)
{
    playJIN(name, effectVolume());
}

void SoundManager::playJIN(const std::string& name, float gain)
{
    const std::optional<float> heard = limited(gain);
    if (!heard) return;
    CXPort* port = CXSoundPlayer::instance().playStream(name, *heard, false);
    if (!port) return; // the one before may still play, and give the music its volume back
    // `jinglePort_` must still be the old port here, or this would stop the jingle just begun. The
    // end of the old one may raise the music, which is why it is lowered only afterwards.
    stopJIN();
    jinglePort_ = port;
    fadeVolumeBGM(true);
}

void SoundManager::playJIN(SOUND_JIN number)
{
    playJIN(soundFile(number));
}

void SoundManager::playJIN(SOUND_JIN number, float gain)
{
    playJIN(soundFile(number), gain);
}

void SoundManager::goOnWithJIN(SOUND_JIN number)
{
    if (!jinglePort_ || !jinglePort_->holds(soundFile(number))) playJIN(number);
}

void SoundManager::stopJIN()
{
    if (jinglePort_) jinglePort_->stop(); // which ends in doneEventJIN
}

void SoundManager::doneEventJIN(int port)
{
    // A jingle that was already replaced or dropped no longer matches, so its late end leaves the
    // music alone.
    if (port != getPlayinJinglePortNo()) return;
    // Cleared before the fade, since fadeVolumeBGMValue would otherwise keep the music at 0.2 or
    // less.
    jinglePort_ = nullptr;
    fadeVolumeBGM(false);
}

int SoundManager::getPlayinJinglePortNo() const
{
    return jinglePort_ ? jinglePort_->getPortNo() : -1;
}

void SoundManager::playSE(const std::string& name)
{
    playSE(name, effectVolume());
}

void SoundManager::playSE(const std::string& name, float gain)
{
    const std::optional<float> heard = limited(gain);
    if (heard) CXSoundPlayer::instance().playBuffer(name, *heard, false, true);
}

void SoundManager::playSE(SOUND_SE number)
{
    playSE(soundFile(number));
}

void SoundManager::playSE(SOUND_SE number, float gain)
{
    playSE(soundFile(number), gain);
}

void SoundManager::playVOICE(const std::string& name)
{
    // Voices have no volume of their own; that of the effects counts.
    playSE(name);
}

void SoundManager::playVOICE(const std::string& name, float gain)
{
    playSE(name, gain);
}

void SoundManager::stopALL()
{
    stopBGM();
    // Forgotten before the player stops everything, so that the jingle's end isn't taken for one
    // that should raise the music.
    jinglePort_ = nullptr;
    CXSoundPlayer::instance().stopAllSound();
}
