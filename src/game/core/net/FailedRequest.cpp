#include "game/core/net/FailedRequest.h"

#include "game/core/net/HttpConnectorTable.h"
#include "game/core/net/RequestFront.h"

struct FailedRequest::Keeper {
    RequestFront::Family& family;
    HttpConnectorPtr connector;
    bool sentAgain = false;

    ~Keeper()
    {
        if (!sentAgain) HttpConnectorTable::removeConnector(*connector);
    }
};

FailedRequest::FailedRequest(RequestFront& front, const HttpConnectorPtr& connector)
    : keeper_(std::make_shared<Keeper>(front.family_, connector))
{
}

const HttpConnector& FailedRequest::connector() const
{
    return *keeper_->connector;
}

void FailedRequest::retry() const
{
    // Given up meanwhile, or nobody left to hear the answer.
    if (keeper_->sentAgain || keeper_->family.empty()) return;
    if (!HttpConnectorTable::contains(*keeper_->connector)) return;
    keeper_->sentAgain = true;
    keeper_->connector->retryCount = 0;
    keeper_->family.back()->sendAgain(keeper_->connector);
}
