#pragma once

#include "engine/base/callback.h"

#include <string>
#include <string_view>
#include <vector>

namespace engine {

/// Named events for those who don't know each other: one posts, any number listen.
class Notices {
public:
    static Notices& get();

    /// Calls `heard` at each notice of that name, until `listener` dies or stops listening. A listener has
    /// one function a name; the last one counts.
    void listen(Object* listener, std::string_view name, Callback heard);
    void stop(Object* listener, std::string_view name);

    /// Calls the listeners at once, in the order in which they began. Who stops listening meanwhile isn't
    /// called any more; who begins meanwhile hears the next one.
    void post(std::string_view name, Object* sender = nullptr, void* data = nullptr);

private:
    struct Entry {
        Weak<Object> listener;
        std::string name;
        Callback heard;
    };

    void forgetEnded();

    std::vector<Entry> entries_; // one whose callback is empty has ended
    int posting_ = 0;
};

} // namespace engine
