#include "framework/sound/Device.h"

#include "engine/base/immortal.h"
#include "framework/sound/Device_Android.h"

#include <memory>

namespace gorvanBase::Sound {

namespace {
std::unique_ptr<Device_Android> g_device;
}

Device& Device::getDevice()
{
    if (g_device) return *g_device;
    static Device& silence = engine::immortal<Device>();
    return silence;
}

bool Device::initialize()
{
    if (g_device) return true;
    auto device = std::make_unique<Device_Android>();
    if (!device->start()) return false;
    g_device = std::move(device);
    return true;
}

bool Device::terminate()
{
    g_device = nullptr;
    return true;
}

} // namespace gorvanBase::Sound
