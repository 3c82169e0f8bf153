#include "quest/party/SupporterDetail.h"

#include "game/core/records/GameStruct.h"
#include "quest/map/QuestSupportersData.h"

using gorvanApp::util::CXJsonValue;

namespace {

/// An empty slot keeps its place.
template <class Id>
CXJsonValue::Array idsOrNull(const std::vector<Id>& ids)
{
    CXJsonValue::Array list;
    for (const Id id : ids)
        list.push_back(id > 0 ? CXJsonValue(id) : CXJsonValue(nullptr));
    return list;
}

} // namespace

RequestFront::Body SupporterDetail::requestBody(const SupporterInfo& supporter,
                                                std::optional<int32_t> questId)
{
    std::vector<int32_t> attachedSkills = supporter.supportSkillIds;
    std::erase(attachedSkills, supporter.card.supportSkill.skillId);
    CXJsonValue::Array specialFlags;
    for (const bool isSpecial : supporter.attachmentSlotSpecialFlags)
        specialFlags.emplace_back(isSpecial);

    RequestFront::Body body{{"supporter_id", supporter.supporterId},
                            {"supporter_user_card_id", supporter.card.userCardId},
                            {"special_ability_slot_status", supporter.card.specialAbilitySlotStatus},
                            {"supporter_attachment_slot_special_flags", specialFlags},
                            {"supporter_attachment_user_card_ids", idsOrNull(supporter.attachedUserCardIds)},
                            {"supporter_attachment_skill_ids", idsOrNull(attachedSkills)}};
    if (supporter.favorite) body["supporter_deck_id"] = supporter.supporterDeckId;
    if (questId) body["quest_id"] = *questId;
    if (QuestSupportersData::sharedData().isFixingFriendFromSupporterID(supporter.supporterId))
        body["fixed_supporter"] = true;
    return body;
}

void SupporterDetail::update(SupporterInfo& supporter, JSON::Value user)
{
    SupporterInfo now;
    GameStruct::createSupporterInfo(user, now, supporter.favorite);
    supporter.card = now.card;
    supporter.supportSkillIds = now.supportSkillIds;
    if (JSON::getBool(user, "is_reload_card")) supporter.attachedUserCardIds = now.attachedUserCardIds;

    // Unlike a list, this answer has the flags beside the unit.
    supporter.attachmentSlotSpecialFlags.clear();
    for (const JSON::Value flag : user.getValue("attachment_slot_special_flags"))
        supporter.attachmentSlotSpecialFlags.push_back(JSON::getBool(flag));
}
