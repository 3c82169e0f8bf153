#include "server/routes/Groups.h"

#include "server/rules/Rewards.h"

namespace server {

std::vector<Group> allGroups()
{
    return {
        // What several of them change.
        {"players", kPlayerTables, {}},
        {"items", kItemTables, {}},

        loginRoutes(),
        accountRoutes(),
        homeRoutes(),
        unitRoutes(),
        stageRoutes(),
        menuRoutes(),
        shopRoutes(),
    };
}

} // namespace server
