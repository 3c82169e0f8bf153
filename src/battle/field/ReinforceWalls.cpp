#include "battle/field/ReinforceWalls.h"

#include "battle/Battle.h"
#include "battle/modes/QuestMode.h"
#include "battle/store/BattleRandom.h"

#include <algorithm>

namespace Zyn {
namespace {

std::string colourOf(kWallType type)
{
    switch (type) {
    case kWallType::Purple: return "purple";
    case kWallType::Blue: return "blue";
    case kWallType::SoulPoker: return "soulpoker";
    default: return "red";
    }
}

} // namespace

kWallType mGetDefaultWallType(const Battle& battle)
{
    return battle.mode.is(kQuestModeType::SoulPoker) ? kWallType::SoulPoker : kWallType::Red;
}

int mGetWallHitCountByWallType(const Battle& battle, kWallType type)
{
    switch (type) {
    case kWallType::Purple:
        return std::max(battle.mode.repopAppearCount, 1); // none would leave no way to win
    case kWallType::SoulPoker: return getRandom(1, 5);
    default: return 1;
    }
}

std::string mAddVerticalWallImage(kWallType type)
{
    return "wall_top_" + colourOf(type) + ".png";
}

std::string mAddHorizontalWallImage(kWallType type)
{
    return "wall_right_" + colourOf(type) + ".png";
}

} // namespace Zyn
