#pragma once

#include "server/rules/Units.h"

#include <array>
#include <cstdint>
#include <optional>
#include <set>
#include <string>
#include <vector>

namespace server {

/// One of a team's four places. All are ids of the player's units, and 0 where nobody stands.
struct Member {
    int64_t unit = 0;
    /// Who lends the member an ability, and a share of hit points and attack.
    BySlot<int64_t> attached = {};
    /// Whose ability is copied where a slot, or the member itself, has one that imitates.
    BySlot<int64_t> imitated = {};

    // A character battle decides about some places. Nobody else can stand there.
    std::optional<Unit> lent; ///< for this quest alone; the player doesn't own it
    bool isClosed = false;
    bool isFixed() const { return lent || isClosed; }
};

/// Attachments belong to a team: in another, the same unit may have others.
struct Team {
    /// The player's own count from 1. One that belongs to a quest has the quest's id, and a kept copy the
    /// negative number of its slot.
    int64_t place = 0;
    std::string name;
    std::array<Member, 4> members = {}; ///< the leader first
    int64_t link = 0;                   ///< the unit whose link skill the team has
    /// A tower's floor was cleared with it: nothing of it changes until the floor is given up.
    bool isLocked = false;
};

/// The player's own teams.
std::vector<Team> loadTeams(Account& account);
int64_t countTeams(Account& account);
/// Forms those for which the player's rank has brought a place since. Each begins with the first one's leader.
void formNewTeams(Account& account);
std::optional<Team> loadTeam(Account& account, int64_t place);
/// Those of a character battle's ranks, or of a tower's floors.
std::vector<Team> loadTeams(Account& account, const Stage& stage);
/// All of these in which the player has put somebody. Kept copies don't count.
std::vector<Team> loadAllTeams(Account& account);
/// The one that goes into the quest: its own, or else the player's at that place.
std::optional<Team> teamFor(Account& account, const Quest& quest, int64_t place);
/// Whether the team's cost is limited. A character battle's isn't.
bool hasCostLimit(const Account& account, const Team& team);
void saveTeam(Account& account, const Team& team);

/// All who stand in it, in any role.
std::set<int64_t> idsIn(const Team& team);
/// Frees the unit of all its roles there. A member comes along with what is in its slots.
Member takeOut(Team& team, int64_t unit);
/// All who have cleared a floor below this one. They stay there until it's given up, and its team has none of
/// them, also when it was formed before.
std::set<int64_t> unitsBelow(Account& account, const Quest& floor);
/// The ids of all who stand in any team, in any role.
std::set<int64_t> unitsInUse(Account& account);
/// Who stands there; nothing for an empty place.
std::optional<Unit> unitOf(Account& account, const Member& member);
/// The members that are there, the leader first.
std::vector<Unit> membersOf(Account& account, const Team& team);
int64_t costOf(Account& account, const Team& team);

/// The team with all its units whole, as the screens read it; an empty place has a null.
Object describe(Account& account, const Team& team);
/// The "deck" with which a battle begins; the supporter may be null.
Object describeForBattle(Account& account, const Team& team, const Unit* supporter);

} // namespace server
