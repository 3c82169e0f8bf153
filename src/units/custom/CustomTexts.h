#pragma once

#include "game/core/config/LiteralReader.h"
#include "game/core/text/fill.h"
#include "units/custom/UnitCustomDataModel.h"

#include <string>

/// What the customisation says. The texts may change with the event; `otherwise` stands in for a missing one.
inline std::string customText(std::string_view key, std::string_view otherwise = {})
{
    return LiteralReader::create("custom_event").getString(key, otherwise);
}

inline std::string getCustomParameterName(kUnitCustomParameterType type)
{
    constexpr const char* kNames[] = {"ATK", "HP", "アビリティキャパ", "移動距離", "射程距離"};
    const bool hasName = type >= kCustomAttack && type <= kCustomRange;
    return customText(fill("custom_parameter_name%d", {int{type}}),
                      hasName ? kNames[type - kCustomAttack] : "パラメータ");
}
