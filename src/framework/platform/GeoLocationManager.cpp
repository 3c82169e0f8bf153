#include "framework/platform/GeoLocationManager.h"

#include "framework/core/java/ShellCall.h"

#include <optional>
#include <utility>

namespace gorvanBase::Device::Location {

namespace {

constexpr char kClass[] = "GXGeoLocationHeloper";

struct Manager {
    LocationListener* listener = nullptr;
    tagLOCATION_INFO_T last;
    bool started = false;
};
std::optional<Manager> m_pSelf;

bool ask(const char* method)
{
    return m_pSelf && askShell<bool>(kClass, method, "()Z").value_or(false);
}

GXResult order(const char* method)
{
    return ask(method) ? GX_OK : GX_FAILED;
}

void tell(LocationEvent event)
{
    if (m_pSelf && m_pSelf->listener) m_pSelf->listener->locationEvent(event, nullptr, nullptr);
}

} // namespace

GXResult GeoLocationManager::initialize()
{
    if (m_pSelf) return GX_OK;
    m_pSelf.emplace();
    return order("initialize");
}

void GeoLocationManager::dispose()
{
    if (m_pSelf && m_pSelf->started) stop();
    m_pSelf.reset();
}

void GeoLocationManager::setListener(LocationListener* listener)
{
    if (m_pSelf) m_pSelf->listener = listener;
}

bool GeoLocationManager::isAvailable()
{
    return ask("isAvailable");
}

GXResult GeoLocationManager::getStatus()
{
    if (!isAvailable()) return GX_FAILED;
    return ask("isGpsUsable") && ask("isNetUsable") ? kAllUsable : kSomeUsable;
}

GXResult GeoLocationManager::start()
{
    stop();
    const GXResult result = order("start");
    if (m_pSelf) m_pSelf->started = !GX_isFailure(result);
    return result;
}

GXResult GeoLocationManager::stop()
{
    if (m_pSelf) m_pSelf->started = false;
    return order("stop");
}

GXResult GeoLocationManager::pause()
{
    return order("pause");
}

} // namespace gorvanBase::Device::Location

extern "C" {

using namespace gorvanBase::Device::Location;

JNIEXPORT void JNICALL Java_jp_co_corvex_gorvan_lib_GXGeoLocationHeloper_lockationChangedKallBacqk(
    JNIEnv*, jclass, jdouble first, jdouble second, jint third)
{
    if (!m_pSelf) return;
    const tagLOCATION_INFO_T now{first, second, third};
    const tagLOCATION_INFO_T before = std::exchange(m_pSelf->last, now);
    if (m_pSelf->listener) m_pSelf->listener->locationEvent(LocationEvent::Moved, &now, &before);
}

JNIEXPORT void JNICALL Java_jp_co_corvex_gorvan_lib_GXGeoLocationHeloper_providerDisabledKallBacqk(JNIEnv*,
                                                                                                   jclass)
{
    if (!GeoLocationManager::isAvailable()) tell(LocationEvent::Unavailable);
}

JNIEXPORT void JNICALL Java_jp_co_corvex_gorvan_lib_GXGeoLocationHeloper_providerEnabledKallBacqk(JNIEnv*,
                                                                                                  jclass)
{
    if (GeoLocationManager::isAvailable()) tell(LocationEvent::StatusChanged);
}

JNIEXPORT void JNICALL Java_jp_co_corvex_gorvan_lib_GXGeoLocationHeloper_statusChangedKallBacqk(JNIEnv*,
                                                                                                jclass)
{
    tell(LocationEvent::StatusChanged);
}

} // extern "C"
