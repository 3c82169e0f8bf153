#include "battle/NotYet.h"
#include "battle/view/UnitView.h"

namespace Zyn {

void UnitView::mRemoveSkillAttackAreaEffect(const CharacterSkillInfo& skill)
{
    if (skill.data().viewAttackArea) removeSkillAttackAreaEffect_Sub();
}

void UnitView::mSetSkillAttackAreaEffect(CharacterSkillInfo&)
{
    notYet();
}

void UnitView::removeSkillAttackAreaEffect_Sub()
{
    notYet();
}

void UnitView::removeAreaCircleWithColor(kAreaType)
{
    notYet();
}

void UnitView::updateAttackArea()
{
    notYet();
}

float UnitView::getRotAttackAreaRot() const
{
    return notYet(0.0f);
}

float UnitView::getSkillGaugeRateRotAttackArea() const
{
    return notYet(0.0f);
}

bool UnitView::isVisibleSkillGaugeRateRotAttackArea() const
{
    return notYet(false);
}

void UnitView::displayAbilitySkillArea(const std::string&, float, kBattleState)
{
    notYet();
}

void UnitView::undisplayAbilitySkillArea(kBattleState)
{
    notYet();
}

void UnitView::setVisibleAbilitySkillArea(kBattleState, bool)
{
    notYet();
}

void UnitView::mSetAbilitySmashSkillAttackAreaEffect(const CharacterSkillInfo&, engine::Sprite&, float)
{
    notYet();
}

void UnitView::setAttackAreaVisible(bool)
{
    notYet();
}

bool UnitView::isAttackArea(const engine::Node&) const
{
    return notYet(false);
}

} // namespace Zyn
