#include "battle/view/Messages.h"
#include "battle/NotYet.h"

namespace Zyn {

std::string battleMessage(int)
{
    return notYet(std::string());
}

engine::Callback mShowBossMessageCallBack(Battle&)
{
    return notYet(engine::Callback());
}

engine::Callback mShowBossQuietusMessageCallBack(Battle&, const std::string&)
{
    return notYet(engine::Callback());
}

engine::Callback mShowQuietusMessageCallBack(ZynBattleData&)
{
    return notYet(engine::Callback());
}

engine::Callback mShowRetireMessageCallBack(ZynBattleData&)
{
    return notYet(engine::Callback());
}

int mSetSkillCommonCutin(const CharacterSkillInfo*, ZynBattleData&, int frame)
{
    return notYet(frame);
}

int mSetAreaSkillCommonCutin(const BattleAreaSkillData*, ZynBattleData&, int frame)
{
    return notYet(frame);
}

void mSetSkillNameMessage(Battle&, ZynBattleData*, const CharacterSkillInfo&, int, bool)
{
    notYet();
}

void mSetAbilityName(const ZynBattleData&)
{
    notYet();
}

void mClearAbilityName(Battle&)
{
    notYet();
}

void mShowTaptelop(Battle&, const std::string&)
{
    notYet();
}

} // namespace Zyn
