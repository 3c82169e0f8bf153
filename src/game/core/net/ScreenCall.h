#pragma once

#include "engine/base/object.h"

#include <concepts>
#include <functional>

class RequestFront;

/// Its call operator tells what it takes. So would that of a `Call`, which is none.
template <class F, class Call>
concept LambdaFor = std::is_member_function_pointer_v<decltype(&F::operator())> && !std::same_as<F, Call>;

/// What is to be called when the server has answered. By then a newer screen of the same class may have taken
/// the place of the one that asked, so the call names no screen, only what it shall do:
///
///     &PresentScene::showGifts                               // with the arguments, or without any
///     [id](PresentScene& screen, JSON::Value answer) { … }   // to carry a value along
///     {this, &RewardPopup::show}                             // a part of a screen; nothing once it's gone
template <class... Args>
class ScreenCall {
public:
    ScreenCall() = default;

    template <class Screen, class... Taken>
    ScreenCall(void (Screen::*member)(Taken...)) : ScreenCall(std::function<void(Screen&, Taken...)>(member))
    {
    }
    template <LambdaFor<ScreenCall> Lambda>
    ScreenCall(Lambda lambda) : ScreenCall(std::function(std::move(lambda)))
    {
    }
    template <class Screen, class... Taken>
    ScreenCall(std::function<void(Screen&, Taken...)> function) : takesArguments_(sizeof...(Taken) > 0)
    {
        call_ = [function = std::move(function)](RequestFront& front, Args... arguments) {
            pass(function, dynamic_cast<Screen&>(front), arguments...);
        };
    }
    template <std::derived_from<engine::Object> Part, class Base, class... Taken>
    ScreenCall(Part* part, void (Base::*member)(Taken...)) : takesArguments_(sizeof...(Taken) > 0)
    {
        call_ = [part = engine::Weak<Part>(part), member](RequestFront&, Args... arguments) {
            if (Part* alive = part) pass(member, *alive, arguments...);
        };
    }

    explicit operator bool() const { return call_ != nullptr; }
    bool takesArguments() const { return takesArguments_; }

    /// An empty one does nothing.
    void operator()(RequestFront& front, Args... arguments) const
    {
        if (call_) call_(front, arguments...);
    }

private:
    template <class Function, class Target>
    static void pass(const Function& function, Target& target, Args... arguments)
    {
        if constexpr (std::invocable<Function, Target&, Args...>)
            std::invoke(function, target, arguments...);
        else
            std::invoke(function, target);
    }

    std::function<void(RequestFront&, Args...)> call_;
    bool takesArguments_ = false;
};
