#include "game/core/loading/LoadingLock.h"

#include "engine/director/director.h"
#include "game/core/loading/HttpLoadingLayer.h"

#include <algorithm>
#include <map>

using namespace engine;

namespace {

/// Above all but the dialogs, which tell the player what went wrong.
constexpr int kZ = 99'999'990;

/// The layers of all locks, by number, because nothing else may travel from other threads. For the frame
/// thread.
std::map<uint64_t, Weak<Layer>> layers;
uint64_t lastLock = 0;

/// The last lock of a layer takes it away.
void unlock(uint64_t lock)
{
    const Weak<Layer> layer = layers[lock];
    layers.erase(lock);
    const auto isIt = [&](const auto& other) { return other.second.get() == layer.get(); };
    if (layer && std::ranges::none_of(layers, isIt)) layer->remove();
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

/// The layer of a screen that waits already. None once a popup has taken the touches from it, or the screen
/// has thrown its parts away.
Layer* layerOver(const gorvanBase::GXSceneBaseLayer* screen)
{
    for (const auto& [lock, layer] : layers)
        if (layer && layer->parent() == screen && layer->isTouchable()) return layer;
    return nullptr;
}

Layer* addLayer(gorvanBase::GXSceneBaseLayer* screen)
{
    const Ref<HttpLoadingLayer> layer = HttpLoadingLayer::create();
    screen->addChild(layer, kZ);
    visit(screen, [](Node* node) {
        if (Layer* touched = as<Layer>(node)) touched->dropTouches();
    });
    return layer;
}

} // namespace

LoadingLock lockForLoading(gorvanBase::GXSceneBaseLayer* screen)
{
    Layer* waiting = layerOver(screen);
    const uint64_t lock = ++lastLock;
    layers[lock] = waiting ? waiting : addLayer(screen);
    return std::make_shared<Lock>(lock);
}
