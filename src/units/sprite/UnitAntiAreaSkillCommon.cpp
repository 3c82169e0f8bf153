#include "units/sprite/UnitAntiAreaSkillCommon.h"

#include "game/core/text/fill.h"

#include <algorithm>

namespace UnitAntiAreaSkillCommon {

std::vector<CardAntiAreaSkillInfo> getAntiAreaSkill(int32_t cardId)
{
    std::vector<CardAntiAreaSkillInfo> skills;
    if (const auto file = JSON::parseFile(fill("card_anti_area_skill_%d.json", {cardId % 10000 + 10000})))
        for (JSON::Value skill : file->getRoot().getValue("anti_area_skills"))
            skills.push_back({JSON::getInteger32(skill, "id"), JSON::getInteger32(skill, "max_level")});
    return skills;
}

int32_t getMaxAntiAreaSkillLevel(int32_t cardId, int32_t kind)
{
    const std::vector<CardAntiAreaSkillInfo> skills = getAntiAreaSkill(cardId);
    const auto found = std::ranges::find(skills, kind, &CardAntiAreaSkillInfo::id);
    return found == skills.end() ? 0 : found->maxLevel;
}

int32_t getAntiAreaSkillMaxLv(int32_t cardId, int32_t skillId)
{
    return getMaxAntiAreaSkillLevel(cardId, skillId / 1000);
}

std::vector<int32_t> getGrowthAntiAreaSkillIds(const UserCardInfo& unit)
{
    std::vector<int32_t> ids;
    for (int32_t id : {unit.antiAreaSkillId1, unit.antiAreaSkillId2})
        if (id > 0 && !AntiAreaSkillInfo(id).invalidState) ids.push_back(id);
    return ids;
}

std::vector<AntiAreaSkillInfo> getGrowthAntiAreaSkillList(const UserCardInfo& unit)
{
    std::vector<AntiAreaSkillInfo> skills;
    for (int32_t id : getGrowthAntiAreaSkillIds(unit))
        skills.emplace_back(id);
    return skills;
}

} // namespace UnitAntiAreaSkillCommon
