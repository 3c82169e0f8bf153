#pragma once

#include "framework/core/json/CXJsonValue.h"
#include "game/core/records/UserCardInfo.h"

#include <vector>

/// Names another player's unit to the server, as a list told of it, so that it can say what has become of it.
/// `abilities` are its own and those of the attached units; an empty slot keeps its place as a null.
gorvanApp::util::CXJsonValue::Object describeLeader(const UserCardInfo& unit, std::vector<int32_t> abilities,
                                                    const std::vector<int64_t>& attachedUnits,
                                                    const std::vector<bool>& specialSlots);
