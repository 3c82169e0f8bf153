#pragma once

#include "game/core/net/RequestFront.h"
#include "game/core/records/SupporterInfo.h"

/// The list of supporters may be old. Before one is shown in full, the server is asked what has become of it.
namespace SupporterDetail {

constexpr const char* kPath = "/users/leader_card";

/// `questId` is that of a quest which brings its own supporters.
RequestFront::Body requestBody(const SupporterInfo& supporter, std::optional<int32_t> questId);
/// Takes the answer's "user".
void update(SupporterInfo& supporter, JSON::Value user);

} // namespace SupporterDetail
