#pragma once

#include "game/core/json/JSON.h"

#include <bitset>

/// The pieces of the variable abilities: each can be switched off in "resource_controller.json".
enum VariableFlag {
    kVariableFlagShowChangeButton = 0, ///< the way to the screen where they are changed
    kVariableFlagShowIcon = 1,         ///< their mark on units
    kVariableFlagShowSlot = 2,         ///< their look in the third slot
    kVariableFlagSystemSlot = 3,       ///< their rules in teams
    kVariableFlagShowItem = 4,         ///< their materials in the item box
    kVariableFlagShowFilter = 5,       ///< their filter in lists of units
};

/// All are on until a configuration says otherwise. What a later one leaves out stays as it was.
class VariableSystemFlag {
public:
    static bool getEnableFlag(VariableFlag flag) { return sEnableFlag[flag]; }
    static void loadJsonData(JSON::Value settings);

private:
    static inline std::bitset<6> sEnableFlag{0b111111};
};
