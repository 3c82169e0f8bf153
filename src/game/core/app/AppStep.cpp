/*
 * Keeps the functions that AppStep objects register from their constructors, by moment, and calls
 * those of a moment when it is run.
 */
#include "game/core/app/AppStep.h"

#include "engine/base/immortal.h"

#include <map>
#include <vector>

namespace {

std::vector<std::function<void()>>& steps(AppMoment moment)
{
    // Made on the first call, so that static AppStep objects of other source files can register
    // before main, in whatever order they're constructed.
    static auto& all = engine::immortal<std::map<AppMoment, std::vector<std::function<void()>>>>();
    return all[moment];
}

} // namespace

AppStep::AppStep(AppMoment moment, std::function<void()> step)
{
    steps(moment).push_back(std::move(step));
}

void AppStep::runAll(AppMoment moment)
{
    for (const auto& step : steps(moment))
        step();
}
