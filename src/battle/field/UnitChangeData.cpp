#include "battle/field/UnitChangeData.h"

#include "battle/NotYet.h"

namespace Zyn {

void UnitChangeData::mAdd(CharacterSkillInfo& skill, ZynBattleData& held, ZynBattleData& partner)
{
    notYet();
}

void UnitChangeData::mRelease(const CharacterSkillInfo& skill)
{
    notYet();
}

void UnitChangeData::mMoveReleaseWaitSpace(const CharacterSkillInfo& skill, CharacterSkillInfo& key)
{
    notYet();
}

void UnitChangeData::mReleaseByWaitDataKey(const CharacterSkillInfo* key)
{
    notYet();
}

void UnitChangeData::mEraseChangeListWithTargetBody(const ZynBattleData& partner)
{
    notYet();
}

bool UnitChangeData::mIsRegisterChangeBody(const ZynBattleData& partner) const
{
    return notYet(false);
}

UnitChangeData::Swaps UnitChangeData::mGetBody(const CharacterSkillInfo& skill) const
{
    return notYet<UnitChangeData::Swaps>({});
}

} // namespace Zyn
