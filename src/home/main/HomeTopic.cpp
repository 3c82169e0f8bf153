#include "home/main/HomeTopic.h"

#include "game/core/json/FieldReader.h"
#include "game/core/util/UtilFunc.h"

using namespace engine;

namespace {

/// A period may lack one of its ends, but not both.
bool isWithin(const std::string& start, const std::string& end, int64_t now)
{
    if (start.empty() && end.empty()) return false;
    const auto startAt = UtilFunc::parseTime(start), endAt = UtilFunc::parseTime(end);
    if ((!start.empty() && !startAt) || (!end.empty() && !endAt)) return false;
    return (!startAt || *startAt <= now) && (!endAt || now < *endAt);
}

bool isMet(JSON::Value condition, int64_t now, int64_t frogRetentionTime)
{
    const std::string type = JSON::getString(condition, "type");
    if (type == "time")
        return isWithin(JSON::getString(condition, "start_at"), JSON::getString(condition, "end_at"), now);
    if (type == "frog_max") return frogRetentionTime > 0 && frogRetentionTime < now;
    return false;
}

bool isValid(JSON::Value json, int64_t now, int64_t frogRetentionTime)
{
    const JSON::Value conditions = json.getValue("conditions");
    const std::string blend = JSON::getString(json, "condition_blend");
    size_t met = 0;
    for (const JSON::Value condition : conditions)
        met += isMet(condition, now, frogRetentionTime);
    if (blend == "and") return met > 0 && met == conditions.getLength();
    return blend == "or" && met > 0;
}

HomeTopic readTopic(JSON::Value json)
{
    HomeTopic topic;
    const JSON::FieldReader read(json);
    read("id", topic.id);
    read("xpos", topic.place.x);
    read("ypos", topic.place.y);
    read("mess_xpos", topic.titlePlace.x);
    read("mess_ypos", topic.titlePlace.y);
    read("font_size", topic.fontSize);
    read("title", topic.title);
    read("button_image", topic.picture);
    read("view_repeat", topic.viewRepeat);
    topic.type = JSON::getString(json, "type") == "popup" ? HomeTopic::Type::Popup : HomeTopic::Type::Button;
    topic.hidesWhenTapped = JSON::getString(json, "pushed_erase") == "yes";
    topic.stays = JSON::getInteger32(json, "anime") == 1;
    topic.shownUntilTapped = JSON::getString(json, "redisplay_check") == "yes";
    topic.actionType = JSON::getInteger32(json.getValue("action/type"));
    topic.gotoScene = JSON::getString(json.getValue("action/goto_scene"));
    return topic;
}

} // namespace

std::vector<HomeTopic> HomeTopic::read(JSON::Value file, int64_t now, int64_t frogRetentionTime)
{
    std::vector<HomeTopic> topics;
    for (const JSON::Value json : file.getValue("event_buttons"))
        if (isValid(json, now, frogRetentionTime)) topics.push_back(readTopic(json));
    return topics;
}
