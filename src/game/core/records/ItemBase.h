#pragma once

#include <cstdint>
#include <string>

/// Names a thing that a quest can give.
struct ItemBase {
    int32_t contentId = 0;
    std::string contentType; ///< "Card" for a unit
    int32_t rarity = 0;
    int32_t number = 0;
    std::string mainElement;
};
