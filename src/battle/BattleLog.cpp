#include "battle/BattleLog.h"

#include "battle/store/BattleRandom.h"
#include "framework/core/log/Log.h"

namespace Zyn {

std::string BattleLog::word(kBattleState state)
{
    return std::to_string(static_cast<int>(state));
}

void BattleLog::add(std::string text)
{
    lines_.push_back({std::move(text), randomDrawCount()});
    GX_independence_log(kLogTrace, "Battle", "%s (draws: %lld)", lines_.back().text.c_str(),
                        static_cast<long long>(lines_.back().draws));
}

} // namespace Zyn
