/*
 * Keeps one list of listeners by name and calls the matching ones on the poster's own stack.
 * Stopping only empties an entry, and the outermost post clears such entries away once its loop is
 * done.
 */
#include "engine/base/notices.h"

#include "engine/base/immortal.h"

namespace engine {

Notices& Notices::get()
{
    static Notices& notices = immortal<Notices>();
    return notices;
}

void Notices::listen(Object* listener, std::string_view name, Callback heard)
{
    stop(listener, name);
    if (listener && heard) entries_.push_back({listener, std::string(name), std::move(heard)});
}

void Notices::stop(Object* listener, std::string_view name)
{
    for (Entry& entry : entries_) {
        if (entry.listener == listener && entry.name == name) entry.heard = nullptr;
    }
    forgetEnded();
}

void Notices::post(std::string_view name, Object* sender, void* data)
{
    ++posting_;
    const size_t count = entries_.size(); // who begins meanwhile stands behind
    for (size_t i = 0; i < count; ++i) {
        if (entries_[i].name != name || !entries_[i].listener) continue;
        // Copied, because the function may start listening itself, and the grown list would move
        // the entry.
        const Callback heard = entries_[i].heard;
        heard(sender, data);
    }
    --posting_;
    forgetEnded();
}

void Notices::forgetEnded()
{
    // A count, not a flag: a post made inside another must not erase under the outer loop.
    if (posting_ > 0) return; // somebody walks over them
    std::erase_if(entries_, [](const Entry& entry) { return !entry.heard || !entry.listener; });
}

} // namespace engine
