/*
 * Looks up a piece's switch in the resource configuration, where a missing entry counts as on.
 */
#include "units/sprite/VariableSystemFlag.h"

#include "game/core/config/ResourceController.h"

bool VariableSystemFlag::getEnableFlag(VariableFlag flag)
{
    // In the order of the enum's numbers.
    constexpr const char* kKeys[] = {"show_change_button", "show_icon", "show_slot",
                                     "system_slot",        "show_item", "show_filter"};
    const JSON::Value setting = ResourceController::getInstance()->getVariableSystem().getValue(kKeys[flag]);
    return !setting || JSON::getBool(setting);
}
