#include "battle/NotYet.h"
#include "battle/view/UnitView.h"

namespace Zyn {

bool mIsStateMedalChange(kBattleState state)
{
    return isOneOf(state, {kBattleState::DollCoin, kBattleState::OtherFace, kBattleState::MimicsActor,
                           kBattleState::ItemCoin, kBattleState::UndeadCoin, kBattleState::OtherCoin,
                           kBattleState::Permeating, kBattleState::OtherCoin2, kBattleState::OtherFace2,
                           kBattleState::HiddenAsItem, kBattleState::OtherCoin3});
}

bool mIsStateMedalSizeChange(kBattleState state)
{
    return isOneOf(state, {kBattleState::ShrinksWithPull, kBattleState::GrowsWithPull});
}

std::vector<engine::Ref<engine::Sprite>> UnitView::mGetStateSpriteList()
{
    return notYet(std::vector<engine::Ref<engine::Sprite>>());
}

void UnitView::mUpdateStateIcon()
{
    notYet();
}

void UnitView::mDeleteStateIcon()
{
    notYet();
}

void UnitView::mSetStateMedalChange(const StateData&)
{
    notYet();
}

void UnitView::mSetMedalClone()
{
    notYet();
}

void UnitView::mEraseMedalClone(int)
{
    notYet();
}

void UnitView::mSetMedalCloneVisible(bool)
{
    notYet();
}

void UnitView::mCleanUpLaunchCloneSelf()
{
    notYet();
}

void UnitView::updateTransparency(bool)
{
    notYet();
}

} // namespace Zyn
