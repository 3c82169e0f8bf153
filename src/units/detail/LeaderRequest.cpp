#include "units/detail/LeaderRequest.h"

using gorvanApp::util::CXJsonValue;

namespace {

template <class Id>
CXJsonValue::Array idsOrNull(const std::vector<Id>& ids)
{
    CXJsonValue::Array list;
    for (const Id id : ids)
        list.push_back(id > 0 ? CXJsonValue(id) : CXJsonValue(nullptr));
    return list;
}

} // namespace

CXJsonValue::Object describeLeader(const UserCardInfo& unit, std::vector<int32_t> abilities,
                                   const std::vector<int64_t>& attachedUnits,
                                   const std::vector<bool>& specialSlots)
{
    std::erase(abilities, unit.supportSkill.skillId);
    CXJsonValue::Array specialFlags;
    for (const bool isSpecial : specialSlots)
        specialFlags.emplace_back(isSpecial);
    return {{"supporter_user_card_id", unit.userCardId},
            {"special_ability_slot_status", unit.specialAbilitySlotStatus},
            {"supporter_attachment_slot_special_flags", std::move(specialFlags)},
            {"supporter_attachment_user_card_ids", idsOrNull(attachedUnits)},
            {"supporter_attachment_skill_ids", idsOrNull(abilities)}};
}
