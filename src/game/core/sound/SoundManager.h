#pragma once

#include "game/core/sound/SoundNames.h"

#include <string>

namespace gorvanApp::sound {
class CXPort;
}

/// All that the game sounds like: one piece of music at a time, jingles, effects and voices, at the volumes
/// that the player has chosen.
///
///     SoundManager::getAudio()->playBGM(SOUND_BGM::kCommon);
///     SoundManager::getAudio()->playSE(SOUND_SE::kDecide);
///
/// A sound that is missing or broken is silent. For the frame thread.
class SoundManager {
public:
    static SoundManager* getAudio();

    /// Begins to listen for the ends of jingles. Once, at the game's start.
    void init();

    /// Music loops until another is played. What plays already isn't begun anew, also when only a part of its
    /// name is given. Without a gain the player's volume for music counts.
    void playBGM(const std::string& name);
    void playBGM(const std::string& name, float gain);
    void playBGM(SOUND_BGM number);
    void playBGM(SOUND_BGM number, float gain);
    bool stopBGM();
    /// The number of a piece, kSoundBgmCount when the list doesn't have it.
    static int getNumBGM(const std::string& name);
    /// Lowers the music for something that is to be heard over it, or gives it its volume back.
    void fadeVolumeBGM(bool lower);
    void fadeVolumeBGMValue(float gain);

    // The player's volume for effects limits what follows: nothing is played at 0, and a gain above it is
    // scaled by it. Without a gain it is the gain.

    /// One jingle at a time, over lowered music, which has its volume back at the end. Other music ends it.
    void playJIN(const std::string& name);
    void playJIN(const std::string& name, float gain);
    void playJIN(SOUND_JIN number);
    void playJIN(SOUND_JIN number, float gain);
    /// Begins it only when it isn't playing already.
    void goOnWithJIN(SOUND_JIN number);
    void stopJIN();
    /// -1 when none plays.
    int getPlayinJinglePortNo() const;

    void playSE(const std::string& name);
    void playSE(const std::string& name, float gain);
    void playSE(SOUND_SE number);
    void playSE(SOUND_SE number, float gain);

    void playVOICE(const std::string& name);
    void playVOICE(const std::string& name, float gain);

    void stopALL();

private:
    friend class SoundEventRecheiver;
    void doneEventJIN(int port);

    std::string music_; // its file; empty without music
    gorvanApp::sound::CXPort* musicPort_ = nullptr;
    gorvanApp::sound::CXPort* jinglePort_ = nullptr;
};
