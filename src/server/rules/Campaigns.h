#pragma once

#include "server/data/Tables.h"
#include "server/rules/Calendar.h"

#include <cstdint>
#include <string>

namespace server {

/// Whether a line of the table "campaigns" runs on that game day: from the `day`th of `every` so many on, for
/// `days`. All players have the same ones. The game has the times of some by heart, so nothing else may
/// decide about them.
bool runsCampaign(const Tables& tables, const std::string& name, int64_t day = Calendar::today());

} // namespace server
