#include "battle/unit/UnitLinks.h"

#include "battle/Battle.h"
#include "battle/field/Field.h"
#include "battle/unit/UnitSkills.h"
#include "battle/unit/ZynBattleData.h"

#include <algorithm>

namespace Zyn {

void UnitLinks::mSetChainObject(const CharacterSkillInfo* skill, ZynBattleData& child, bool link)
{
    children_.push_back(&child);
    child.links.parent_ = &unit_;
    if (!link || !skill) return;
    for (const auto& own : unit_.skills.all())
        own->mAddLinkGadget(*skill, child);
}

bool UnitLinks::mIsChainChildObjectsGadget() const
{
    return std::ranges::any_of(children_, &ZynBattleData::isGadget);
}

void UnitLinks::mDestroyChainObject()
{
    while (!children_.empty()) {
        ZynBattleData& child = *children_.front();
        child.mDeadFlag = true;
        forget(child);
    }
    for (ZynBattleData& other : unit_.battle().field.all())
        std::erase_if(other.links.children_,
                      [](const ZynBattleData* child) { return child->isGadget() && child->mDeadFlag; });
    if (parent_) parent_->links.forget(unit_);
}

void UnitLinks::forget(ZynBattleData& child)
{
    std::erase(children_, &child);
    for (const auto& skill : unit_.skills.all())
        skill->mDeleteLinkGadget(child);
    child.links.parent_ = nullptr;
}

void UnitLinks::mSetChaseAttack(ZynBattleData& target, CharacterSkillInfo* skill)
{
    if (target.isActiveState(kBattleState::TimeStop)) return;
    if (std::ranges::count(chaseAttacks_, &target, &BattleChaseAttackData::target) == 0)
        chaseAttacks_.push_back({&target, skill});
}

void UnitLinks::mRemoveChaseAttack(const ZynBattleData* target)
{
    std::erase_if(chaseAttacks_, [&](const BattleChaseAttackData& chase) { return chase.target == target; });
}

void UnitLinks::countDownChaseAttacks()
{
    for (BattleChaseAttackData& chase : chaseAttacks_)
        --chase.count;
    std::erase_if(chaseAttacks_, [](const BattleChaseAttackData& chase) { return chase.count <= 0; });
}

} // namespace Zyn
