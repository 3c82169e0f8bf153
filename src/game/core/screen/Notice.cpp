#include "game/core/screen/Notice.h"

#include "framework/core/log/Log.h"

namespace {
Notice::Presenter presenter;
}

void Notice::setPresenter(Presenter shows)
{
    presenter = std::move(shows);
}

bool Notice::show(engine::Node* parent) const
{
    if (!presenter || !parent) {
        GX_independence_log(kLogError, "Notice", "nobody shows: %s", message.c_str());
        return false;
    }
    presenter(*this, parent);
    return true;
}
