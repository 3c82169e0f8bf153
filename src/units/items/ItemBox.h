#pragma once

#include "units/items/GrowthItems.h"

#include <array>
#include <string>
#include <vector>

/// The player's items, as the tabs of the item box show them: shelf below shelf.
struct ItemBox {
    enum kTabType { kLimitBreak = 0, kAbilitySlot = 1, kAntiAreaSkill = 2 };

    static constexpr const char* kCampaignHeading = "tab_spcampaignitem.png";
    struct Shelf {
        std::string heading; ///< a picture
        std::vector<GrowthItem> items;
    };

    static ItemBox read(JSON::Value answer);

    std::array<std::vector<Shelf>, 3> tabs;

private:
    void addStones(JSON::Value stones);
    void addAbilitySlotItems(JSON::Value answer);
    void addAmulets(JSON::Value amulets);
};
