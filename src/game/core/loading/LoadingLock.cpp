#include "game/core/loading/LoadingLock.h"

#include "engine/director/director.h"
#include "game/core/loading/HttpLoadingLayer.h"

#include <map>

using namespace engine;

namespace {

/// Above all but the dialogs, which tell the player what went wrong.
constexpr int kZ = 99'999'990;

/// The layers of all locks, by number, because nothing else may travel from other threads. For the frame
/// thread.
std::map<uint64_t, Weak<Layer>> layers;
uint64_t lastLock = 0;

void unlock(uint64_t lock)
{
    if (Layer* layer = layers[lock]) layer->remove();
    layers.erase(lock);
}

struct Lock {
    explicit Lock(uint64_t lock) : number(lock) {}
    Lock(const Lock&) = delete;
    Lock& operator=(const Lock&) = delete;
    ~Lock()
    {
        Director::get().post([lock = number] { unlock(lock); });
    }

    const uint64_t number;
};

} // namespace

LoadingLock lockForLoading(gorvanBase::GXSceneBaseLayer* screen)
{
    Ref<HttpLoadingLayer> layer = HttpLoadingLayer::create();
    screen->addChild(layer, kZ);
    visit(screen, [](Node* node) {
        if (Layer* touched = as<Layer>(node)) touched->dropTouches();
    });

    const uint64_t lock = ++lastLock;
    layers[lock] = layer;
    return std::make_shared<Lock>(lock);
}

bool holdsAll(const LoadingLock& lock)
{
    if (!lock) return false;
    const Layer* layer = layers[static_cast<const Lock*>(lock.get())->number];
    return layer && layer->parent() && layer->isTouchable();
}
