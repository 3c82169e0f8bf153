/*
 * Queues what the host reports and hands it out once a frame. Touches are grouped as they are
 * queued, so that deliver() can pass each run of one phase to the router as a set; text goes to
 * the receiver that has the cursor, and the back key to the layers.
 */
#include "engine/input/input.h"

#include "engine/director/director.h"
#include "engine/input/back_key.h"
#include "engine/input/touch_router.h"

namespace engine {

Input& Input::get()
{
    static Input input;
    return input;
}

void Input::add(Kind kind, std::string text)
{
    events_.push_back({.kind = kind, .text = std::move(text)});
}

/// Fingers that do the same in one frame belong together, and several moves of a finger are one. So an event
/// may step before others, but never before one of its own finger, nor a landing before a lifting.
void Input::add(TouchPhase phase, FingerEvent finger)
{
    // Walks back from the newest event to find others of the same phase; without any, the event
    // goes to the end. If finger 1 moved and then finger 2 began, a move of finger 3 passes the
    // landing and is inserted at 1, beside the first move.
    size_t place = events_.size();
    for (size_t i = events_.size(); i > 0; --i) {
        Event& before = events_[i - 1];
        // Touches don't pass a key or text, so their order against it is kept.
        if (before.kind != Kind::Touch) break;
        if (before.finger.finger == finger.finger) {
            if (before.phase != phase || phase != TouchPhase::Moved) break;
            before.finger.at = finger.at;
            return;
        }
        if (before.phase == phase) {
            if (place == events_.size()) place = i;
        } else if (phase != TouchPhase::Moved && before.phase != TouchPhase::Moved) {
            break;
        }
    }
    events_.insert(events_.begin() + static_cast<ptrdiff_t>(place), {Kind::Touch, phase, finger});
}

void Input::deliver()
{
    TouchRouter::get().deliverCancels();
    std::swap(events_, delivering_); // what the game itself adds meanwhile waits for the next frame
    for (size_t i = 0; i < delivering_.size();) {
        const Event& event = delivering_[i];
        if (event.kind == Kind::Touch) {
            i = deliverTouches(i);
            continue;
        }
        ++i;
        // Asked for each event, as the one before may have begun the change. Touches go to the
        // router even then, because it must still forget the fingers that lift.
        if (Director::get().isChangingScene()) continue;
        if (event.kind == Kind::BackKey)
            pressBackKey();
        else
            deliverText(event);
    }
    delivering_.clear();
}

// Returns the index after the run of touches that it has delivered.
size_t Input::deliverTouches(size_t first)
{
    const TouchPhase phase = delivering_[first].phase;
    size_t end = first;
    set_.clear();
    while (end < delivering_.size() && delivering_[end].kind == Kind::Touch &&
           delivering_[end].phase == phase) {
        set_.push_back(delivering_[end++].finger);
    }
    if (phase == TouchPhase::Began) {
        // Done before the router hears of the landing, so that a text box which begins editing on
        // this touch isn't ended by it.
        for (const FingerEvent& finger : set_) {
            TextReceiver* receiver = TextInput::get().receiver();
            if (receiver && !receiver->field().place.contains(finger.at)) TextInput::get().end(*receiver);
        }
    }
    TouchRouter::get().deliver(phase, set_);
    return end;
}

void Input::deliverText(const Event& event)
{
    TextInput& input = TextInput::get();
    TextReceiver* receiver = input.receiver();
    if (!receiver) return;
    switch (event.kind) {
    case Kind::Text: receiver->typed(event.text); break;
    case Kind::Composition: receiver->composed(event.text); break;
    case Kind::EditKey: receiver->pressed(event.key); break;
    // Only the return key gets here, since deliver() handles touches and the back key itself.
    default: input.end(*receiver); break;
    }
}

void Input::cancelTouches()
{
    // Queued touches go first, or they would reach the router next frame for fingers that it has
    // forgotten.
    std::erase_if(events_, [](const Event& event) { return event.kind == Kind::Touch; });
    TouchRouter::get().cancelAll();
}

} // namespace engine
