#pragma once

#include "framework/core/archive/NtyFormat.h"

#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

/// The burst index of an archive: the facts of all its members in one enciphered block, so that a large
/// archive opens without a walk through its directories.
namespace gorvanBase::Data::BurstIndex {

/// Nothing when a member has facts missing, or the archive no identifier.
std::optional<std::string> create(std::span<const SegmentInfo> members, std::string_view identifier);

/// Nothing when the block belongs to another archive or is damaged.
std::optional<std::vector<SegmentInfo>> load(std::string_view block, std::string_view identifier);

} // namespace gorvanBase::Data::BurstIndex
