#pragma once

#include "engine/scene/layer.h"
#include "game/core/records/SupporterInfo.h"

/// A supporter in the list, in each of its two views.
namespace SupporterRows {

/// With the player's title, and with `detailMenu` on the plate.
engine::Ref<engine::Node> mCreateRow(const SupporterInfo& supporter,
                                     const engine::Ref<engine::Node>& detailMenu);
/// With the friendship and what it brings.
engine::Ref<engine::Node> mCreateRowSupporterBonus(const SupporterInfo& supporter);

} // namespace SupporterRows
