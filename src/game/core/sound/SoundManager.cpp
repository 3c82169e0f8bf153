#include "game/core/sound/SoundManager.h"

#include "engine/base/immortal.h"

SoundManager* SoundManager::getAudio()
{
    static SoundManager& manager = engine::immortal<SoundManager>();
    return &manager;
}

void SoundManager::init() {}
void SoundManager::playBGM(const std::string&) {}
void SoundManager::playBGM(const std::string&, float) {}
void SoundManager::playBGM(SOUND_BGM) {}
void SoundManager::playBGM(SOUND_BGM, float) {}
bool SoundManager::stopBGM()
{
    return false;
}
int SoundManager::getNumBGM(const std::string&)
{
    return kSoundBgmCount;
}
void SoundManager::fadeVolumeBGM(bool) {}
void SoundManager::fadeVolumeBGMValue(float) {}
void SoundManager::playJIN(const std::string&) {}
void SoundManager::playJIN(const std::string&, float) {}
void SoundManager::playJIN(SOUND_JIN) {}
void SoundManager::playJIN(SOUND_JIN, float) {}
void SoundManager::stopJIN() {}
int SoundManager::getPlayinJinglePortNo() const
{
    return -1;
}
void SoundManager::playSE(const std::string&) {}
void SoundManager::playSE(const std::string&, float) {}
void SoundManager::playSE(SOUND_SE) {}
void SoundManager::playSE(SOUND_SE, float) {}
void SoundManager::playVOICE(const std::string&) {}
void SoundManager::playVOICE(const std::string&, float) {}
void SoundManager::stopALL() {}
