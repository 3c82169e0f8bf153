#pragma once

#include <source_location>

namespace Zyn {

/// Stands in the body of a rule that isn't written yet. It names the function in the log, once.
///
///     bool mCheckTurnEndSkillEvent(Battle&) { return notYet(false); }
///     void mMovementSkill_AreaContact(ZynBattleData&) { notYet(); }
void notYet(std::source_location where = std::source_location::current());

/// The same for a rule with an answer: gives `neutral`.
template <class T>
T notYet(T neutral, std::source_location where = std::source_location::current())
{
    notYet(where);
    return neutral;
}

} // namespace Zyn
