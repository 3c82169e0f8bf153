#pragma once

#include "framework/sound/CXMedia.h"
#include "framework/sound/Device.h"

#include <array>
#include <cstdint>
#include <span>
#include <string>

namespace gorvanApp::sound {

/// One of the player's ports: holds a sound and remembers how it's to be played. A locked port keeps its
/// sound, and no other is put into it.
class CXPort {
public:
    enum class Status { Unbound, Bound, Began, Done };

    explicit CXPort(int number) : number_(number) {}
    CXPort(const CXPort&) = delete;
    CXPort& operator=(const CXPort&) = delete;

    int getPortNo() const { return number_; }
    Status getStatus() const { return status_; }
    const CXMediaPtr& getBindMedia() const { return media_; }
    bool holds(const std::string& name) const { return media_ && media_->getFileName() == name; }

    /// Another sound in the port is dropped first. False for a locked port.
    bool bind(const CXMediaPtr& media);
    bool unbind();

    bool play();
    bool stop();
    /// From 0 to 1; stays for the port's next sound until that brings its own.
    bool setGain(float gain);
    float getGain() const { return gain_; }
    bool setLoop(bool loops);
    bool getLoop() const { return loops_; }

    /// False when the port holds nothing or is locked already.
    bool lock();
    bool lockOnTime(int64_t milliseconds);
    void unlock();
    bool isLocked();

    /// Grows with every play: of two ports the one with the higher number began later. 0 before the first.
    uint64_t playTime() const { return playTime_; }

    void notifySoundDeviceEvent(gorvanBase::Sound::DeviceEvent event);

private:
    static constexpr int64_t kNever = -1;

    const int number_; // also the device's
    CXMediaPtr media_;
    Status status_ = Status::Unbound;
    float gain_ = 1;
    bool loops_ = false;
    bool isLocked_ = false;
    int64_t lockEnd_ = kNever;
    uint64_t playTime_ = 0;
};

/// The player's 15 ports in three groups.
class CXPortList {
public:
    static constexpr int kPortCount = 15;
    using Group = std::span<CXPort>;

    /// Null for a number that isn't from 1 to 15.
    CXPort* getPort(int number);
    Group all() { return ports_; }
    Group buffered() { return all().first(11); }
    Group streams() { return all().subspan(11, 2); }
    Group music() { return all().subspan(13, 2); }

    /// An empty port, or else the unlocked one whose sound began first; null when all are locked.
    static CXPort* findUnlocked(Group group);
    /// Of the ports that hold the file, the one that began first.
    static CXPort* findByFileName(Group group, const std::string& name);
    /// The music port that began last.
    CXPort& getPlayingBGMPort();
    CXPort& getOtherBGMPort();

    static void stop(Group group);
    /// Also of locked ports.
    static void unbind(Group group);

private:
    std::array<CXPort, kPortCount> ports_ = {CXPort(1),  CXPort(2),  CXPort(3),  CXPort(4),  CXPort(5),
                                             CXPort(6),  CXPort(7),  CXPort(8),  CXPort(9),  CXPort(10),
                                             CXPort(11), CXPort(12), CXPort(13), CXPort(14), CXPort(15)};
};

} // namespace gorvanApp::sound
