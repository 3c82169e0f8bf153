#include "battle/unit/UnitArea.h"

#include "battle/NotYet.h"
#include "engine/sprite/sprite.h"

#include <algorithm>

using namespace engine;

namespace Zyn {

const AreaStateData* UnitArea::mGetActiveAreaState(kAreaState state) const
{
    const auto found = std::ranges::find(mAreaStates, state, &AreaStateData::id);
    return found != mAreaStates.end() ? &*found : nullptr;
}

} // namespace Zyn
