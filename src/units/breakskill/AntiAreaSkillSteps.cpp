#include "units/breakskill/AntiAreaSkillSteps.h"

#include <algorithm>

AntiAreaSkillSteps AntiAreaSkillSteps::read(JSON::Value json)
{
    AntiAreaSkillSteps all;
    for (JSON::Value step : json.getValue("anti_area_skills")) {
        all.steps_.push_back({JSON::getInteger32(step, "anti_area_skill_id")});
        for (JSON::Value item : step.getValue("materials")) {
            AntiAreaSkillMaterial material{AntiAreaSkillItemInfo::create(item)};
            material.name = JSON::getString(item, "material_name");
            material.needQuantity = JSON::getInteger32(item, "quantity");
            all.steps_.back().materials.push_back(std::move(material));
        }
    }
    return all;
}

int32_t AntiAreaSkillSteps::skillAfter(int steps) const
{
    return steps >= 1 && steps <= count() ? steps_[static_cast<size_t>(steps) - 1].skillId : kNoSkill;
}

std::vector<AntiAreaSkillMaterial> AntiAreaSkillSteps::materialsFor(int steps) const
{
    std::vector<AntiAreaSkillMaterial> all;
    for (int i = 0; i < std::min(steps, count()); ++i)
        for (const AntiAreaSkillMaterial& material : steps_[static_cast<size_t>(i)].materials) {
            const auto known =
                std::ranges::find(all, material.growItemId, &AntiAreaSkillMaterial::growItemId);
            if (known == all.end())
                all.push_back(material);
            else
                known->needQuantity += material.needQuantity;
        }
    return all;
}
