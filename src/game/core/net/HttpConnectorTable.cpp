#include "game/core/net/HttpConnectorTable.h"

#include "engine/base/immortal.h"
#include "framework/core/threading/Artillery.h"
#include "game/core/app/AppStep.h"

#include <algorithm>
#include <map>
#include <mutex>
#include <ranges>

namespace {

std::mutex mutex;
int64_t lastId = 0;
/// The worker may still ask while the process ends.
std::map<int64_t, HttpConnectorPtr>& connectors = engine::immortal<std::map<int64_t, HttpConnectorPtr>>();

/// Whether the server has perhaps done something for it. A GET that pays brings a key.
bool mayHaveChanged(const HttpConnectorPtr& request)
{
    return request->method != HttpConnector::Method::kGet ||
           request->url.find("request_key=") != std::string::npos;
}

} // namespace

int64_t HttpConnectorTable::insertConnector(const HttpConnectorPtr& connector)
{
    std::lock_guard lock(mutex);
    connector->id_ = ++lastId;
    connectors[lastId] = connector;
    return lastId;
}

HttpConnectorPtr HttpConnectorTable::findConnector(int64_t id)
{
    std::lock_guard lock(mutex);
    auto found = connectors.find(id);
    return found == connectors.end() ? nullptr : found->second;
}

void HttpConnectorTable::removeConnector(HttpConnector& connector)
{
    connector.pause_ = nullptr;
    std::lock_guard lock(mutex);
    connectors.erase(connector.id_);
}

bool HttpConnectorTable::contains(const HttpConnector& connector)
{
    return findConnector(connector.id_) != nullptr;
}

void HttpConnectorTable::clearConnectorAll()
{
    std::map<int64_t, HttpConnectorPtr> given;
    {
        std::lock_guard lock(mutex);
        given.swap(connectors);
    }
    // Before the pauses of failed requests end, or the worker would begin one of those that go.
    gorvanBase::Threading::Artillery::get().cancelAll();
    if (std::ranges::any_of(std::views::values(given), &mayHaveChanged)) AppStep::runAll(AppMoment::Unheard);
}

size_t HttpConnectorTable::count()
{
    std::lock_guard lock(mutex);
    return connectors.size();
}
