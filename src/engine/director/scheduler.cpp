#include "engine/director/scheduler.h"

#include "engine/base/immortal.h"
#include "engine/director/director.h"
#include "engine/scene/node.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

/// Times this close count as equal, so 0.3333333 s are 20 frames.
constexpr double kTolerance = 0.0001;

int framesIn(float seconds)
{
    constexpr double kLongest = 1e9;
    const double frames = std::ceil((static_cast<double>(seconds) - kTolerance) * 60);
    return static_cast<int>(std::clamp(frames, 1.0, kLongest));
}

} // namespace

Scheduler& Scheduler::get()
{
    static Scheduler& scheduler = immortal<Scheduler>();
    return scheduler;
}

Scheduler::Entry Scheduler::entryOf(Object& owner)
{
    owner.scheduled_ = true;
    Entry entry;
    entry.owner = &owner;
    entry.node = as<Node>(&owner);
    if (!entry.node) entry.keeper = Ref<Object>(&owner);
    entry.startFrame = Director::get().frame();
    return entry;
}

void Scheduler::startUpdate(Object& owner, int priority)
{
    Entry entry = entryOf(owner);
    entry.priority = priority;
    stopUpdate(&owner);
    updatesSorted_ &= updates_.empty() || updates_.back().priority <= priority;
    updates_.push_back(std::move(entry));
}

void Scheduler::stopUpdate(const Object* owner)
{
    for (Entry& entry : updates_) {
        if (entry.owner == owner) end(entry);
    }
}

void Scheduler::startTimer(Object& owner, const TimerRequest& request)
{
    Entry entry = entryOf(owner);
    entry.key = request.key;
    entry.call = request.call;
    entry.interval = framesIn(request.interval);
    entry.left = request.firstDelay < 0 ? entry.interval : framesIn(request.firstDelay);
    entry.callsLeft = request.calls;
    stopTimer(&owner, request.key);
    if (request.calls != 0) timers_.push_back(std::move(entry));
}

void Scheduler::stopTimer(const Object* owner, const void* key)
{
    for (Entry& entry : timers_) {
        if (entry.owner == owner && entry.key == key) end(entry);
    }
}

void Scheduler::stopTimers(const Object* owner)
{
    for (Entry& entry : timers_) {
        if (entry.owner == owner) end(entry);
    }
}

bool Scheduler::hasTimer(const Object* owner, const void* key) const
{
    return std::ranges::any_of(timers_,
                               [&](const Entry& entry) { return entry.owner == owner && entry.key == key; });
}

void Scheduler::endAll(const Object* owner)
{
    stopUpdate(owner);
    stopTimers(owner);
}

void Scheduler::end(Entry& entry)
{
    entry.owner = nullptr;
    entry.keeper = nullptr;
    anyEnded_ = true;
}

void Scheduler::clear()
{
    for (Entries* entries : {&updates_, &timers_}) {
        for (Entry& entry : *entries)
            end(entry);
    }
    forgetEnded();
}

void Scheduler::step()
{
    runUpdates();
    runTimers();
    forgetEnded();
}

void Scheduler::forgetEnded()
{
    if (!anyEnded_) return;
    std::erase_if(updates_, [](const Entry& entry) { return !entry.owner; });
    std::erase_if(timers_, [](const Entry& entry) { return !entry.owner; });
    anyEnded_ = false;
}

/// A node's entries wait while it's off the stage. New ones are first looked at in the frame after the first
/// in which they stood there, so that the first picture shows things as they were built.
bool Scheduler::isDue(Entry& entry)
{
    const uint64_t now = Director::get().frame();
    if (!entry.owner || entry.startFrame == now) return false;
    if (entry.node) {
        if (!entry.node->isOnStage()) return false;
        if (!entry.begun && entry.node->enteredFrame_ == now) return false;
    }
    entry.begun = true;
    return true;
}

// Both passes go by index, and up to the old end: what they call may start and end others.

void Scheduler::runUpdates()
{
    if (!updatesSorted_) {
        std::ranges::stable_sort(updates_, {}, &Entry::priority);
        updatesSorted_ = true;
    }
    const size_t count = updates_.size();
    for (size_t i = 0; i < count; ++i) {
        if (isDue(updates_[i])) updates_[i].owner->update(Director::kFrameSeconds);
    }
}

void Scheduler::runTimers()
{
    const size_t count = timers_.size();
    for (size_t i = 0; i < count; ++i) {
        Entry& entry = timers_[i];
        if (!isDue(entry)) continue;
        ++entry.since;
        if (--entry.left > 0) continue;

        Object& owner = *entry.owner;
        const Ref<Object> kept = entry.keeper; // also through its last call
        const Object::TimerCall call = entry.call;
        const float seconds = static_cast<float>(entry.since) * Director::kFrameSeconds;
        entry.since = 0;
        entry.left = entry.interval;
        if (entry.callsLeft != Object::kEndless && --entry.callsLeft == 0) end(entry);
        call(owner, seconds);
    }
}

} // namespace engine
