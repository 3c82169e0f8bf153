#pragma once

#include "framework/core/Result.h"

#include <cstdint>

namespace gorvanBase::Device::Location {

/// As the shell passes it.
struct tagLOCATION_INFO_T {
    double first = 0;
    double second = 0;
    int32_t third = 0;
};

enum class LocationEvent : uint32_t {
    Moved = 1,         ///< comes with the new and the last location
    StatusChanged = 2, ///< comes without locations, as does the next
    Unavailable = 0x80000001,
};

class LocationListener {
public:
    virtual ~LocationListener() = default;
    /// On a thread of the shell.
    virtual void locationEvent(LocationEvent event, const tagLOCATION_INFO_T* now,
                               const tagLOCATION_INFO_T* before) = 0;
};

/// Where the player is. Everything but `initialize` fails or does nothing while it isn't initialised.
class GeoLocationManager {
public:
    enum Status { kAllUsable = 1, kSomeUsable = 2 };

    /// A second call changes nothing.
    static GXResult initialize();
    /// Ends the updates.
    static void dispose();
    /// Isn't kept alive.
    static void setListener(LocationListener* listener);

    static bool isAvailable();
    /// One of Status, or a failure when there's no way to find out where the player is.
    static GXResult getStatus();
    static GXResult start();
    static GXResult stop();
    static GXResult pause();
    /// The shell can't go on after a pause; start again.
    static GXResult resume() { return GX_FAILED; }
};

} // namespace gorvanBase::Device::Location
