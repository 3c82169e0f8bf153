/*
 * Keeps the list of partial maintenances from the last answer and looks them up by scene tag.
 * Whether one is in force is worked out from the clock at each call, so a check and a later call
 * for the message can differ.
 */
#include "game/core/screen/SubMaintenanceControl.h"

#include "framework/core/time/Clock.h"
#include "game/core/json/FieldReader.h"
#include "game/core/screen/Notice.h"
#include "game/core/util/UtilFunc.h"

#include <algorithm>

bool SubMaintenanceInfo::isEnable() const
{
    constexpr const char* kFormat = "%Y-%m-%d %H:%M:%S";
    const auto start = UtilFunc::parseTime(startAt, kFormat);
    const auto end = UtilFunc::parseTime(endAt, kFormat);
    const int64_t now = gorvanBase::Clock::seconds();
    // Both ends are excluded: with a start of 12:00:00, the first second in force is 12:00:01.
    return start && end && *start < now && now < *end;
}

void SubMaintenanceControl::mLoadSubMaintenanceInfos(JSON::Value answer)
{
    if (!answer) return;
    JSON::FieldReader{answer}("sub_maintenances", infos_, [](JSON::Value json, SubMaintenanceInfo& info) {
        const JSON::FieldReader read(json);
        read("id", info.id);
        read("start_at", info.startAt);
        read("end_at", info.endAt);
        read("scene_tag", info.sceneTag);
        read("message", info.message);
    });
}

std::string SubMaintenanceControl::mGetSubMaintenanceMessage(int32_t sceneTag) const
{
    const SubMaintenanceInfo* info = find(sceneTag);
    // The fallback also serves when a maintenance ends between the check and this call.
    return info ? info->message : "maintenance";
}

void SubMaintenanceControl::mShowSubMaintenanceDialog(engine::Node* parent, std::function<void()> closed,
                                                      const std::string& message)
{
    // Any result calls back. `closed` mustn't be empty, since calling it would throw.
    Notice{.message = message, .answered = [closed = std::move(closed)](int) { closed(); }}.show(parent);
}

const SubMaintenanceInfo* SubMaintenanceControl::find(int32_t sceneTag) const
{
    const auto found = std::ranges::find_if(
        infos_, [&](const SubMaintenanceInfo& info) { return info.sceneTag == sceneTag && info.isEnable(); });
    // Points into the list, so it's only good until the next load.
    return found != infos_.end() ? &*found : nullptr;
}
