#include "game/core/records/SkillInfo.h"

#include "game/core/text/ReservedWordUtil.h"
#include "game/core/text/fill.h"

namespace {

std::string textOfSkill(int32_t skillId, const char* key)
{
    const auto file = skillId > 0 ? SkillInfo::skillJson(skillId) : std::nullopt;
    return file ? JSON::getString(file->getRoot(), key) : "";
}

} // namespace

std::optional<JSON::Parser> SkillInfo::skillJson(int32_t skillId)
{
    return JSON::parseFile(fill("skill_%d.json", {skillId}));
}

std::string SkillInfo::getName() const
{
    return name.empty() ? textOfSkill(skillId, "name") : name;
}

std::string SkillInfo::getRuby() const
{
    return ruby.empty() ? textOfSkill(skillId, "ruby") : ruby;
}

int32_t SkillInfo::getCost() const
{
    const auto file = cost <= 0 && skillId > 0 ? skillJson(skillId) : std::nullopt;
    return file ? JSON::getInteger32(file->getRoot(), "cost") : cost;
}

std::string SkillInfo::getExponent() const
{
    return exponentOf(skillId, description);
}

std::string SkillInfo::exponentOf(int32_t skillId, const std::string& description)
{
    return ReservedWordUtil::ReplaceExponent(description.empty() ? textOfSkill(skillId, "exponent")
                                                                 : description);
}
