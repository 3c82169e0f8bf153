/*
 * Makes the cipher keys from the deployment's texts and shares them by counted pointers. The
 * resource and database keys are made once and stay. The network key can change with each session,
 * so a mutex guards its pointer, and null makes the next getNetworkKey build the sessionless one.
 */
#include "game/core/settings/GorvanKeyKemo.h"

#include "engine/base/immortal.h"
#include "game/core/settings/Deployment.h"

#include <mutex>

using gorvanBase::Data::GX159::GorvanKey;

namespace {

GorvanKeyKemo::Key make(std::string_view text)
{
    return std::make_shared<const GorvanKey>(text);
}

std::mutex networkMutex;
/// Null: the one without a session. The worker may still ask while the process ends.
GorvanKeyKemo::Key& networkKey = engine::immortal<GorvanKeyKemo::Key>();

} // namespace

GorvanKeyKemo::Key GorvanKeyKemo::getResourceKey()
{
    static const Key key = make(Deployment::get().keys.resource);
    return key;
}

GorvanKeyKemo::Key GorvanKeyKemo::getDatabaseKey()
{
    static const Key key = make(Deployment::get().keys.database);
    return key;
}

GorvanKeyKemo::Key GorvanKeyKemo::getNetworkKey()
{
    std::lock_guard lock(networkMutex);
    if (!networkKey) networkKey = make(Deployment::get().keys.network);
    return networkKey;
}

bool GorvanKeyKemo::setNetworkKey(std::string_view text)
{
    // Made before the lock is taken, so that other threads don't wait for it.
    Key key = make(text);
    std::lock_guard lock(networkMutex);
    // Replaces the old key even when the new one turns out unusable.
    networkKey = key;
    return key->isUsable();
}

void GorvanKeyKemo::clearNetworkKey()
{
    std::lock_guard lock(networkMutex);
    networkKey = nullptr;
}
