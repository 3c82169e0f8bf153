#include "framework/sound/CXSoundPlayer.h"

#include "engine/base/immortal.h"

using gorvanBase::Sound::Device;
using gorvanBase::Sound::DeviceEvent;

namespace gorvanApp::sound {

CXSoundPlayer& CXSoundPlayer::instance()
{
    static CXSoundPlayer& player = engine::immortal<CXSoundPlayer>();
    return player;
}

CXSoundPlayer::CXSoundPlayer()
{
    Device::setListener(this);
}

CXSoundPlayer::~CXSoundPlayer()
{
    Device::setListener(nullptr);
    CXPortList::unbind(ports_.all());
}

CXPort* CXSoundPlayer::start(CXPort& port, float gain, bool loops)
{
    port.setLoop(loops);
    port.setGain(gain);
    port.stop();
    return port.play() ? &port : nullptr;
}

CXPort* CXSoundPlayer::playBuffer(const std::string& name, float gain, bool loops, bool reuse)
{
    CXPort* same = reuse ? CXPortList::findByFileName(ports_.buffered(), name) : nullptr;
    if (same && !same->isLocked()) return start(*same, gain, loops);

    CXPort* port = CXPortList::findUnlocked(ports_.buffered());
    return port && port->bind(getBufferMedia(name)) ? start(*port, gain, loops) : nullptr;
}

CXPort* CXSoundPlayer::playStream(const std::string& name, float gain, bool loops)
{
    CXPort* port = CXPortList::findUnlocked(ports_.streams());
    return port && port->bind(CXMedia::createStreamMedia(name)) ? start(*port, gain, loops) : nullptr;
}

CXPort* CXSoundPlayer::playBGM(const std::string& name, float gain, bool loops)
{
    CXPort& current = ports_.getPlayingBGMPort();
    if (current.holds(name)) {
        current.setLoop(loops);
        current.setGain(gain);
        return current.play() ? &current : nullptr;
    }
    const CXMediaPtr media = CXMedia::createStreamMedia(name);
    if (!media) return nullptr;
    CXPort& next = ports_.getOtherBGMPort();
    current.unbind();
    return next.bind(media) ? start(next, gain, loops) : nullptr;
}

CXMediaPtr CXSoundPlayer::getBufferMedia(const std::string& name)
{
    if (CXMediaPtr media = preloaded_.get(name)) return media;
    if (CXMediaPtr media = played_.get(name)) return media;
    if (keepsPlayed_) return played_.add(name);
    if (const CXPort* port = CXPortList::findByFileName(ports_.buffered(), name)) return port->getBindMedia();
    return CXMedia::createBufferMedia(name);
}

void CXSoundPlayer::disablePlayBufferCache(bool empties)
{
    keepsPlayed_ = false;
    if (empties) played_.clear();
}

void CXSoundPlayer::soundDeviceEvent(DeviceEvent event, int number)
{
    CXPort* port = ports_.getPort(number);
    if (!port) return;
    port->notifySoundDeviceEvent(event);
    listeners_.each([&](ICXSoundEventListener& listener) {
        event == DeviceEvent::Began ? listener.beganStream(*port) : listener.doneStream(*port);
    });
}

} // namespace gorvanApp::sound
