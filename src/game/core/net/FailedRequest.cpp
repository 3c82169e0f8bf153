#include "game/core/net/FailedRequest.h"

#include "game/core/net/HttpConnectorTable.h"
#include "game/core/net/RequestFront.h"

struct FailedRequest::Keeper {
    const RequestFront::Family& family;
    const RequestFront* asked; // may have gone
    std::type_index ofClass;
    HttpConnectorPtr connector;
    bool sentAgain = false;

    ~Keeper()
    {
        if (!sentAgain) HttpConnectorTable::removeConnector(*connector);
    }
};

FailedRequest::FailedRequest(RequestFront& front, const HttpConnectorPtr& connector)
    : keeper_(std::make_shared<Keeper>(front.family_, &front, typeid(front), connector))
{
}

const HttpConnector& FailedRequest::connector() const
{
    return *keeper_->connector;
}

void FailedRequest::retry() const
{
    RequestFront* front = RequestFront::listener(keeper_->family, keeper_->asked, keeper_->ofClass);
    // Nobody left to hear the answer, or given up meanwhile.
    if (keeper_->sentAgain || !front || !HttpConnectorTable::contains(*keeper_->connector)) return;
    keeper_->sentAgain = true;
    keeper_->connector->retryCount = 0;
    front->sendAgain(keeper_->connector);
}
