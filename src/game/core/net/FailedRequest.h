#pragma once

#include "game/core/net/HttpConnector.h"

class RequestFront;

/// A request that came back with an error, in the hands of whoever decides what becomes of it.
///
/// All later requests wait as long as somebody keeps a copy: a dialog that asks the player, say. When the
/// last copy goes without a `retry`, the request is given up and the others go on, so nothing can stay
/// locked.
class FailedRequest {
public:
    FailedRequest(RequestFront& front, const HttpConnectorPtr& connector);

    const HttpConnector& connector() const;
    /// Sends it once more, with its automatic tries, as if it were new.
    void retry() const;

private:
    struct Keeper;
    std::shared_ptr<Keeper> keeper_;
};
