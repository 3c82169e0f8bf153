#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

/// Times in which the player gains more.
class BonusIncreases {
public:
    static constexpr const char* kBonusIncreasesJson = "bonus_increases.json";

    enum kBonusKind { kGreatSuccess = 1 };

    struct tBonusIncreasesInfo {
        int32_t kind = 0;
        int64_t startAt = 0;
        int64_t endAt = 0;
    };

    /// Adds the times that the file holds under the key.
    void loadJsonBonusIncreases(const std::string& file, const std::string& key);

    /// The first of that kind that has begun and not ended.
    std::optional<tBonusIncreasesInfo> isBonusIncreases(int32_t kind) const;

    static std::string getBonusIncreasesString(const tBonusIncreasesInfo& bonus);
    /// "1/10 12:00 〜 1/12 12:00"
    static std::string getPeriodString(const tBonusIncreasesInfo& bonus);

private:
    std::vector<tBonusIncreasesInfo> bonuses_;
};
