#include "quest/map/StageMapSoulPokerInfo.h"

#include "framework/core/util/Random.h"

bool StageMapSoulPokerInfo::updateRank()
{
    using gorvanBase::Random::between;
    constexpr int32_t kNext[] = {1, 2, 3, 2};
    if (rank < 0 || static_cast<size_t>(rank) >= successRates.size()) return false;

    // One try in fifty is lucky, whatever the rate, unless it's 0.
    const int roll = between(0, 99) <= 1 ? 1 : between(0, 99);
    if (roll > successRates[static_cast<size_t>(rank)]) return false;
    if (rank < static_cast<int32_t>(std::size(kNext))) rank = kNext[rank];
    return true;
}
