#pragma once

#include "server/rules/Units.h"

#include <array>
#include <cstdint>

// The unit that the point event lends is built by its player, step by step, for energy. The table "custom"
// says what a step brings.

namespace server {

/// What a player has made of the unit.
struct Customisation {
    enum Parameter { kAttack = 1, kHitPoint, kCapacity, kReach, kTapActionRange, kWeight, kSize, kEnd };
    /// Weight and size go as far in both directions.
    static constexpr int kWidestStep = 10;

    struct Growth {
        int steps = 0;
        int limitBreaks = 0; ///< each allows more steps
    };
    std::array<Growth, kEnd> parameters = {}; ///< by Parameter
    int linkSkill = 0;                        ///< in the place of the leader skill; 0 while it has that
    std::array<int, UnitRules::kBreakSkills> breakSkills = {}; ///< 0 for an empty place
};

/// Whether it's a unit that players build.
bool isCustom(const Tables& tables, const UnitKind& kind);

Customisation loadCustomisation(Account& account, const Unit& unit);
void saveCustomisation(Account& account, const Unit& unit, const Customisation& made);

/// The line of the table; no value for a parameter that there isn't.
ValueMediator parameterLine(const Tables& tables, int64_t parameter);
/// How many steps of it may be taken.
int mostSteps(ValueMediator parameterLine, int limitBreaks);
/// What all that has been made of a unit adds to it.
Unit::Extra extraOf(const Tables& tables, const Customisation& made);

} // namespace server
