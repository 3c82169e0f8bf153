#include "framework/core/time/GXTagTimer.h"

#include "framework/core/time/Clock.h"

#include <algorithm>

namespace gorvanBase::util {

namespace {

bool isTag(int tag)
{
    return tag >= 0 && tag < GXTagTimer::kTags;
}

} // namespace

GXTagTimer& GXTagTimer::globalInstance()
{
    static GXTagTimer instance;
    return instance;
}

void GXTagTimer::start(int tag)
{
    mark();
    active_.push_back(tag);
}

void GXTagTimer::stop()
{
    mark();
    if (!active_.empty()) active_.pop_back();
}

void GXTagTimer::stopAll()
{
    mark();
    active_.clear();
}

double GXTagTimer::getLog(int tag) const
{
    return isTag(tag) ? log_[period_][tag] : 0;
}

void GXTagTimer::setLog(int tag, double milliseconds)
{
    if (isTag(tag)) log_[period_][tag] = milliseconds;
}

void GXTagTimer::calcLog()
{
    for (int tag = 0; tag < kTags; ++tag) {
        double sum = 0;
        double most = 0;
        for (const auto& period : log_) {
            sum += period[tag];
            most = std::max(most, period[tag]);
        }
        average_[tag] = sum / kPeriods;
        if (period_ == kPeriods - 1) maximum_[tag] = most;
    }
}

double GXTagTimer::getLogAverage(int tag) const
{
    return isTag(tag) ? average_[tag] : 0;
}

double GXTagTimer::getLogMax(int tag) const
{
    return isTag(tag) ? maximum_[tag] : 0;
}

void GXTagTimer::cleanup()
{
    active_.clear();
    period_ = (period_ + 1) % kPeriods;
    log_[period_] = {};
}

void GXTagTimer::mark()
{
    const int64_t now = Clock::steadyMicroseconds();
    const int tag = getCurrentTag();
    setLog(tag, getLog(tag) + static_cast<double>(now - marked_) / 1000);
    marked_ = now;
}

} // namespace gorvanBase::util
