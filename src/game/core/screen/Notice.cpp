/*
 * Passes notices to one process-wide presenter, so that code below the dialogs needn't know them.
 */
#include "game/core/screen/Notice.h"

#include "engine/base/immortal.h"
#include "framework/core/log/Log.h"

namespace {

/// Made on first use, because it's set before `main`.
Notice::Presenter& presenter()
{
    static Notice::Presenter& shows = engine::immortal<Notice::Presenter>();
    return shows;
}

} // namespace

void Notice::setPresenter(Presenter shows)
{
    presenter() = std::move(shows);
}

bool Notice::show(engine::Node* parent) const
{
    // Calling an empty `std::function` would throw, so a notice that comes before any presenter is
    // logged instead.
    if (!presenter() || !parent) {
        GX_independence_log(kLogError, "Notice", "nobody shows: %s", message.c_str());
        return false;
    }
    presenter()(*this, parent);
    return true;
}
