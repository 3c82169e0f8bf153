#include "battle/NotYet.h"
#include "battle/unit/SkillQueries.h"

namespace Zyn {

bool isActiveSmashSkill(const ZynBattleData&, const CharacterSkillInfo*, const ZynBattleData*)
{
    return notYet(false);
}

CharacterSkillInfo* mGetSmashSkill(const ZynBattleData&)
{
    return notYet(nullptr);
}

Skills mGetSuccessSmashChainSkills(const ZynBattleData&, const BattleSkillData::SmashCondition&)
{
    return notYet(Skills());
}

bool mGetuseSmashSkill(const ZynBattleData&)
{
    return notYet(false);
}

bool mIsSmashSkillStateBuff(const ZynBattleData&)
{
    return notYet(false);
}

bool mCheckSuccessAttackAdditionTapBombSkill(kActionType)
{
    return notYet(false);
}

SmashRange mGetSmashRange(const ZynBattleData&, const BattleSkillData::SmashCondition&)
{
    return notYet(SmashRange());
}

std::optional<BattleSkillData::SmashEffect>
mGetSmashEffect(const ZynBattleData&, const BattleSkillData::SmashCondition&, const SmashTarget&)
{
    return notYet(std::nullopt);
}

bool hasSmashChangeSkill(const ZynBattleData&)
{
    return notYet(false);
}

bool hasSmashChangeSkillWithParam(const ZynBattleData&, int)
{
    return notYet(false);
}

bool hasSmashChangeAndAfterMoveTapSkill(const ZynBattleData&)
{
    return notYet(false);
}

bool isSmashChangeSkillAfterMoveTapSkill(const CharacterSkillInfo&)
{
    return notYet(false);
}

bool isSmashChangeSkillWithStopMoveAttackDecision(const CharacterSkillInfo&)
{
    return notYet(false);
}

bool isSmashChangeSkillRemain(const ZynBattleData&, int, int)
{
    return notYet(false);
}

} // namespace Zyn
