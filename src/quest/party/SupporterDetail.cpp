/*
 * Builds the request for a supporter's current unit and folds the answer into the record the list
 * already holds. The supporter and deck ids in that record are left as they were, so a later
 * request can use them again.
 */
#include "quest/party/SupporterDetail.h"

#include "game/core/records/GameStruct.h"
#include "quest/map/QuestSupportersData.h"
#include "units/detail/LeaderRequest.h"

RequestFront::Body SupporterDetail::requestBody(const SupporterInfo& supporter,
                                                std::optional<int32_t> questId)
{
    RequestFront::Body body =
        describeLeader(supporter.card, supporter.supportSkillIds, supporter.attachedUserCardIds,
                       supporter.attachmentSlotSpecialFlags);
    body["supporter_id"] = supporter.supporterId;
    if (supporter.favorite) body["supporter_deck_id"] = supporter.supporterDeckId;
    if (questId) body["quest_id"] = *questId;
    if (QuestSupportersData::sharedData().isFixingFriendFromSupporterID(supporter.supporterId))
        body["fixed_supporter"] = true;
    return body;
}

void SupporterDetail::update(SupporterInfo& supporter, JSON::Value user)
{
    // Parsed into a scratch record first, so that only the chosen fields reach the caller's
    // supporter.
    SupporterInfo now;
    GameStruct::createSupporterInfo(user, now, supporter.favorite);
    supporter.card = now.card;
    supporter.supportSkillIds = now.supportSkillIds;
    // Without this flag the attached cards from the record stay, even though card and skills are
    // replaced.
    if (JSON::getBool(user, "is_reload_card")) supporter.attachedUserCardIds = now.attachedUserCardIds;

    // Unlike a list, this answer has the flags beside the unit.
    supporter.attachmentSlotSpecialFlags.clear();
    for (const JSON::Value flag : user.getValue("attachment_slot_special_flags"))
        supporter.attachmentSlotSpecialFlags.push_back(JSON::getBool(flag));
}
