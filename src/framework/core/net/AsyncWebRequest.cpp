#include "framework/core/net/AsyncWebRequest.h"

#include <utility>

namespace gorvanBase::Net {

namespace {

class AsyncWebRequestWorker : public Threading::ArtilleryDelegate {
public:
    AsyncWebRequestWorker(WebRequestListener& receiver, std::unique_ptr<WebRequest> request)
        : receiver_(receiver), request_(std::move(request))
    {
    }

    void awakeFromArtillery() override { request_->beginGetResponse(receiver_); }
    void cancelFromArtillery() override
    {
        receiver_.recieveWebRequestEvent(WebRequestEvent::Failed, *request_, {});
    }

private:
    WebRequestListener& receiver_;
    std::unique_ptr<WebRequest> request_;
};

} // namespace

void AsyncWebRequestDelegate::bindToWorker(std::unique_ptr<WebRequest> request,
                                           Threading::Artillery::tagMETHOD place)
{
    auto job = std::make_unique<AsyncWebRequestWorker>(*this, std::move(request));
    Threading::Artillery::get().schedule(std::move(job), place);
}

} // namespace gorvanBase::Net
