#pragma once

#include "units/items/GrowthItems.h"

#include <vector>

/// The next levels of a break skill, in their order, with what each takes.
class AntiAreaSkillSteps {
public:
    static constexpr int32_t kNoSkill = -1;

    static AntiAreaSkillSteps read(JSON::Value json);

    int count() const { return static_cast<int>(steps_.size()); }
    /// The skill after so many steps; `kNoSkill` when there aren't as many.
    int32_t getIdentifyAntiAreaSkillId(int steps) const;
    /// What so many steps take together, each material once.
    std::vector<GrowthMaterial> createBuildupMaterialList(int steps) const;

private:
    struct Step {
        int32_t skillId = 0;
        std::vector<GrowthMaterial> materials;
    };
    std::vector<Step> steps_;
};
