#pragma once

#include "battle/flow/Moments.h"
#include "engine/scene/node.h"

namespace Zyn {

/// Whether the items need a second row.
bool hasManyItems(const WaveMoment& wave);
/// Shows what the quest has dropped so far: the units by rarity above `y`, the items in a box below them.
void mAddResultViewForDialog(engine::Node& layer, const WaveMoment& wave, float y);

} // namespace Zyn
