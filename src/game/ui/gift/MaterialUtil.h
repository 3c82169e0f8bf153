#pragma once

#include "game/core/text/fill.h"

/// The materials with which units grow.
namespace MaterialUtil {

inline std::string mGetLimitItemIconName(int id)
{
    return id > 0 ? fill("item_limitbreak_%02d.png", {id}) : "unit_limitbreak_unknown.jpg";
}

} // namespace MaterialUtil
