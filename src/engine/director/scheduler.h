#pragma once

#include "engine/base/object.h"

#include <vector>

namespace engine {

/// Runs the updates and timers that objects ask for (`Object::startUpdate`, `every`, `after`), once a frame.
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

    /// An update or a timer. Ended entries stay, without owner, until the pass is over.
    struct Entry {
        Object* owner;
        Ref<Object> keeper; // the owner, unless it's a node
        const void* key;    // which function; null for an update
        Object::TimerCall call;
        int priority;
        int interval; // frames
        int left;     // frames to the next call
        int calls;    // still to come, or kEndless
        int since;    // frames since the last call
        uint64_t started;
        bool begun;
    };

    void add(std::vector<Entry>& entries, Entry entry);
    void end(std::vector<Entry>& entries, const Object* owner, const void* key, bool all);
    void endAll(const Object* owner);
    bool has(const Object* owner, const void* key) const;
    bool isDue(Entry& entry) const;
    void runUpdates();
    void runTimers();

    std::vector<Entry> updates_;
    std::vector<Entry> timers_;
    std::vector<Entry> arriving_; // started during a pass
    bool inPass_ = false;
    bool hasEnded_ = false;
};

} // namespace engine
