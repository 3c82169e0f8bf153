#include "battle/BattleLog.h"

#include "battle/store/BattleRandom.h"

namespace Zyn {

std::string BattleLog::word(kBattleState state)
{
    return std::to_string(static_cast<int>(state));
}

void BattleLog::add(std::string text)
{
    lines_.push_back({std::move(text), randomDrawCount()});
}

} // namespace Zyn
