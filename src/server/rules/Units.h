#pragma once

#include "server/data/Levels.h"
#include "server/rules/Account.h"

#include <array>
#include <cstdint>
#include <optional>
#include <vector>

namespace server {

namespace UnitRules {
constexpr int kHighestRank = 5;
/// Of a new unit. It gets one more with this level, and one with the highest rank.
constexpr int kLifePoints = 3;
constexpr int kLevelOfLifePoint = 40;
constexpr int64_t kMoneyPerLifePoint = 500;
constexpr int kBreakSkills = 2;

/// Slots hold the abilities of other units. They count from 1; the last is the special or the assist slot.
constexpr int kLastSlot = 4;
constexpr int kHighestSlotLevel = 10;
/// How much of its unit's hit points and attack a slot of this level hands on, in percent.
int inheritanceRate(int slotLevel);
/// What a slot of this level adds to the cost of the unit that has it.
int slotCost(int slotLevel);
} // namespace UnitRules

/// One value for each slot, by the slot's number. Number 0 stands for the unit's own ability.
template <class T>
using BySlot = std::array<T, UnitRules::kLastSlot + 1>;

/// One unit that somebody owns. Change it, then saveUnit().
struct Unit {
    int64_t id = 0;
    const UnitKind* kind = nullptr; ///< never null
    int64_t exp = 0;
    int64_t commandExp = 0;
    int rank = 1; ///< also the level of its ability and link skill
    int limitBreaks = 0;
    int spentLifePoints = 0;
    /// In the order of the kind's break skills; 0 until it's learnt.
    std::array<int, UnitRules::kBreakSkills> breakSkillLevels = {};
    BySlot<int> slotLevels = {};
    bool hasVariableSlots = false;
    bool hasAssistSlot = false;
    int64_t updatedAt = 0;
    int64_t obtainedDay = 0; ///< 0 for the ones that a player starts with

    /// Whether it brings more points to the running point event: 1 for many, 2 for some.
    int eventMark = 0;

    /// What its player has built onto it; see `Customisation`.
    struct Extra {
        int attack = 0;
        int hitPoint = 0;
        int capacity = 0;
        int reach = 0;
        int tapActionRange = 0;
        int weight = 0;
        int velocity = 0;
        int size = 0;
        const SkillKind* linkSkill = nullptr; ///< takes the place of the leader skill
        std::array<int, UnitRules::kBreakSkills> breakSkillIds = {};
    };
    Extra extra = {};

    int level() const;
    int lastLevel() const;
    int commandLevel() const;
    int lastCommandLevel() const;
    int64_t hitPoint() const;
    int64_t attack() const;
    /// What a sale brings.
    int64_t price() const { return int64_t{kind->price} * level(); }
    /// What it gives to the unit that it's fed to.
    int64_t foodExp() const { return int64_t{kind->foodExp} * level(); }
    /// What it takes of a team's.
    int cost() const;
    /// How much its own ability and those in its slots may cost together.
    int capacity() const { return kind->capacity + extra.capacity; }
    // Null where it has none.
    const SkillKind* leaderSkill() const { return extra.linkSkill ? nullptr : kind->leaderSkill; }
    const SkillKind* linkSkill() const { return extra.linkSkill ? extra.linkSkill : kind->linkSkill; }
    /// How many soul chips it has at most, and how many are left.
    int allLifePoints() const;
    int lifePoints() const { return allLifePoints() - spentLifePoints; }

    /// The ability comes with the first limit break, a slot with each further one.
    bool hasAbility() const;
    /// What its ability takes of a capacity; 0 until it has one.
    int abilityCost() const;
    /// Whether its ability copies another's, and how much that may cost.
    bool imitates() const;
    int imitationCapacity() const;
    bool hasSlot(int slot) const;
    bool isSlotOpen(int slot) const;
    /// It opens with the last limit break.
    bool isSpecialSlotOpen() const;

    // What would lie beyond the last level is lost.
    void gainExp(int64_t amount);
    void gainCommandExp(int64_t amount);
};

/// Stores a new unit for the player and gives it its id. A reward goes through give() instead, which merges
/// duplicates and minds the room in the box.
Unit addUnit(Account& account, Unit unit);
void saveUnit(Account& account, Unit& unit);

/// Nothing when the player has no unit of this id.
std::optional<Unit> loadUnit(Account& account, int64_t id);
/// The player's oldest unit of a kind.
std::optional<Unit> findUnit(Account& account, int64_t number);
/// The player's units that have changed since that time.
std::vector<Unit> loadUnits(Account& account, int64_t since = 0);
int64_t countUnits(Account& account);
/// Gives all units their soul chips back. False when none was spent.
bool recoverLifePoints(Account& account);
/// Gives a unit so many of its soul chips back, unless a new day has done so.
void returnLifePoints(Account& account, int64_t unit, int64_t chips);
/// Whether the player has ever owned one of the kind.
bool hasMet(Account& account, int64_t number);

/// Takes units away that are sold or fed, and returns them. Nothing happens, and nothing is returned, unless
/// each is the player's, is named once and stands in no team or slot. The one that an event lends stays: it
/// comes only once.
std::optional<std::vector<Unit>> spendUnits(Account& account, const std::vector<int64_t>& ids);

/// The unit as every screen, and the battle, reads it.
Object describe(const Unit& unit);
/// The same where it leads a team or comes along, and so gives it the leader skill. Where the game knows of a
/// link skill, too, it would show that one.
Object asLeader(Object described);
/// A skill's level as it stands in a unit or enemy.
Object describe(const SkillKind& skill, int level);
/// The "changes" of a result: a pair of numbers for everything that can grow.
Object describeChanges(const Unit& before, const Unit& after);

} // namespace server
