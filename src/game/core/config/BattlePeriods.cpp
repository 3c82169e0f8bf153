/*
 * Reads from two JSON files when the character battle and the tower battles run, compares those
 * times with the clock and words their ends for the player. Nothing is cached: each reading parses
 * its file anew, and the questions about a period that was read look at the clock at each call.
 */
#include "game/core/config/BattlePeriods.h"

#include "framework/core/time/Clock.h"
#include "game/core/json/JSON.h"
#include "game/core/util/UtilFunc.h"

namespace {

EventPeriod readPeriod(JSON::Value json)
{
    return {JSON::getInteger64(json, "start_at"), JSON::getInteger64(json, "end_at")};
}

/// The date has no year, so an end that is further off isn't told.
std::string describeEnd(const EventPeriod& period, int64_t lastMoment)
{
    constexpr int64_t kYear = 365 * 24 * 60 * 60;
    const int64_t left = period.end - gorvanBase::Clock::seconds();
    // The period's real end decides whether anything is told, `lastMoment` only what is told. With
    // 0 seconds left the text still comes, as the end belongs to the period; with exactly 365 days
    // left, 31,536,000 seconds, it's empty.
    return left < 0 || left >= kYear ? std::string() : UtilFunc::convertTimeWeekDay(lastMoment);
}

} // namespace

CharacterBattlePeriod CharacterBattlePeriod::read()
{
    const auto file = JSON::parseFile("character_battle_period.json");
    // The default period goes from 0 to 0 and so can't contain the present.
    if (!file) return {};
    return {readPeriod(file->getRoot()), JSON::getBool(file->getRoot(), "type_ticket")};
}

bool CharacterBattlePeriod::inCharacterBattlePeriod() const
{
    return !isTicketType && period.contains(gorvanBase::Clock::seconds());
}

std::string CharacterBattlePeriod::getCharacterBattlePeriodString() const
{
    return describeEnd(period, period.end);
}

std::vector<TowerBattlePeriod> TowerBattlePeriod::readAll()
{
    std::vector<TowerBattlePeriod> periods;
    const auto file = JSON::parseFile("tower_battle_period.json");
    if (!file) return periods;
    for (JSON::Value json : file->getRoot()) {
        periods.push_back(
            {readPeriod(json), JSON::getInteger32(json, "stage_id"), JSON::getInteger32(json, "difficulty")});
    }
    return periods;
}

bool TowerBattlePeriod::inTowerBattlePeriod() const
{
    return period.contains(gorvanBase::Clock::seconds());
}

std::vector<TowerBattlePeriod> TowerBattlePeriod::getOpenTowerBattleInfo()
{
    std::vector<TowerBattlePeriod> periods = readAll();
    std::erase_if(periods, [](const TowerBattlePeriod& one) { return !one.inTowerBattlePeriod(); });
    return periods;
}

std::string TowerBattlePeriod::getTowerBattlePeriodString() const
{
    constexpr int64_t kMinute = 60;
    return describeEnd(period, period.end - kMinute);
}
