#pragma once

#include <cstdint>
#include <string>
#include <vector>

/// A time in which an event runs, in seconds since 1970. Both ends belong to it.
struct EventPeriod {
    int64_t start = 0;
    int64_t end = 0;

    bool contains(int64_t time) const { return start <= time && time <= end; }
    bool operator==(const EventPeriod&) const = default;
};

/// The character battle, from "character_battle_period.json".
struct CharacterBattlePeriod {
    EventPeriod period;
    /// The period is one for tickets: no battle runs in it.
    bool isTicketType = false;

    /// Without the file it never runs.
    static CharacterBattlePeriod read();
    bool inCharacterBattlePeriod() const;
    /// "01/10(土)12:00まで"; empty when it's over, or more than a year away.
    std::string getCharacterBattlePeriodString() const;
};

/// The tower battles, from "tower_battle_period.json".
struct TowerBattlePeriod {
    EventPeriod period;
    int32_t stageId = 0;
    int32_t difficulty = 0;

    /// In the order of the file.
    static std::vector<TowerBattlePeriod> readAll();
    /// Those that run now.
    static std::vector<TowerBattlePeriod> getOpenTowerBattleInfo();

    bool inTowerBattlePeriod() const;
    /// The last minute in which a battle can begin, "01/10(土)11:59まで"; empty as above.
    std::string getTowerBattlePeriodString() const;
};
