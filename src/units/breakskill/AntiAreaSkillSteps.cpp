#include "units/breakskill/AntiAreaSkillSteps.h"

#include <algorithm>

AntiAreaSkillSteps AntiAreaSkillSteps::read(JSON::Value json)
{
    AntiAreaSkillSteps all;
    for (JSON::Value step : json.getValue("anti_area_skills")) {
        all.steps_.push_back({JSON::getInteger32(step, "anti_area_skill_id")});
        for (JSON::Value item : step.getValue("materials")) {
            GrowthMaterial material{AntiAreaSkillItemInfo::create(item),
                                    JSON::getInteger32(item, "quantity")};
            material.item.name = JSON::getString(item, "material_name");
            all.steps_.back().materials.push_back(std::move(material));
        }
    }
    return all;
}

int32_t AntiAreaSkillSteps::getIdentifyAntiAreaSkillId(int steps) const
{
    return steps >= 1 && steps <= count() ? steps_[static_cast<size_t>(steps) - 1].skillId : kNoSkill;
}

std::vector<GrowthMaterial> AntiAreaSkillSteps::createBuildupMaterialList(int steps) const
{
    std::vector<GrowthMaterial> all;
    for (int i = 0; i < std::min(steps, count()); ++i)
        for (const GrowthMaterial& material : steps_[static_cast<size_t>(i)].materials) {
            // Each kind of item has a picture of its own.
            const auto known = std::ranges::find_if(all, [&](const GrowthMaterial& other) {
                return other.item.picture == material.item.picture;
            });
            if (known == all.end())
                all.push_back(material);
            else
                known->needed += material.needed;
        }
    return all;
}
