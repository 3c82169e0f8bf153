#include "engine/base/object.h"

#include "engine/director/scheduler.h"

namespace engine {

namespace {

uint64_t lastId = 0;

// Parked objects form a chain through `nextParked_`, so that parking never allocates.
Object* firstParked = nullptr;
Object* lastParked = nullptr;

} // namespace

Object::Object() : id_(++lastId) {}

Object::~Object()
{
    dying_ = true;
    if (scheduled_) Scheduler::get().endAll(this);
    if (life_) *life_ = nullptr;
}

void Object::park()
{
    if (parked_ || dying_) return;
    parked_ = true;
    (lastParked ? lastParked->nextParked_ : firstParked) = this;
    lastParked = this;
}

void Object::destroyParked()
{
    // The last one's parts may be parked while it dies: they come next.
    while (firstParked) {
        Object* object = firstParked;
        firstParked = std::exchange(object->nextParked_, nullptr);
        if (!firstParked) lastParked = nullptr;
        object->parked_ = false;
        if (object->refs_ > 0) continue; // somebody took it back
        object->dying_ = true;
        delete object; // the one place where an object ends
    }
}

const std::shared_ptr<Object*>& Object::life()
{
    if (!life_) life_ = std::make_shared<Object*>(this);
    return life_;
}

void Object::startUpdate(int priority)
{
    Scheduler::get().startUpdate(*this, priority);
}

void Object::stopUpdate()
{
    if (scheduled_) Scheduler::get().stopUpdate(this);
}

void Object::startTimer(const void* key, TimerCall call, float interval, int calls, float firstDelay)
{
    Scheduler::get().startTimer(*this, {key, call, interval, calls, firstDelay});
}

void Object::stopTimer(const void* key)
{
    if (scheduled_) Scheduler::get().stopTimer(this, key);
}

bool Object::hasTimer(const void* key) const
{
    return scheduled_ && Scheduler::get().hasTimer(this, key);
}

void Object::stopTimers()
{
    if (scheduled_) Scheduler::get().stopTimers(this);
}

} // namespace engine
