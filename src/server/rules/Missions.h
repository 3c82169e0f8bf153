#pragma once

#include "server/rules/Tasks.h"

#include <cstdint>
#include <vector>

// Missions pay for what the player does anyway, and above all for the next thing to try. Their rewards wait
// in the gift box. The table "missions" has them all.

namespace server {

struct Mission {
    ValueMediator line;
    int64_t id = 0;
    Task task;
    bool isReceived = false;
    bool isHidden = false; ///< until the reward of its parent has been received

    bool isReceivable() const { return task.isDone() && !isReceived && !isHidden; }
};

/// In the order of the table. Those of the week begin anew on Monday.
std::vector<Mission> loadMissions(Account& account);

/// Sends the reward to the gift box, once. False, and nothing happens, for one that isn't receivable.
bool receiveMission(Account& account, int64_t id);

Object describe(Account& account, const Mission& mission);
/// The "mission" of answers: how many rewards wait, and what the home screen says about them.
Object describeMissionState(Account& account);

} // namespace server
