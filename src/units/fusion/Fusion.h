#pragma once

#include "game/core/records/UserCardInfo.h"

#include <cstdint>
#include <string>
#include <vector>

/// A fusion as the player puts it together: the base takes the materials in, and grows by them.
struct Fusion {
    static constexpr size_t kMostMaterials = 10;

    UserCardInfo base;                   ///< its `userCardId` is 0 while there's none
    std::vector<UserCardInfo> materials; ///< by rising ids; `increaseExp` is what each gives to this base
    int32_t unitCost = 0;                ///< gold for each material
    int32_t money = 0;                   ///< the player's

    int64_t unitTotalCost() const { return int64_t{unitCost} * static_cast<int64_t>(materials.size()); }
    bool validateExecute() const { return !materials.empty() && money >= unitTotalCost(); }
    /// Whether the base's command is at its last level, or there is none.
    bool isSkillComplete() const;
    /// Whether the base would be any better for it. Promotions raise only units of their own rarity and
    /// element.
    bool gainsFrom(const UserCardInfo& material) const;

    /// What will come of it. The server keeps to the same tables of levels.
    struct Forecast {
        int32_t exp = 0; ///< up to the last level
        int32_t levels = 0;
        int32_t commandSkillLevels = 0;
    };
    Forecast forecast() const;
};

/// The table of how much experience each level of a unit takes, or of its skill.
class CardLevels {
public:
    /// Without its file the table is empty.
    explicit CardLevels(const std::string& file);

    /// How many levels above `startLevel` a unit of this rarity has with so much experience.
    int32_t calcIncreaseLevel(const UserCardInfo& unit, int32_t startLevel, int64_t exp) const;
    /// The last point of a level counts to the next one here; 0 beyond the table.
    int32_t getLevelFromExperience(const UserCardInfo& unit, int64_t exp) const;
    /// How much experience the level takes from its beginning to its end.
    int64_t roundNotExceedGetMaxExp(const UserCardInfo& unit, int32_t level) const;
    /// As much of the gain as the unit can take until it's at its last level.
    int64_t roundNotExceedMaxExp(const UserCardInfo& unit, int64_t gain) const;

private:
    /// From the first to the last point of a level.
    struct Span {
        int64_t min = 0, max = 0;
    };
    struct CardLevel {
        int32_t id = 0;
        std::vector<Span> byRarity; ///< N, R, SR, SSR
    };
    /// Null for a rarity that the table doesn't have.
    static const Span* spanOf(const CardLevel& level, const UserCardInfo& unit);
    const CardLevel* find(int32_t level) const;

    std::vector<CardLevel> levels_; ///< in the order of the file
};

/// How full a gauge is that goes from `start` to `end`, in percent.
float getGaugeRatio(int64_t value, int64_t start, int64_t end);
