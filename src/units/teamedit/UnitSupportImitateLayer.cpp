/*
 * Shows the cost of a copied ability against a limit from the giver's support skill. Without data
 * for that skill the limit stays 0, and without a copy the cost shows as 0.
 */
#include "units/teamedit/UnitSupportImitateLayer.h"

UnitSupportImitateLayer::UnitSupportImitateLayer(const UserCardInfo& giver, const engine::Callback& decided)
    : AbilityBar({120, 91}, decided)
{
    if (const auto skill = SkillInfo::skillJson(giver.supportSkill.skillId))
        capacity_ = JSON::getInteger32(skill->getRoot(), "damage_calc_param");
    updateImitateUnit({});
}

void UnitSupportImitateLayer::updateImitateUnit(const ImitateUserCardInfo& imitation)
{
    showCharmCapacity(imitation.imitates() ? imitation.cost : 0, capacity_);
}
