#pragma once

#include "engine/base/object.h"

#include <functional>
#include <memory>

namespace engine {

class Callback;

/// What a callback can be made from.
template <class F>
concept BecomesCallback = !std::same_as<F, Callback> && !std::same_as<F, std::nullptr_t>;

/// What a button, an action or a notice calls. Made with `bind`, or from a function that stands alone. An
/// empty one does nothing. Copies are cheap and call the same function.
///
/// The function takes nothing, the sender, or the sender and a data pointer; the sender comes as the type
/// that the function names, or as null when it's something else.
class Callback {
public:
    Callback() = default;
    Callback(std::nullptr_t) {}
    template <BecomesCallback F>
    Callback(F function)
        : call_(std::make_shared<Function>(
              [function = std::move(function)](Object* sender, void* data) mutable {
                  pass(function, sender, data);
              }))
    {
    }

    explicit operator bool() const { return call_ != nullptr; }
    void operator()(Object* sender = nullptr, void* data = nullptr) const
    {
        // Held while it runs, because the function may replace the callback that it was called from.
        if (std::shared_ptr<Function> call = call_) (*call)(sender, data);
    }

    /// Calls any function with as much of sender and data as it wants to hear.
    template <class F>
    static void pass(F& function, Object* sender, void* data)
    {
        if constexpr (std::is_invocable_v<F&>)
            function();
        else if constexpr (std::is_invocable_v<F&, AnySender>)
            function(AnySender{sender});
        else
            function(AnySender{sender}, AnyData{data});
    }

private:
    using Function = std::function<void(Object*, void*)>;

    struct AnySender {
        Object* sender;
        template <class T>
        operator T*() const
        {
            return as<T>(sender);
        }
    };
    struct AnyData {
        void* data;
        template <class T>
        operator T*() const
        {
            return static_cast<T*>(data);
        }
    };

    std::shared_ptr<Function> call_;
};

/// A callback to a member function, or to any function that needs `target` alive:
///
///     button->onTap(bind(this, &Gate::bought));   // void bought(), or void bought(MenuItem* sender)
///     label->run(call(bind(this, [this] { ++steps_; })));
///
/// It doesn't keep its target alive. When the target has died, the call does nothing.
template <std::derived_from<Object> T, class F>
Callback bind(T* target, F function)
{
    if constexpr (std::is_member_function_pointer_v<F>) {
        return [ target = Weak<T>(target), function ]<class... Args>
        requires std::is_invocable_v<F, T*, Args...>(Args... args)
        {
            if (T* alive = target) (alive->*function)(args...);
        };
    } else {
        return [ target = Weak<T>(target), function ]<class... Args>
        requires std::is_invocable_v<F&, Args...>(Args... args)
        mutable
        {
            if (target) function(args...);
        };
    }
}

} // namespace engine
