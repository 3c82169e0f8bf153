#pragma once

#include <cstdint>

/// What the footer tells of the gacha: how often the player could draw, and when a campaign ends.
class FooterData {
public:
    /// The one that all footers share.
    static FooterData& getData();

    void setGashaPoint(int32_t points) { gashaPoint_ = points; }
    int32_t gashaPoint() const { return gashaPoint_; }
    /// In seconds since 1970; 0 for no campaign.
    void setGashaLastDay(int64_t time) { gashaLastDay_ = time; }

    /// How many draws the points are good for.
    int getBadgeGashaNum() const { return gashaPoint_ / kPointsOfADraw; }
    /// Whether the campaign ends today and its last hour isn't over.
    bool isGashaLastDay() const;

private:
    static constexpr int32_t kPointsOfADraw = 50;

    int32_t gashaPoint_ = 0;
    int64_t gashaLastDay_ = 0;
};
