#pragma once

/// The pieces of the variable abilities: each can be switched off in the game's resource configuration.
enum VariableFlag {
    kVariableFlagShowChangeButton = 0, ///< the way to the screen where they are changed
    kVariableFlagShowIcon = 1,         ///< their mark on units
    kVariableFlagShowSlot = 2,         ///< their look in the third slot
    kVariableFlagSystemSlot = 3,       ///< their rules in teams
    kVariableFlagShowItem = 4,         ///< their materials in the item box
    kVariableFlagShowFilter = 5,       ///< their filter in lists of units
};

struct VariableSystemFlag {
    /// On unless the configuration says otherwise. It follows the configuration, which a download may
    /// replace.
    static bool getEnableFlag(VariableFlag flag);
};
