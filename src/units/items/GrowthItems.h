#pragma once

#include "game/core/json/JSON.h"

#include <cstdint>
#include <string>

// The items with which units grow, as the server tells of them.

struct ItemInfoBase {
    std::string name;
    bool exchangeable = false; ///< other items can be given for it
    int32_t quantity = 0;      ///< that the player has
};

/// A stone for limit breaks or ability slots.
struct LimitBreakerInfo : ItemInfoBase {
    static LimitBreakerInfo create(JSON::Value json);

    int32_t limitBreakerId = 0;
    std::string description;
    bool record = false;
    int32_t rank = 0;
    bool spCampaign = false; ///< it's given away for a while
};

/// An amulet for break skills.
struct AntiAreaSkillItemInfo : ItemInfoBase {
    static AntiAreaSkillItemInfo create(JSON::Value json);

    int32_t growItemId = 0;
    std::string element;
    int32_t rarity = 0;
};

/// What the next step of a slot asks for.
struct SlotMaterialInfo {
    int32_t materialId = 0; ///< colour × 10 + rarity
    std::string name;
    std::string filter;
    int32_t currentQuantity = 0; ///< that the player has
    int32_t needQuantity = 0;

    int32_t getMaterialColor() const { return materialId / 10; }
    int32_t getMaterialRarity() const { return materialId % 10; }

protected:
    void read(JSON::Value json);
};

/// A book, which opens an assist slot.
struct AASMaterialInfo : SlotMaterialInfo {
    static AASMaterialInfo create(JSON::Value json);
};

/// A potion, which makes a slot variable.
struct VariableMaterialInfo : SlotMaterialInfo {
    static VariableMaterialInfo create(JSON::Value json);
};

/// Any of them, as the item box and the popups show it.
struct GrowthItem {
    static constexpr int32_t kMostShown = 9999;

    GrowthItem(const LimitBreakerInfo& stone);
    GrowthItem(const AntiAreaSkillItemInfo& amulet);
    GrowthItem(const AASMaterialInfo& book);
    GrowthItem(const VariableMaterialInfo& potion);

    std::string name;
    std::string picture;       ///< empty for an id that stands for none
    int32_t quantity = 0;      ///< that the player has
    int32_t shownQuantity = 0; ///< in its popup
    /// Where the server tells how to get it; empty when it doesn't.
    std::string detailPath;
    bool isFromCampaign = false;

    /// What it's called in an exchange. Without an id it can't be had there.
    struct Exchange {
        std::string contentType;
        int32_t contentId = 0;
    } exchange;
};

/// Something that a step of growth uses up.
struct GrowthMaterial {
    GrowthItem item;
    int32_t needed = 0;

    bool isEnough() const { return item.quantity >= needed; }
};

/// A quest in which an item drops.
struct RewardQuestInfo {
    static constexpr int32_t kSpecialChapter = 100;

    static RewardQuestInfo create(JSON::Value json);

    int32_t questId = 0;
    std::string questTitle;
    int32_t chapterId = 0;
};
