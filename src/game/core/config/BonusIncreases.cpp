/*
 * Collects timed bonuses from JSON files and finds the one of a given kind that is on now. Loading
 * adds to what is there, so where times overlap, the bonus that was loaded first is found.
 */
#include "game/core/config/BonusIncreases.h"

#include "framework/core/time/Clock.h"
#include "game/core/json/JSON.h"
#include "game/core/util/UtilFunc.h"

#include <algorithm>

void BonusIncreases::loadJsonBonusIncreases(const std::string& file, const std::string& key)
{
    const auto parsed = JSON::parseFile(file);
    if (!parsed) return;
    for (JSON::Value json : parsed->getRoot().getValue(key))
        bonuses_.push_back({JSON::getInteger32(json, "bonus_kind"), JSON::getInteger64(json, "start_at"),
                            JSON::getInteger64(json, "end_at")});
}

std::optional<BonusIncreases::tBonusIncreasesInfo> BonusIncreases::isBonusIncreases(int32_t kind) const
{
    const int64_t now = gorvanBase::Clock::seconds();
    const auto found = std::ranges::find_if(bonuses_, [=](const tBonusIncreasesInfo& bonus) {
        // Both ends are left out, unlike in EventPeriod: a bonus from 100 to 200 is on from 101 to
        // 199.
        return bonus.kind == kind && bonus.startAt < now && now < bonus.endAt;
    });
    return found == bonuses_.end() ? std::nullopt : std::optional(*found);
}

std::string BonusIncreases::getBonusIncreasesString(const tBonusIncreasesInfo& bonus)
{
    // Only kGreatSuccess has a text; a new kind stays without one until it's added here.
    return bonus.kind == kGreatSuccess ? "大成功確率UP中！" : "";
}

std::string BonusIncreases::getPeriodString(const tBonusIncreasesInfo& bonus)
{
    return UtilFunc::timeToString(bonus.startAt) + " 〜 " + UtilFunc::timeToString(bonus.endAt);
}
