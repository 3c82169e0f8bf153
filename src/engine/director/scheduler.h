#pragma once

#include "engine/base/object.h"

#include <vector>

namespace engine {

class Node;

/// Runs the updates and timers that objects ask for with `Object::startUpdate`, `every` and `after`, once a
/// frame.
///
/// Time is counted in frames, so a timer of 1/3 s comes every 20 frames, however often.
class Scheduler {
public:
    static Scheduler& get();

    /// Updates by priority, then timers, each in order of start. What was started in this frame waits for the
    /// next one.
    void step();
    /// Ends everything, as at the end of the game.
    void clear();

private:
    friend class Object;

    struct TimerRequest {
        const void* key; // which function
        Object::TimerCall call;
        float interval;
        int calls;
        float firstDelay;
    };

    /// An update or a timer. One that has ended stays, without owner, until the pass is over.
    struct Entry {
        Object* owner = nullptr;
        Node* node = nullptr; // the owner, if it's a node
        Ref<Object> keeper;   // the owner, if it's none
        uint64_t startFrame = 0;
        bool begun = false; // its owner has been looked at on the stage

        int priority = 0; // of an update

        const void* key = nullptr; // the rest of a timer
        Object::TimerCall call = nullptr;
        int interval = 0;  // frames
        int left = 0;      // frames until the next call
        int since = 0;     // frames since the last one
        int callsLeft = 0; // or kEndless
    };
    using Entries = std::vector<Entry>;

    void startUpdate(Object& owner, int priority);
    void stopUpdate(const Object* owner);
    void startTimer(Object& owner, const TimerRequest& request);
    void stopTimer(const Object* owner, const void* key);
    void stopTimers(const Object* owner);
    bool hasTimer(const Object* owner, const void* key) const;
    void endAll(const Object* owner);

    static Entry entryOf(Object& owner);
    static bool isDue(Entry& entry);
    void end(Entry& entry);
    void runUpdates();
    void runTimers();
    void forgetEnded();

    Entries updates_;
    Entries timers_;
    bool updatesSorted_ = true;
    bool anyEnded_ = false;
};

} // namespace engine
