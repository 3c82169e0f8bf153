#pragma once

namespace Zyn {

/// What a button of the battle's menus asks for. `Menus::mMenuCallback` does it.
enum class MenuButton {
    // After a defeat.
    AskToContinue,
    Continue,
    GoToShop,
    ShowRegulation,
    AskToAcceptDefeat,
    BackToLoseMenu,
    // After a defeat in a festival.
    Escape,
    Retry,
    // The pause menu.
    AskToGiveUp,
    GiveUp,
    AskToCallDealer,
    CallDealer,
    ShowIcons,
    ShowOptions,
    Close,
    // The options.
    Slower,
    Faster,
    FewerEffects,
    MoreEffects,
    ShowElements,
    HideElements,
    // Beside a command skill that stands by.
    CancelSkill,
    ShowStatus,
    // Healing a unit.
    AskToUseLifePoint,
    AskToHealForGauge,
    Heal,
    DontHeal,
};

} // namespace Zyn
