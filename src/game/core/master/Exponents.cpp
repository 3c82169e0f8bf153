// What skills say of themselves to the player who is logged in.

#include "game/core/master/BattleAreaSkillData.h"
#include "game/core/master/BattleSkillData.h"
#include "game/core/text/ReservedWordUtil.h"

std::string BattleSkillData::getExponent() const
{
    return ReservedWordUtil::ReplaceExponent(exponent);
}

std::string BattleAreaSkillData::getExponent() const
{
    return ReservedWordUtil::ReplaceExponent(exponent);
}
