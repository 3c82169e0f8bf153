#include "battle/triggers/Counter.h"

#include "battle/NotYet.h"

namespace Zyn {

void mSetNormalAttackChaseState(ZynBattleData&, ZynBattleData&)
{
    notYet();
}

void mSetChaseAttack(ZynBattleData&, CharacterSkillInfo&, ZynBattleData&, engine::Point)
{
    notYet();
}

void mSetChaseAttack_PassiveSkill(Battle&, const SkillEffectPhaseStackData&)
{
    notYet();
}

void mSetChaseAttack_ForSmash(ZynBattleData&, ZynBattleData&)
{
    notYet();
}

void mSetFriendHPRecoverSkill(Battle&, SkillEffectPhaseData&)
{
    notYet();
}

void mSetCounterAction(CharacterSkillInfo*, bool, ZynBattleData&, ZynBattleData&, int64_t, engine::Point,
                       engine::Point)
{
    notYet();
}

void mSetCounterAction_Friend(CharacterSkillInfo*, bool, ZynBattleData&, ZynBattleData&, int64_t,
                              engine::Point, engine::Point)
{
    notYet();
}

void mSetCounterFieldCondition(ZynBattleData&, ZynBattleData&, int64_t)
{
    notYet();
}

} // namespace Zyn
