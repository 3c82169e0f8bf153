#pragma once

#include "framework/core/net/WebRequest.h"
#include "framework/core/threading/Artillery.h"

#include <memory>

namespace gorvanBase::Net {

/// Gets the answers of requests that run on the worker, one after another. It must outlive them.
class AsyncWebRequestDelegate : public WebRequestListener {
public:
    /// Queues the request; all events arrive on the worker's thread. A request that is cancelled before its
    /// turn fails, on the thread that cancels it.
    void bindToWorker(std::unique_ptr<WebRequest> request,
                      Threading::Artillery::tagMETHOD place = Threading::Artillery::kBack);
};

} // namespace gorvanBase::Net
