#pragma once

#include "game/core/screen/GXScene.h"

#include <string_view>
#include <typeinfo>

/// The screens of the whole game, by the names of their classes. Each folder registers its own, beside the
/// screen's code:
///
///     static const RegisteredScreen<PresentScene> registered("PresentScene");
///
/// and opens those of other folders here:
///
///     ScreenRegister::open("ShopScene", ScreenChange::Push);
enum class ScreenChange {
    Replace, ///< takes the place of the top screen
    Push,    ///< covers it
    Top,     ///< takes the place of all screens
};

class ScreenRegister {
public:
    using Maker = engine::Ref<gorvanBase::GXSceneBaseScene> (*)();

    static void add(std::string_view name, const std::type_info& type, Maker maker);
    static bool has(std::string_view name);
    /// Empty for one that isn't registered.
    static std::string_view nameOf(const gorvanBase::GXSceneBaseLayer& screen);
    /// The name of the screen that the player sees. While a screen is being built, that is the one which the
    /// player comes from.
    static std::string_view runningName();

    /// Leaves the top screen and opens another. When there is no such screen the old one stays, and the
    /// result is false.
    static bool open(std::string_view name, ScreenChange change = ScreenChange::Replace);
};

template <class T>
struct RegisteredScreen {
    explicit RegisteredScreen(std::string_view name)
    {
        ScreenRegister::add(name, typeid(T), &gorvanBase::GXSceneBaseScene::of<T>);
    }
};
