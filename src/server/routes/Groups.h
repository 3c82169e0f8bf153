#pragma once

#include "server/api/Route.h"

#include <vector>

namespace server {

// One for each file in this folder.
Group accountRoutes();
Group homeRoutes();
Group loginRoutes();
Group menuRoutes();
Group shopRoutes();
Group stageRoutes();
Group unitRoutes();

std::vector<Group> allGroups();

} // namespace server
