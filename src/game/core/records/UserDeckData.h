#pragma once

#include "game/core/json/JSON.h"
#include "game/core/records/UserDeckInfo.h"

#include <cstdint>
#include <set>
#include <vector>

/// The player's teams, for the whole process, and which units are in use by them.
class UserDeckData {
public:
    enum class Kind { Normal = 0, CharacterBattle = 1, TowerBattle = 2, OtherPlayer = 3 };

    static UserDeckData& sharedUserDeckData();

    /// Whose teams these are; whoever asks the server for another kind sets it.
    Kind kind = Kind::Normal;
    /// The kind of the teams that are kept now.
    Kind storedKind() const { return storedKind_; }
    /// The tower whose teams are edited is the requiem tower; the editing finds out itself.
    bool isRequiemTower = false;

    /// The server's teams have changed: they are fetched before they are shown again.
    bool getUpdateNeeded() const { return updateNeeded_; }
    void setUpdateNeeded(bool needed) { updateNeeded_ = needed; }
    /// Does so when the unit is in a team, in whatever place.
    void updateDeck(const UserCardInfo& card);

    /// Takes the "decks" of an answer. Without any the teams stay.
    void setDecksData(JSON::Value answer);
    const std::vector<UserDeckInfo>& getDeckDataAll() const { return decks_; }
    /// Null beyond the last team.
    const UserDeckInfo* getDecksDataByIndex(size_t index) const;
    /// The team, from 0, that the player chose last among those of that kind; survives a restart. When a new
    /// period begins, those of character battles and towers fall back to the first: a screen asks when it
    /// opens, and keeps the one that it shows. For another player's teams it's always the first.
    static int currentIndex(Kind kind);
    static void setCurrentIndex(Kind kind, int index);
    /// The one of the player's own that was chosen last; null when it's gone.
    const UserDeckInfo* getDecksDataCurrent() const;
    /// Chooses the first team and unlocks the units of the requiem tower. Null, and nothing happens, without
    /// teams.
    const UserDeckInfo* resetDecksDataCurrent();
    static int32_t getMaxCost();
    /// Makes a member another unit. It keeps its own soul chips unless it `takesLifePoints` too.
    static void updateCardInfo(UserCardInfo& member, const UserCardInfo& unit, bool takesLifePoints);
    /// A member of that team has spent life points.
    void setLifePoint(size_t index, int64_t userCardId, int32_t points);

    /// Whether a unit is a member of a team; attached ones aren't.
    bool isCardUsing(int64_t userCardId) const;
    /// The first team, from 0, that has the unit in any place; -1 for none.
    int getTeamNoInUserDeck(int64_t userCardId) const;
    bool isLockUnit(int64_t userCardId) const { return getUseTeamInLockUnit(userCardId) != -1; }
    /// The first locked team, from 1, that has the unit in any place; -1 for none.
    int getUseTeamInLockUnit(int64_t userCardId) const;

    // Units that have fought in the requiem tower and can't again.
    bool isRequiemLocked(int64_t userCardId) const { return requiemLocked_.contains(userCardId); }
    void addRequiemLockedUnitNumber(int64_t userCardId) { requiemLocked_.insert(userCardId); }
    void resetRequiemLockedUnitNumber() { requiemLocked_.clear(); }

private:
    bool updateNeeded_ = true;
    Kind storedKind_ = Kind::Normal;
    std::vector<UserDeckInfo> decks_;
    std::set<int64_t> requiemLocked_;
};
