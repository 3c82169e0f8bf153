#pragma once

#include "framework/core/Result.h"

namespace gorvanBase::Sound {

class Media;

/// What happens to a streamed sound. Buffered ones come and go without a word.
enum class DeviceEvent {
    Began = 1,
    Done = 2, ///< it reached its end or was stopped
};

class DeviceEventListener {
public:
    virtual ~DeviceEventListener() = default;
    /// On the frame thread, once for every beginning and every end.
    virtual void soundDeviceEvent(DeviceEvent event, int port) {}
};

/// The device that plays sounds: 32 ports, each of which holds one. For the frame thread.
///
/// This class alone is the device of a game without sound: all that has to do with a port fails.
class Device {
public:
    static constexpr int kPortCount = 32;
    enum PortStatus : GXResult { kPortStopped = 0x40000001, kPortPlaying = 0x40000002 };

    struct Info {
        int outputDevice = 0;
        float masterVolume = 0;
    };

    /// The process's device; always there.
    static Device& getDevice();
    /// Makes one with sound. False when there is no loudspeaker: then the game plays on without.
    static bool initialize();
    static bool terminate();
    /// As the shell sees it. Fails without a device that has sound.
    static GXResult getDeviceInfo(Info& info) { return getDevice().getDeviceInfoInternal(info); }

    virtual ~Device() = default;

    /// Puts a sound into a port that holds none. The port only points to it: unbind before it goes.
    virtual GXResult bind(Media* media, int port) { return GX_FAILED; }
    /// Afterwards nothing uses the sound any more.
    virtual GXResult unbind(int port) { return GX_FAILED; }
    /// Effects begin anew, streamed sounds go on. What plays already plays on.
    virtual GXResult play(int port) { return GX_FAILED; }
    virtual GXResult stop(int port) { return GX_FAILED; }
    /// From 0 to 1 as the ear hears it; 0.1 and less is silence.
    virtual GXResult setGain(int port, float gain) { return GX_FAILED; }
    virtual GXResult setLoop(int port, bool loops) { return GX_FAILED; }
    /// One of PortStatus, or a failure for a port without a sound.
    virtual GXResult getPortStatus(int port) const { return GX_FAILED; }

    /// The game goes to the background, and comes back.
    virtual void suspend() {}
    virtual void resume() {}
    /// The player has silenced the phone. Any thread may call it.
    virtual void setSilentMode(bool silent) {}

    /// There is one listener, whatever the device, and it isn't owned; null takes it away.
    static void setListener(DeviceEventListener* listener) { listener_ = listener; }

protected:
    static void sendDeviceEvent(DeviceEvent event, int port)
    {
        if (listener_) listener_->soundDeviceEvent(event, port);
    }

private:
    virtual GXResult getDeviceInfoInternal(Info& info) const { return GX_FAILED; }

    static inline DeviceEventListener* listener_ = nullptr;
};

} // namespace gorvanBase::Sound
