#include "battle/triggers/Contact.h"

#include "battle/NotYet.h"

namespace Zyn {

void mSetContactSkill(ZynBattleData&, ZynBattleData&, engine::Point)
{
    notYet();
}

void mSetContactFriendSkill(ZynBattleData&, ZynBattleData&, kActionType, engine::Point)
{
    notYet();
}

void mSetContactFriendSkill_UnrelatedSkillTargetSide(ZynBattleData&, ZynBattleData&, kActionType,
                                                     engine::Point)
{
    notYet();
}

void mSetContactFriendComboSkill(ZynBattleData&, ZynBattleData&, engine::Point)
{
    notYet();
}

void mSetContactEnemySkill(ZynBattleData&, ZynBattleData&, kActionType, engine::Point)
{
    notYet();
}

bool mSetActiveCharacterContactEnemySkill(ZynBattleData&, ZynBattleData&)
{
    return notYet(false);
}

bool mIsSuccessSkillAboutTarget(ZynBattleData&, CharacterSkillInfo&)
{
    return notYet(false);
}

void mCheckContactFieldSkill(ZynBattleData&, ZynBattleData&, engine::Point)
{
    notYet();
}

void mCheckFriendContactGadgetSkill(ZynBattleData&, ZynBattleData&, engine::Point)
{
    notYet();
}

void mCheckEnemyContactGadgetSkill(ZynBattleData&, ZynBattleData&, engine::Point)
{
    notYet();
}

void mSetContactFriendState(ZynBattleData&, ZynBattleData&, engine::Point)
{
    notYet();
}

void mSetContactEnemyState(ZynBattleData&, ZynBattleData&, engine::Point)
{
    notYet();
}

void mSetContactWallState(ZynBattleData&, ZynBattleData&, engine::Point)
{
    notYet();
}

bool mCheckContactThrowAction(ZynBattleData&, ZynBattleData&)
{
    return notYet(false);
}

bool mSetThrowGadget(ZynBattleData&, ZynBattleData&)
{
    return notYet(false);
}

void mMovementSkill_AreaContact(ZynBattleData&)
{
    notYet();
}

} // namespace Zyn
