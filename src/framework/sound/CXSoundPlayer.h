#pragma once

#include "framework/core/util/Listeners.h"
#include "framework/sound/CXPort.h"

#include <string>

namespace gorvanApp::sound {

/// Hears when streamed sounds begin and end. On the frame thread.
class ICXSoundEventListener {
public:
    virtual ~ICXSoundEventListener() = default;
    virtual void beganStream(CXPort& port) {}
    virtual void doneStream(CXPort& port) {}
};

/// Plays sounds by their files' names, each in a port that it finds for it. For the frame thread.
///
/// A sound that is missing or broken, and one for which all ports are locked, gives null.
class CXSoundPlayer : public gorvanBase::Sound::DeviceEventListener {
public:
    static CXSoundPlayer& instance();

    CXSoundPlayer();
    ~CXSoundPlayer() override;

    /// An effect or a voice. With `reuse` an effect that is still in a port begins anew in that one.
    CXPort* playBuffer(const std::string& name, float gain, bool loops, bool reuse);
    /// Music or a jingle.
    CXPort* playStream(const std::string& name, float gain, bool loops);
    /// Music that takes turns on two ports of its own. What plays already plays on.
    CXPort* playBGM(const std::string& name, float gain, bool loops);

    void stopBufferPlay() { CXPortList::stop(ports_.buffered()); }
    void stopStreamPlay() { CXPortList::stop(ports_.streams()); }
    void stopBGM() { ports_.getPlayingBGMPort().stop(); }
    void stopAllSound() { CXPortList::stop(ports_.all()); }

    /// While it's enabled, effects stay in memory once they have been played.
    void enablePlayBufferCache() { keepsPlayed_ = true; }
    void disablePlayBufferCache(bool empties);
    bool isEnablePlayBufferCache() const { return keepsPlayed_; }
    CXMediaCache& getPlayBufferCache() { return played_; }
    /// For effects that shall be heard without delay: add their names before.
    CXMediaCache& getPreloadBufferCache() { return preloaded_; }

    CXPortList& getPortList() { return ports_; }

    /// Listeners aren't owned.
    void registerSoundEventListner(ICXSoundEventListener* listener) { listeners_.add(listener); }
    void unregisterSoundEventListner(ICXSoundEventListener* listener) { listeners_.remove(listener); }

    void soundDeviceEvent(gorvanBase::Sound::DeviceEvent event, int port) override;

private:
    CXMediaPtr getBufferMedia(const std::string& name);
    static CXPort* start(CXPort& port, float gain, bool loops);

    CXMediaCache played_;
    CXMediaCache preloaded_;
    CXPortList ports_;
    bool keepsPlayed_ = false;
    gorvanBase::util::Listeners<ICXSoundEventListener> listeners_;
};

} // namespace gorvanApp::sound
