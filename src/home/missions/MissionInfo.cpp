#include "home/missions/MissionInfo.h"

#include "game/core/json/FieldReader.h"

#include <algorithm>

namespace {

void createMissionInfo(JSON::Value json, MissionInfo& mission)
{
    const JSON::FieldReader read(json);
    read("id", mission.id);
    read("type", mission.type);
    read("tab_type", mission.tabType);
    read("recommended", mission.recommended);
    read("title", mission.title);
    read("description", mission.description);
    read("status", mission.status);
    GiftUtil::readGift(read, mission.reward);
    read("quantity", mission.quantity);
    read("text", mission.text);
    read("destination", mission.destination);
    read("parent_mission_id", mission.parentMissionId);
    read("progress", mission.progress);
    read("condition_amount", mission.conditionAmount);
    read("end_at_message", mission.endAtMessage);
    read("priority", mission.priority);
}

} // namespace

std::string MissionInfo::tagPicture() const
{
    if (!endAtMessage.empty()) return "msn_tag_0005.png";
    constexpr const char* kTags[] = {"msn_tag_0001.png", "msn_tag_0002.png", "msn_tag_0003.png",
                                     "msn_tag_0004.png"};
    return tabType >= kQuest && tabType <= kOther ? kTags[tabType - kQuest] : "";
}

MissionIndexInfo readMissionInfo(JSON::Value answer)
{
    MissionIndexInfo missions;
    JSON::FieldReader{answer}("missions", missions, createMissionInfo);
    return missions;
}

bool isMissionShown(const MissionIndexInfo& missions, const MissionInfo& mission, int tab)
{
    const bool isReceived = mission.status == MissionInfo::kReceived;
    const bool isOnTab =
        tab == MissionInfo::kRecommended ? mission.recommended && !isReceived : mission.tabType == tab;
    if (!isOnTab || mission.tagPicture().empty()) return false;
    if (isReceived || mission.parentMissionId == 0) return true;
    const auto parent = std::ranges::find(missions, mission.parentMissionId, &MissionInfo::id);
    return parent == missions.end() || parent->status == MissionInfo::kReceived;
}
