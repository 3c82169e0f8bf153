#pragma once

#include "game/core/records/UserDeckData.h"

#include <cstdint>
#include <set>
#include <span>
#include <string>
#include <vector>

/// Asks one team who stands where, who is attached, and how much it may still cost. It only points to the
/// team, and so does all that it returns by pointer: those of `UserDeckData` last until the next answer.
///
/// Positions count from 1, the leader. Any other number than 1 to 4 names nobody and has nothing attached.
class UserDeck {
public:
    enum kDeckPosition { kLeader = 1, kSecondMain = 2, kFirstSub = 3, kSecondSub = 4 };
    using Units = std::vector<const UserCardInfo*>;
    using Imitations = std::vector<ImitateUserCardInfo>;
    using Ids = std::set<int64_t>;

    explicit UserDeck(const UserDeckInfo& team) : team_(&team) {}
    explicit UserDeck(UserDeckInfo&&) = delete;
    /// One for each team that `UserDeckData` keeps.
    static std::vector<UserDeck> getUserDeck();

    int64_t mGetDeckId() const { return team_->deckId; }

    // --- The members. An empty position has a record too, with the id 0.

    const UserCardInfo* mGetDeckUnit(int position) const;
    bool mIsDeckUnitEmpty(int position) const;
    /// 0 for a unit that is no member.
    int mGetPositionByUserCardId(int64_t userCardId) const;
    /// -1 for a unit that is no member.
    int mGetDeckPosition(int64_t userCardId) const;
    bool mIsDeckUnit(int64_t userCardId) const { return mGetPositionByUserCardId(userCardId) != 0; }
    bool mIsDeckUnitEmptyById(int64_t userCardId) const { return !mIsDeckUnit(userCardId); }
    // All four, also the empty ones.
    Units mGetDeckUnits() const;
    Ids mGetDeckUnitIds() const;
    // Those that are there: of the first two, who begin a battle, and of the two in reserve.
    Units mGetMainUnits() const { return unitsAt(kLeader, kSecondMain); }
    Units mGetSubUnits() const { return unitsAt(kFirstSub, kSecondSub); }

    // --- A character battle's team

    /// Those that the player can't change.
    Units mGetCharacterBattleDeckUnits() const;
    /// Their normalised numbers: no unit that shares one may join.
    std::set<uint32_t> mGetCharacterBattleDeckUnitIds() const;
    /// The same for all variants of one kind of unit.
    static uint32_t normalisedNumber(int32_t cardId) { return static_cast<uint32_t>(cardId % 10000 + 10000); }

    // --- The units in the members' ability slots

    Units mGetSupportsrUnitsBy(int position) const;
    Units mGetSupporterUnitsAll() const;
    Ids mGetSupporterUnitIds() const;
    /// Without all that are attached there, wherever else they are.
    Ids mGetSupporterUnitIdsExcept(int position) const;

    // --- Imitated abilities. One is active when it has a skill to copy.

    /// The member's own.
    const ImitateUserCardInfo* mGetDeckImitateUnit(int position) const;
    /// Those of its slots.
    Imitations mGetImitateUnitsBy(int position) const;
    Imitations mGetActiveDeckImitateUnitAndAttachmentsBy(int position) const;
    Imitations mGetAcitveImitateUnitsAll() const;
    Ids mGetActiveImitateUnitIds() const;

    // --- Costs

    /// With a position, the unit that stands there gives its cost back.
    int32_t mCalucRemainderCostCapacity(int32_t limit, int position = 0) const;
    /// "12/30"; empty for teams that have no limit.
    std::string costText(UserDeckData::Kind kind, int32_t limit) const;

    static Units toPointer(std::span<const UserCardInfo> units);

private:
    const UserDeckInfo::Member* memberAt(int position) const;
    Units unitsAt(int first, int last) const;

    const UserDeckInfo* team_;
};
