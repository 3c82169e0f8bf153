#pragma once

#include "framework/core/crypto/GorvanKey.h"

#include <memory>
#include <string_view>

/// The three keys of the game. Each is made on first use from the installation's settings.
///
/// Any thread may ask. Who gets a key holds it: a request that is being deciphered keeps the old network key
/// alive while a login sets the next.
class GorvanKeyKemo {
public:
    using Key = std::shared_ptr<const gorvanBase::Data::GX159::GorvanKey>;

    static Key getResourceKey();
    static Key getDatabaseKey();
    static Key getNetworkKey();

    /// The key that the server gives with a session. False when no cipher takes it: then nothing can be sent
    /// until the next one.
    static bool setNetworkKey(std::string_view key);
    /// Back to the key for requests without a session.
    static void clearNetworkKey();
};
