#include "framework/sound/CXPort.h"

#include "framework/core/time/Clock.h"

#include <algorithm>

using gorvanBase::Clock::steadyMilliseconds;
using gorvanBase::Sound::Device;
using gorvanBase::Sound::DeviceEvent;

namespace gorvanApp::sound {

bool CXPort::bind(const CXMediaPtr& media)
{
    if (!media) return false;
    if (media == media_) return true;
    if (!unbind() || GX_isFailure(Device::getDevice().bind(media->getMedia(), number_))) return false;
    media_ = media;
    status_ = Status::Bound;
    return true;
}

bool CXPort::unbind()
{
    if (!media_) return true;
    if (isLocked() || GX_isFailure(Device::getDevice().unbind(number_))) return false;
    media_ = nullptr;
    status_ = Status::Unbound;
    return true;
}

bool CXPort::play()
{
    static uint64_t count = 0;
    setGain(gain_);
    setLoop(loops_);
    if (!media_ || GX_isFailure(Device::getDevice().play(number_))) return false;
    playTime_ = ++count;
    return true;
}

bool CXPort::stop()
{
    if (!media_) return true;
    if (GX_isFailure(Device::getDevice().stop(number_))) return false;
    status_ = Status::Bound; // the sound could go on
    return true;
}

bool CXPort::setGain(float gain)
{
    gain_ = std::clamp(gain, 0.0f, 1.0f);
    return !GX_isFailure(Device::getDevice().setGain(number_, gain_));
}

bool CXPort::setLoop(bool loops)
{
    loops_ = loops;
    return !GX_isFailure(Device::getDevice().setLoop(number_, loops));
}

bool CXPort::lock()
{
    if (!media_) {
        unlock();
        return false;
    }
    if (isLocked()) return false;
    isLocked_ = true;
    return true;
}

bool CXPort::lockOnTime(int64_t milliseconds)
{
    if (!lock()) return false;
    lockEnd_ = steadyMilliseconds() + milliseconds;
    return true;
}

void CXPort::unlock()
{
    isLocked_ = false;
    lockEnd_ = kNever;
}

bool CXPort::isLocked()
{
    if (lockEnd_ != kNever && steadyMilliseconds() > lockEnd_) unlock();
    return isLocked_;
}

void CXPort::notifySoundDeviceEvent(DeviceEvent event)
{
    status_ = event == DeviceEvent::Began ? Status::Began : Status::Done;
}

CXPort* CXPortList::getPort(int number)
{
    return number >= 1 && number <= kPortCount ? &ports_[static_cast<size_t>(number - 1)] : nullptr;
}

CXPort* CXPortList::findUnlocked(Group group)
{
    CXPort* oldest = nullptr;
    for (CXPort& port : group) {
        if (!port.getBindMedia()) return &port;
        if (!port.isLocked() && (!oldest || port.playTime() < oldest->playTime())) oldest = &port;
    }
    return oldest;
}

CXPort* CXPortList::findByFileName(Group group, const std::string& name)
{
    CXPort* oldest = nullptr;
    for (CXPort& port : group)
        if (port.holds(name) && (!oldest || port.playTime() < oldest->playTime())) oldest = &port;
    return oldest;
}

CXPort& CXPortList::getPlayingBGMPort()
{
    return music()[0].playTime() > music()[1].playTime() ? music()[0] : music()[1];
}

CXPort& CXPortList::getOtherBGMPort()
{
    return &getPlayingBGMPort() == &music()[0] ? music()[1] : music()[0];
}

void CXPortList::stop(Group group)
{
    for (CXPort& port : group)
        port.stop();
}

void CXPortList::unbind(Group group)
{
    for (CXPort& port : group) {
        port.unlock();
        port.unbind();
    }
}

} // namespace gorvanApp::sound
