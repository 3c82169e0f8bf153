#pragma once

#include <algorithm>
#include <vector>

namespace gorvanBase::util {

/// Who hears of an object's events: each once, in the order of registering. It only points to them. They may
/// come and go while they're told; who comes meanwhile hears the next event.
template <class Listener>
class Listeners {
public:
    void add(Listener* listener)
    {
        if (listener && std::ranges::find(list_, listener) == list_.end()) list_.push_back(listener);
    }
    void remove(Listener* listener)
    {
        std::ranges::replace(list_, listener, nullptr);
        if (walks_ == 0) std::erase(list_, nullptr);
    }

    /// Calls `tell` for each until one call gives false; then gives false, too.
    template <class F>
    bool all(F tell)
    {
        ++walks_;
        bool goesOn = true;
        for (size_t i = 0, count = list_.size(); goesOn && i < count; ++i) {
            if (list_[i]) goesOn = tell(*list_[i]);
        }
        if (--walks_ == 0) std::erase(list_, nullptr);
        return goesOn;
    }
    template <class F>
    void each(F tell)
    {
        all([&](Listener& listener) {
            tell(listener);
            return true;
        });
    }

private:
    std::vector<Listener*> list_;
    int walks_ = 0;
};

} // namespace gorvanBase::util
