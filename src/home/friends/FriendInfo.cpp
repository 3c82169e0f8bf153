#include "home/friends/FriendInfo.h"

#include "game/core/json/FieldReader.h"
#include "game/core/records/GameStruct.h"
#include "units/detail/LeaderRequest.h"

using gorvanApp::util::CXJsonValue;
using JSON::FieldReader;
using Leader = FriendInfo::FellowLeaderCardInfo;

namespace {

void readPlayer(JSON::Value json, OtherPlayer& player)
{
    const FieldReader read(json);
    read("user_id", player.userId);
    read("nickname", player.nickname);
    read("comment", player.comment);
    read("level", player.level);
    read("last_accessed", player.lastAccess);
    read("honor", player.honor, HonorInfo::createHonorInfo);
}

/// `entry` holds what the attached units bring, beside the unit itself.
void readLeader(JSON::Value entry, JSON::Value unit, Leader& leader)
{
    GameStruct::createUserCardInfo(unit, leader);
    if (const JSON::Value id = unit.getValue("id")) leader.userCardId = JSON::getInteger64(id);
    const FieldReader read(unit);
    read("rarity", leader.rarity); // also when the unit itself isn't told
    read("attachment_slot_special_flags", leader.attachmentSlotSpecialFlags);

    if (leader.support_skill_status() == UserCardInfo::kSupportSkillEnabled)
        leader.supportSkillIds.push_back(leader.supportSkill.skillId);
    for (const JSON::Value id : entry.getValue("attachment_support_skill_ids"))
        leader.supportSkillIds.push_back(JSON::getInteger32(id));
    FieldReader{entry}("attachment_user_card_ids", leader.attachedUserCardIds);
}

void readListedLeader(JSON::Value entry, Leader& leader)
{
    readLeader(entry, entry.getValue("leader_card"), leader);
}

/// Here the rarity stands beside the unit.
void readOnlyLeader(JSON::Value json, Leader& leader)
{
    readListedLeader(json, leader);
    FieldReader{json}("rarity", leader.rarity);
}

RequestFront::Body describe(const Leader& leader)
{
    return describeLeader(leader, leader.supportSkillIds, leader.attachedUserCardIds,
                          leader.attachmentSlotSpecialFlags);
}

} // namespace

void FriendInfo::createFriendInfo(JSON::Value json, FriendInfo& info)
{
    readPlayer(json, info);
    const FieldReader read(json);
    read("fellow_id", info.fellowId);
    read("favorable_fellow", info.favorable);
    read("leader_cards", info.leaderCards, readListedLeader);
    GameStruct::createFriendship(json, info.friendship);
}

void FriendApplicationInfo::createFriendApplicationInfo(JSON::Value json, FriendApplicationInfo& info)
{
    readPlayer(json, info);
    FieldReader{json}("fellow_request_id", info.applicationId);
    readOnlyLeader(json, info.card);
}

void FriendSearchResultInfo::createFriendSearchResultInfo(JSON::Value json, FriendSearchResultInfo& info)
{
    readPlayer(json, info);
    readOnlyLeader(json, info.card);
}

FriendDetailInfo::FriendDetailInfo(const FriendApplicationInfo& info) : applicationId(info.applicationId)
{
    static_cast<OtherPlayer&>(*this) = info;
    leaderCards = {info.card};
}

RequestFront::Body FriendLeaders::createFriendDetailInfoRequest(const FriendInfo& info)
{
    CXJsonValue::Array leaders;
    for (const Leader& leader : info.leaderCards) {
        RequestFront::Body described = describe(leader);
        // This request never has an empty list of these.
        for (const char* list : {"supporter_attachment_user_card_ids", "supporter_attachment_skill_ids"})
            if (described[list].array().empty()) described[list].array().emplace_back(nullptr);
        if (leader.attachmentSlotSpecialFlags.empty())
            described.erase("supporter_attachment_slot_special_flags");
        leaders.push_back(std::move(described));
    }
    return {{"supporter_id", info.userId}, {"supporter_cards", std::move(leaders)}};
}

RequestFront::Body FriendLeaders::createFriendApplicationDetailInfoRequest(const FriendApplicationInfo& info)
{
    RequestFront::Body body = describe(info.card);
    body["supporter_id"] = info.userId;
    return body;
}

void FriendLeaders::update(FriendInfo& info, JSON::Value user)
{
    const bool reloads = JSON::getBool(user, "is_reload_card");
    info.leaderCards.clear();
    for (const JSON::Value entry : user.getValue("leader_cards")) {
        Leader& leader = info.leaderCards.emplace_back();
        readListedLeader(entry, leader);
        // Unlike a list, this answer has the flags beside the unit.
        FieldReader{entry}("attachment_slot_special_flags", leader.attachmentSlotSpecialFlags);
        if (!reloads) leader.attachedUserCardIds.clear();
    }
}

void FriendLeaders::update(FriendApplicationInfo& info, JSON::Value user)
{
    Leader now;
    readLeader(user, user.getValue("card"), now);
    FieldReader{user}("attachment_slot_special_flags", now.attachmentSlotSpecialFlags);
    if (!JSON::getBool(user, "is_reload_card")) now.attachedUserCardIds = info.card.attachedUserCardIds;
    info.card = std::move(now);
}
