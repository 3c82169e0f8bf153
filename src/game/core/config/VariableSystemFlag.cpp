#include "game/core/config/VariableSystemFlag.h"

void VariableSystemFlag::loadJsonData(JSON::Value settings)
{
    constexpr const char* kKeys[] = {"show_change_button", "show_icon", "show_slot",
                                     "system_slot",        "show_item", "show_filter"};
    for (size_t flag = 0; flag < std::size(kKeys); ++flag)
        if (const JSON::Value setting = settings.getValue(kKeys[flag]))
            sEnableFlag[flag] = JSON::getBool(setting);
}
