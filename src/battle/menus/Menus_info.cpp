#include "battle/menus/Menus.h"

#include "battle/NotYet.h"

namespace Zyn {

void Menus::mCreateCharacterInfoWindow(int orderIndex, BattleUnitData& entry, ZynBattleData* unit)
{
    notYet();
}

void Menus::mCreateCharacterInfoWindowEnemy(BattleUnitData& entry, ZynBattleData& unit)
{
    notYet();
}

void Menus::mCreateCharacterInfoWindowEnemyReinforcement(BattleUnitData& entry)
{
    notYet();
}

void Menus::mCreateCharacterProfileWindow(ZynBattleData& unit)
{
    notYet();
}

void Menus::mRemoveCharacterProfileWindow()
{
    notYet();
}

bool Menus::hasInfoWindow() const
{
    return notYet(false);
}

void Menus::mCallBackInfoCloseButton(AfterInfo next)
{
    notYet();
}

void Menus::showSkillInfoView(ZynBattleData& unit, CharacterSkillInfo& skill)
{
    notYet();
}

void Menus::removeSkillInfoView()
{
    notYet();
}

} // namespace Zyn
