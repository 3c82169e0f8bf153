#pragma once

#include "server/data/Json.h"

#include <array>
#include <cstdint>
#include <string>
#include <vector>

// What there is in the game, as the master tables describe it. A `line` is the thing's own entry in its
// table, for keys that only one route reads.

namespace server {

/// A skill in all its levels: a line of the table "skills".
struct SkillKind {
    static constexpr int kIdsPerKind = 1000;

    int number = 0; ///< the four digits with which the ids of its levels begin
    int levels = 1;
    ValueMediator line;

    /// Of the nearest level that it has.
    int idAt(int level) const;
};

/// What the skills against zones grow through: a line of "break_skills" in the table "field".
struct BreakSkillKind {
    int number = 0; ///< counted like a skill's; level 0 is the one that isn't learnt yet
    int levels = 0;
    ValueMediator line;
};

/// A kind of unit, of which players own copies: a line of the table "units", with what "kinds" says about its
/// animal and rarity.
struct UnitKind {
    enum Rarity { kN = 1, kR, kSR, kSSR };
    static constexpr std::array<const char*, 5> kRarities = {"", "N", "R", "SR", "SSR"};
    /// What each limit break takes; the stone between the last two is for slots.
    static constexpr std::array<int64_t, 5> kBreakStones = {1, 2, 3, 4, 6};

    int number = 0;
    std::string name;
    std::string element; ///< "red"
    int elementNumber = 0;
    int rarity = 0;           ///< from kN to kSSR
    bool isFood = false;      ///< a frog, which is there to be fed to others or sold
    bool onlySupport = false; ///< it lends its ability from a slot and never fights
    bool hasSpecialSlot = false;

    // Of a unit of level 1.
    int hitPoint = 0;
    int attack = 0;

    int reach = 0;
    int tapActionRange = 0;
    int size = 0;
    int weight = 0;
    int velocity = 0;

    int cost = 0;
    int maxLevel = 0;
    int limitBreaks = 0;    ///< how many it has, each with a stone of `kBreakStones`
    int capacity = 0;       ///< how much its own ability and those in its slots may cost together
    int price = 0;          ///< what a sale brings, for each level
    int saleRings = 0;      ///< that it brings besides
    int foodExp = 0;        ///< what it gives to the unit that it's fed to, for each level
    int foodCommandExp = 0; ///< what it gives to the unit's command
    int foodRanks = 0;      ///< likewise, to a unit of its element and rarity

    // Null where it has none.
    const SkillKind* command = nullptr;
    const SkillKind* ability = nullptr;
    const SkillKind* leaderSkill = nullptr;
    const SkillKind* linkSkill = nullptr;
    const SkillKind* enemySkill = nullptr; ///< what it uses as a boss
    std::vector<const BreakSkillKind*> breakSkills;
    int finish = 0; ///< the animations of its finishing blow, by its element; 0: only the usual ones

    std::string group; ///< the key of its folk, which filters and some skills ask for
    int chapter = 1;   ///< of the story, in which its folk is first met
    ValueMediator line;

    /// Whether this food raises the rank of such units.
    bool promotes(const UnitKind& unit) const
    {
        return foodRanks > 0 && rarity == unit.rarity && element == unit.element;
    }
};

/// Anything but a unit that a player can own: a line of the table "items".
struct ItemKind {
    std::string word; ///< by which tables and scripts name its type: "coins"
    std::string type;
    int64_t id = 0;
    std::string name;
    int64_t most = 0; ///< how many a player can own
    ValueMediator line;
};

} // namespace server
