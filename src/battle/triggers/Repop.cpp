#include "battle/triggers/Repop.h"

#include "battle/NotYet.h"

namespace Zyn {

bool mSetRepopSkillEffectEvent(ZynBattleData&)
{
    return notYet(false);
}

bool mSetRepopReactionOneTimeSkillEffectEvent(Battle&, kBattleSideId)
{
    return notYet(false);
}

void mCallBackSkillRepopReaction(Battle&)
{
    notYet();
}

bool setStandBySkill(Battle&)
{
    return notYet(false);
}

void setStandBySkill_RepopReaction(Battle&, kBattleSideId)
{
    notYet();
}

void setStandBySkill_RepopReaction_CommandSkill(Battle&, kBattleSideId, bool)
{
    notYet();
}

void setUsedDoubleStandBySkill(Battle&, BattleUnitData&)
{
    notYet();
}

void removeDoubleStandBySkillUnit(Battle&, BattleUnitData&)
{
    notYet();
}

void mCancelStandbySkill(Battle&, bool)
{
    notYet();
}

} // namespace Zyn
